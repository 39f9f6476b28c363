// How status pages show an attribute, and a value that something has changed.
#pragma once
#include "engine/AltText.h"
#include "engine/Graphics.h"
#include "masterdata/enums/Chara.h"
#include "ui/base/Show.h"
#include "ui/widgets/SpriteSet.h"

namespace UIDetail {

class AttributeIcons {
public:
    void Show(const engine::Ref<engine::Image>& image, AttributeType attribute) {  // hidden without an attribute
        static constexpr const char* Names[] = {"", "火", "水", "風", "地", "光", "闇", "毒", "電気", "氷"};
        if (!image) return;
        bool isShown = attribute > AttributeType::None && attribute < AttributeType::Num;
        ::Show(image, isShown);
        if (!isShown) return;
        image->Sprite = m_Sprites.Get(attribute);
        engine::AltText::Set(image->Owner(), Names[Idx(attribute)]);
    }

private:
    UICommon::SpriteSet<AttributeType> m_Sprites{{"", "UI/Common/Icon/IconZokuseiB/Materials/img_ui_IconZokuzeiB/img_ui_IconZokuzeiB_00",
                                                  "UI/Common/Icon/IconZokuseiB/Materials/img_ui_IconZokuzeiB/img_ui_IconZokuzeiB_01",
                                                  "UI/Common/Icon/IconZokuseiB/Materials/img_ui_IconZokuzeiB/img_ui_IconZokuzeiB_02",
                                                  "UI/Common/Icon/IconZokuseiB/Materials/img_ui_IconZokuzeiB/img_ui_IconZokuzeiB_03",
                                                  "UI/Common/Icon/IconZokuseiB/Materials/img_ui_IconZokuzeiB/img_ui_IconZokuzeiB_04",
                                                  "UI/Common/Icon/IconZokuseiB/Materials/img_ui_IconZokuzeiB/img_ui_IconZokuzeiB_05",
                                                  "UI/Common/Icon/IconZokuseiB/Materials/img_ui_IconZokuzeiB/img_ui_IconZokuzeiB_06",
                                                  "UI/Common/Icon/IconZokuseiB/Materials/img_ui_IconZokuzeiB/img_ui_IconZokuzeiB_07",
                                                  "UI/Common/Icon/IconZokuseiB/Materials/img_ui_IconZokuzeiB/img_ui_IconZokuzeiB_08"}};
};

struct StatusColors {
    engine::Color m_DefaultColor{1, 1, 1, 1}, m_GoodColor{0.3f, 1, 0.5f, 1}, m_BadColor{1, 0.3f, 0.3f, 1};

    // diff: how far skills have changed it.
    template <class Value>
    void SetParamText(const engine::Ref<engine::Label>& label, const Value& value, int diff) const {
        if (!label) return;
        label->Text = Str(value);
        label->Color = diff > 0 ? m_GoodColor : diff < 0 ? m_BadColor : m_DefaultColor;
        engine::AltText::Set(label->Owner(), diff > 0 ? "上昇" : diff < 0 ? "低下" : "");
    }
};

}  // namespace UIDetail

// A skill by itself, with a button that leads back.
#pragma once
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

class UILaboSkillDetail : public engine::Component {
    COMPONENT(UILaboSkillDetail, engine::Component)
    struct DispValue {
        std::string m_Name;
        int m_Level = 0;
        std::string m_Description;
    };
    void Init();  // "-"
    void Init(const DispValue& value);
    Prop<bool> prop_IsClick;  // in this frame
    void OnClick() { prop_IsClick(true); }
    void OnLateFrame() override { prop_IsClick(false); }

    engine::Ref<UICommon::UITextCtrl> SKILL_NAME, LEVEL, DESCRIPTION;
};

}  // namespace OutGame

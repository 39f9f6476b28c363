// The skills of a kaiju as a list of plates, of which one is chosen.
#pragma once
#include <optional>

#include "collection/detail/SkillPlates.h"
#include "labo/rules/Skills.h"
#include "ui/base/UIOutGameBase.h"

namespace OutGame {

class UILaboSkillSlotCell : public UICommon::UIOutGameBtnBase {
    COMPONENT(UILaboSkillSlotCell, UICommon::UIOutGameBtnBase)
    MEMBER_ENUM(CELL_STATUS, NONE = -1, NORMAL, SELECT, INPUT_LOCK, NUM)
    void SetStatus(CELL_STATUS status);

    engine::Ref<UICommon::UISkillPlates> m_Plates;
    engine::Ref<engine::SceneObject> SELECT, INPUT_LOCK;
};

class UILaboSkillSlotCtrl : public UICommon::UIOutGameBase {
    COMPONENT(UILaboSkillSlotCtrl, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, None = -1, Unique, Common_1, Common_2, Common_3, Common_4, Common_5, Common_6, Num)  // as Labo's slots
    struct Press {
        int m_Slot;
        UICommon::UIOutGameBtnBase::STATUS m_Status;
        bool IsHold() const { return m_Status == UICommon::UIOutGameBtnBase::STATUS::HOLD; }
    };
    void Init(const Shared<CharaData>& kaiju, Labo::SlotUse use, int chosen);  // none: hidden
    std::optional<Press> GetPress();
    void OnStart() override { SetupButton(); }
};

}  // namespace OutGame

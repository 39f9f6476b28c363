// Explains one skill of a kaiju; what doesn't fit opens in a window of its own.
#pragma once
#include "collection/detail/SkillPlates.h"
#include "collection/rules/DetailRules.h"
#include "ui/base/ButtonLatch.h"

namespace UICommon {
class UIScrollDialog;
}

namespace UIDetail {

class UISkillDetailWindow : public engine::Component {
    COMPONENT(UISkillDetailWindow, engine::Component)
    MEMBER_ENUM(BtnKind, Ok = 0, Num)

    void SetSkillDetail(Skill::Type type, const Shared<CharaData>& charaData, int commonSkillIdx);
    bool IsClosedOnWindow() const { return m_IsClosedOnWindow; }  // no window lies over it
    bool IsTrigBtn(BtnKind kind) const { return m_Btns.IsTrig(kind); }
    void OnClickOk() { m_Btns.Press(BtnKind::Ok); }
    void OnClickMore();
    void OnCreate() override;
    void OnLateFrame() override;

    engine::Ref<UICommon::UISkillPlates> m_Plates;
    engine::Ref<engine::SceneObject> m_MoreBtnObj;
    engine::Ref<UICommon::UIScrollDialog> m_UISkillMoreWindow;

private:
    engine::Routine OpenMoreWindow();
    MoreText m_More;
    ButtonLatch<BtnKind> m_Btns;
    bool m_IsClosedOnWindow = true;
};

}  // namespace UIDetail

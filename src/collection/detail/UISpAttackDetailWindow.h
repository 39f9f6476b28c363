// Explains a kaiju's special attack; from here the player sees which cells it reaches.
#pragma once
#include "collection/detail/AttributeIcons.h"
#include "ui/base/ButtonLatch.h"

namespace UIDetail {

class UIDetailAttackRangeWindow;
struct DetailStatusData;

class UISpAttackDetailWindow : public engine::Component {
    COMPONENT(UISpAttackDetailWindow, engine::Component)
    MEMBER_ENUM(BtnKind, Ok = 0, Num)

    void SetSpAttackDetail(const DetailStatusData& data, const StatusColors& colors);
    bool IsClosedOnWindow() const { return m_IsClosedOnWindow; }  // the window of the range doesn't lie over it
    bool IsTrigBtn(BtnKind kind) const { return m_Btns.IsTrig(kind); }
    void OnClickOk() { m_Btns.Press(BtnKind::Ok); }
    void OnClickAttackRange();
    void OnCreate() override;
    void OnLateFrame() override;

    engine::Ref<engine::Label> m_SpName, m_SpSkill, m_SpLevel, m_MaxSpLevel, m_SpAttack;
    engine::Ref<engine::Image> m_SpAttackAttribute;
    engine::Ref<engine::SceneObject> m_AttackRangeBtn, m_SpAttackSkillLockObj;
    engine::Ref<UIDetailAttackRangeWindow> m_AttackRange;

private:
    engine::Routine OpenAttackRangeWindow();
    AttributeIcons m_AttributeIcons;
    ButtonLatch<BtnKind> m_Btns;
    bool m_IsClosedOnWindow = true;
};

}  // namespace UIDetail

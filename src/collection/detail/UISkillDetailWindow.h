// Explains one skill of a kaiju.
#pragma once
#include "engine/Graphics.h"
#include "ui/base/ButtonLatch.h"
#include "units/CharaData.h"

namespace UIDetail {

class UISkillDetailWindow : public engine::Component {
    COMPONENT(UISkillDetailWindow, engine::Component)
    MEMBER_ENUM(BtnKind, Ok = 0, Num)

    void SetSkillDetail(Skill::Type type, const Shared<CharaData>& charaData, int commonSkillIdx);
    bool IsClosedOnWindow() const { return true; }  // no window lies over it
    bool IsTrigBtn(BtnKind kind) const { return m_Btns.IsTrig(kind); }
    void OnClickOk() { m_Btns.Press(BtnKind::Ok); }
    void OnLateFrame() override { m_Btns.Update(); }

    engine::Ref<engine::Label> m_SkillName, m_SkillLevel, m_SkillText;

private:
    ButtonLatch<BtnKind> m_Btns;
};

}  // namespace UIDetail

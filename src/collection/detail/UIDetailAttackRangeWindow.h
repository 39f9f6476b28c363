// Draws which cells a special attack reaches, and on which it takes effect.
#pragma once
#include "collection/rules/RangeGrid.h"
#include "engine/Graphics.h"
#include "ui/base/UIWindowBase.h"

class CharaData;

namespace UIDetail {

class UIDetailAttackRangeCell : public engine::Component {
    COMPONENT(UIDetailAttackRangeCell, engine::Component)
    MEMBER_ENUM(CellKind, NONE = -1, PLAYER, ENEMY, RANGE, IMPACT, NUM)
    void SetAttackCell(CellKind kind);
    void RangeDirection();                                 // paler: reached in another direction
    List<engine::Ref<engine::SceneObject>> m_AttackCells;  // by CellKind
};

class UIDetailAttackRangeWindow : public UICommon::UIWindowBase {
    COMPONENT(UIDetailAttackRangeWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, OK = 0, SWITCH, NUM)
    MEMBER_ENUM(SWITCH_STATE, ATTACK = 0, EFFECT, NUM)
    void SetCharaData(int rangeIndex, const Shared<CharaData>& charaData);  // which of the attack's ranges is chosen
    void Setup();                                                           // when it opens
    bool IsEventBoss() const { return m_IsEventBoss; }                      // its range is too wide to be drawn
    void SetSelectBtn(int index) override;

    engine::Ref<engine::Label> m_Title, m_CautionText;
    List<engine::Ref<engine::SceneObject>> m_RangeBg;  // by SWITCH_STATE
    engine::Ref<UIDetailAttackRangeCell> m_CellBase;

private:
    void SetRangeCell(const RangeGrid& range, SWITCH_STATE state);
    void DispSwitchCell(SWITCH_STATE state);
    SWITCH_STATE m_State = SWITCH_STATE::ATTACK;
    bool m_IsSameRange = false, m_IsEventBoss = false, m_IsGeldaSp = false;
};

}  // namespace UIDetail

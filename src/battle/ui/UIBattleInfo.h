// Small displays of the battle: the turn, the collected boxes, the boxes that somebody drops, the wipe before an attack's scene.
#pragma once
#include "battle/BattleTypes.h"
#include "engine/Graphics.h"
#include "ui/base/UIAnimatorCtrl.h"

namespace UIBattle {

// The turn's number and the panels for the phases, of which ChangePlayingPhase leaves at most one
// visible.
class UIBattleTurnCount : public engine::Component {
    COMPONENT(UIBattleTurnCount, engine::Component)
    void SetCount(int count);  // 0 to 999
    void ChangePlayingPhase(PlayingPhase phase);
    engine::Ref<engine::Label> m_CountText;
    List<engine::Ref<engine::SceneObject>> m_PanelObj;  // by PlayingPhase
};

// GOLD writes to label 0 and SILVER to label 1; a type without a label is ignored.
class UIBattleItemBox : public engine::Component {
    COMPONENT(UIBattleItemBox, engine::Component)
    MEMBER_ENUM(ICON_TYPE, GOLD = 0, SILVER, NUM)
    void SetCount(ICON_TYPE icon_type, int count);
    List<engine::Ref<engine::Label>> m_IconObj;
};
// The number is written even when its root is hidden, so the two don't depend on each other.
class UIBattleDropItemEffect : public engine::Component {
    COMPONENT(UIBattleDropItemEffect, engine::Component)
    void SetCount(int count, bool isVisibleCount);
    engine::Ref<engine::SceneObject> m_CountRoot;
    engine::Ref<engine::Label> m_Text_Count;
};

// A wipe in two halves, in and out, each with a state for either direction. IsEnd speaks of the
// half that was started last.
class UIBattleWipeAttackScreen : public engine::Component {
    COMPONENT(UIBattleWipeAttackScreen, engine::Component)
    void StartIN(bool isLeftToRight) { Play(isLeftToRight ? m_StateName_IN_LtoR : m_StateName_IN_RtoL); }
    void StartOut(bool isLeftToRight) { Play(isLeftToRight ? m_StateName_OUT_LtoR : m_StateName_OUT_RtoL); }
    bool IsEnd() { return !m_UIAnimatorCtrl || m_UIAnimatorCtrl->IsEnd(); }
    void OnCreate() override;
    // These have to match the names of the states in the animator.
    std::string m_StateName_IN_LtoR = "in_LtoR", m_StateName_IN_RtoL = "in_RtoL", m_StateName_OUT_LtoR = "out_LtoR",
                m_StateName_OUT_RtoL = "out_RtoL";

private:
    void Play(const std::string& state);
    // Empty until OnCreate finds an animator; IsEnd counts empty as ended.
    std::optional<UIAnimatorCtrl> m_UIAnimatorCtrl;
};

}  // namespace UIBattle

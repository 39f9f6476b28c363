// Banners that flash over the field, each played once: its owner goes on when IsEnd.
#pragma once
#include <array>

#include "battle/BattleTypes.h"
#include "engine/Graphics.h"
#include "engine/Routine.h"
#include "ui/base/UIAnimatorCtrl.h"

namespace UIBattle {

// One banner: Play starts its animator state and raises the guard, OnFrame lowers it at the end. A
// subclass with its own OnCreate has to call this one.
class UIBattleMsgCommon : public engine::Component {
    COMPONENT(UIBattleMsgCommon, engine::Component)
    void Play();  // no touch gets through meanwhile
    // True without an animator too, so whoever waits for the banner isn't held up.
    bool IsEnd() { return !m_UIAnimatorCtrl || m_UIAnimatorCtrl->IsEnd(); }
    void Stop();
    void OnCreate() override;
    void OnFrame() override;
    std::string m_AnimatorStateName = "one_shot";

protected:
    std::optional<UIAnimatorCtrl> m_UIAnimatorCtrl;
    engine::Ref<engine::SceneObject> m_BackGuard;
};

// SetLast chooses between two looks, the number and the last turn. SetNumber writes the texts but
// doesn't switch the look.
class UIBattleMsgRemainTurn : public UIBattleMsgCommon {
    COMPONENT(UIBattleMsgRemainTurn, UIBattleMsgCommon)
    void SetLast(bool isLast);
    void SetNumber(int number);
    engine::Ref<engine::SceneObject> m_DispModeNum, m_DispModeLast;
    std::vector<engine::Ref<engine::Label>> m_NumTexts;
};

// The counter's object is set anew at each Play, so it doesn't linger from an earlier attack.
class UIBattleMsgAttack : public UIBattleMsgCommon {
    COMPONENT(UIBattleMsgAttack, UIBattleMsgCommon)
    void Play(bool counter);
    void OnCreate() override;
    engine::Ref<engine::SceneObject> m_CounterText;
};
class UIBattleMsgSpAttack : public UIBattleMsgCommon {
    COMPONENT(UIBattleMsgSpAttack, UIBattleMsgCommon)
    void Play(const std::string& spName);
    // Both get the same name; either may be missing.
    engine::Ref<engine::Label> m_SpNameText_1, m_SpNameText_2;
};

// Several banners of which one is seen.
class UIBattleMsgSet : public engine::Component {
    COMPONENT(UIBattleMsgSet, engine::Component)
    bool IsEnd();
    void Stop();

protected:
    engine::Routine Load(std::vector<std::string> paths);
    engine::Ref<engine::SceneObject> Show(size_t i);  // and hides the others

private:
    // In the order of the paths given to Load, with null where one failed.
    std::vector<engine::Ref<engine::SceneObject>> m_Obj;
    // The index last given to Show, which may lie outside m_Obj.
    size_t m_Current = 0;
};
// Its banners are indexed by PlayingPhase.
class UIBattleMsgPhaseMsgCtrl : public UIBattleMsgSet {
    COMPONENT(UIBattleMsgPhaseMsgCtrl, UIBattleMsgSet)
    engine::Routine InitAsync();
    void Play(PlayingPhase playingPhase);
};
// Normal attacks are at 0 and 1, special ones at 2 and 3, with the Player's first in each pair.
class UIBattleMsgAttackCtrl : public UIBattleMsgSet {
    COMPONENT(UIBattleMsgAttackCtrl, UIBattleMsgSet)
    engine::Routine InitAsync();
    void PlayAttackMsg(PlayerSide half, bool counter);
    void PlaySpAttackMsg(PlayerSide half, const std::string& spName);
};

}  // namespace UIBattle

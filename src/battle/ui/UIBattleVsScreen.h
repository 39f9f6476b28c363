// The two teams before a battle: shown by the loading screen, left when the battle begins.
#pragma once
#include "core/TState.h"
#include "engine/Graphics.h"
#include "ui/base/UIAnimatorCtrl.h"
#include "ui/base/UIBase.h"

namespace UIBattle {

struct VsScreenTexts {
    std::string categoryName, subTitle, winCondition, loseCondition, enemyTeamName;
    std::vector<std::string> enemyKaijuName;  // up to 5
    static VsScreenTexts OfQuest(std::vector<std::string> enemies);
};

class UIBattleVsScreen : public UIBase {
    COMPONENT(UIBattleVsScreen, UIBase)
    void InScreen(const VsScreenTexts& texts);
    void SetLoadEnd();
    bool IsEndFadeIn() { return m_Anim && m_Anim->IsEnd(); }
    bool IsLoopEnd() { return m_IsLoadEnd; }
    void OutScreen();
    bool IsFadeOut() const { return m_IsOut; }
    bool IsEnd() override { return !m_Anim || (m_IsOut && m_Anim->IsEnd()); }
    void OnCreate() override;

    engine::Ref<engine::Label> ref_Category, ref_SubTitle, ref_WinCondition, ref_LoseCondition, ref_EnemyTeamName;
    List<engine::Ref<engine::Label>> ref_EnemyKaijuName;
    engine::Ref<engine::SceneObject> ref_Loading, ref_Loaded;

private:
    std::unique_ptr<UIAnimatorCtrl> m_Anim;
    bool m_IsLoadEnd = false, m_IsOut = false;
};

}  // namespace UIBattle

// The opponents in an area of a tower, page by page.
#pragma once
#include "quest/LoadQuestParams.h"
#include "ui/widgets/UITextCtrl.h"

class CharaData;

namespace OutGame {

class UIKaijuListCell;

class UITowerQuestEnemy : public engine::Component {
    COMPONENT(UITowerQuestEnemy, engine::Component)
    engine::Routine LoadQuestData(List<u64> questIds);  // of a layer; the areas before are forgotten
    engine::Ref<QuestParamPfb> GetQuestParam(u64 questId) const;
    void CreateQuestData(u64 questId);  // shows its opponents
    void ChangeEnemyPage();
    Shared<CharaData> GetSelectEnemy() const;  // tapped in this frame, or none

    engine::Ref<UIKaijuListCell> tmpl_IconPreset;
    List<engine::Ref<engine::SceneObject>> ref_EnemyAttachPos, ref_EnemyLeader;
    engine::Ref<UICommon::UITextFraction> ref_EnemyPageBtn;
    engine::Ref<engine::Label> ref_WinConditionText;

private:
    struct Enemy {
        Shared<CharaData> m_CharaData;
        bool m_IsLeader = false;
    };
    void ShowPage();
    QuestParams m_QuestParams;
    std::vector<Enemy> m_Enemies;
    std::vector<engine::Ref<UIKaijuListCell>> m_EnemyIcons;  // of the page
    size_t m_Page = 0;
};

}  // namespace OutGame

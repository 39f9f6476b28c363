#include "battle/ui/UIBattleVsScreen.h"

#include "engine/TextUtil.h"

namespace UIBattle {

DESCRIBE(UIBattleVsScreen) {
    d.Needs<engine::Animator>();
    FIELD(ref_Category);
    FIELD(ref_SubTitle);
    FIELD(ref_WinCondition);
    FIELD(ref_LoseCondition);
    FIELD(ref_EnemyTeamName);
    FIELD(ref_EnemyKaijuName).Count(5);
    FIELD(ref_Loading);
    FIELD(ref_Loaded).Hidden();
}

VsScreenTexts VsScreenTexts::OfQuest(std::vector<std::string> enemies) {
    return {"クエスト", "サブタイトル", "相手チームの全滅", "味方チームの全滅", "相手チーム", std::move(enemies)};
}

void UIBattleVsScreen::OnCreate() { m_Anim = std::make_unique<UIAnimatorCtrl>(Get<engine::Animator>(), 0); }

void UIBattleVsScreen::InScreen(const VsScreenTexts& texts) {
    auto set = [](const engine::Ref<engine::Label>& label, const std::string& text) {
        if (label) label->Text = engine::ReplaceAll(text, "[LF]", "\n");
    };
    set(ref_Category, texts.categoryName);
    set(ref_SubTitle, texts.subTitle);
    set(ref_WinCondition, texts.winCondition);
    set(ref_LoseCondition, texts.loseCondition);
    set(ref_EnemyTeamName, texts.enemyTeamName);
    for (size_t i = 0; i < ref_EnemyKaijuName.size(); ++i)
        set(ref_EnemyKaijuName[i], i < texts.enemyKaijuName.size() ? texts.enemyKaijuName[i] : "");
    m_IsLoadEnd = m_IsOut = false;
    m_Anim->Play("in");
}
void UIBattleVsScreen::SetLoadEnd() {
    m_IsLoadEnd = true;
    if (ref_Loading) ref_Loading->SetActive(false);
    if (ref_Loaded) ref_Loaded->SetActive(true);
}
void UIBattleVsScreen::OutScreen() {
    m_IsOut = true;
    m_Anim->Play("out");
}

}  // namespace UIBattle

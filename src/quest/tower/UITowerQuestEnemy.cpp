#include "quest/tower/UITowerQuestEnemy.h"

#include "collection/KaijuCellData.h"
#include "collection/UIKaijuListCell.h"
#include "core/SystemSE.h"
#include "ui/base/Show.h"
#include "units/CharaData.h"

namespace OutGame {

DESCRIBE(UITowerQuestEnemy) {
    FIELD(ref_WinConditionText);
    FIELD(tmpl_IconPreset);
    FIELD(ref_EnemyAttachPos).Count(5);
    FIELD(ref_EnemyLeader).None();
    FIELD(ref_EnemyPageBtn).None();
}

engine::Routine UITowerQuestEnemy::LoadQuestData(List<u64> questIds) {
    for (auto& [id, quest] : m_QuestParams)
        if (quest) quest->Owner().Destroy();
    m_QuestParams.Clear();
    m_QuestParams = co_await LoadQuestParams(questIds, &Owner());
}
engine::Ref<QuestParamPfb> UITowerQuestEnemy::GetQuestParam(u64 questId) const { return m_QuestParams.Get(questId); }

void UITowerQuestEnemy::CreateQuestData(u64 questId) {
    m_Enemies.clear();
    m_Page = 0;
    auto quest = GetQuestParam(questId);
    Write(ref_WinConditionText, quest ? quest->WinConditionText() : "");
    if (!quest) Log::Error("敵の情報が見つかりませんでした");
    else
        for (auto& pop : quest->GetQuestPopList()) {
            if (pop.m_PopCondition == PopConditionKind::MetamorphosisSkill || pop.m_PopCondition == PopConditionKind::NoAppearDummy)
                continue;
            auto unit = quest->GetChara(pop.m_SpecID);
            m_Enemies.push_back({unit ? Shared<CharaData>::Make(*unit, pop.m_SpecID) : Shared<CharaData>(), pop.m_IsLeader});
        }
    ShowPage();
}

void UITowerQuestEnemy::ShowPage() {
    size_t perPage = ref_EnemyAttachPos.size();
    if (perPage == 0) return;
    m_EnemyIcons.resize(perPage);
    for (size_t i = 0; i < perPage; ++i) {
        size_t at = m_Page * perPage + i;
        auto enemy = at < m_Enemies.size() ? m_Enemies[at] : Enemy();
        ShowKaijuIcon(m_EnemyIcons[i], tmpl_IconPreset, ref_EnemyAttachPos[i], enemy.m_CharaData);
        if (i >= ref_EnemyLeader.size() || !ref_EnemyLeader[i]) continue;
        ref_EnemyLeader[i]->SetActive(enemy.m_IsLeader && enemy.m_CharaData);
        ref_EnemyLeader[i]->SetAsLastSibling();  // it lies on the icon
    }
    size_t pages = (m_Enemies.size() + perPage - 1) / perPage;
    Show(ref_EnemyPageBtn, pages > 1);
    if (ref_EnemyPageBtn) ref_EnemyPageBtn->Init(static_cast<int>(m_Page) + 1, static_cast<int>(pages));
}
void UITowerQuestEnemy::ChangeEnemyPage() {
    PlaySE(SYSTEM_SE::SELECT);
    if (++m_Page * ref_EnemyAttachPos.size() >= m_Enemies.size()) m_Page = 0;
    ShowPage();
}

Shared<CharaData> UITowerQuestEnemy::GetSelectEnemy() const {
    for (auto& icon : m_EnemyIcons)
        if (icon && icon->IsActiveAndEnabled() && icon->IsClick()) return icon->CellData()->m_CharaData;
    return {};
}

}  // namespace OutGame

#include "ui/rewards/UISkillSeedScrollWindow.h"

#include "collection/UIItemScrollCell.h"
#include "core/Global.h"
#include "engine/Convert.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"
#include "net/api/hatch.h"

using OutGame::CellStatus;
using OutGame::ItemCellData;
using OutGame::SkillSeedItem;

namespace UICommon {

static constexpr int s_StencilIdx = 12;

DESCRIBE(UISkillSeedScrollWindow) {
    FIELD(ref_BtnList).Entries({"CLOSE"});
    FIELD(m_ScrollView);
}

void UISkillSeedScrollWindow::OnCreate() {
    Base::OnCreate();
    if (m_ScrollView) m_ScrollView->SetStencil(s_StencilIdx);
}

void UISkillSeedScrollWindow::InWindow() {
    Base::InWindow();
    CreateDataList();
    m_ScrollView->MakeItemDataList(m_DataList);
}

static int ToCount(u64 v) { return static_cast<int>(std::min<u64>(v, INT32_MAX)); }

void UISkillSeedScrollWindow::CreateDataList() {
    m_DataList = m_DataList.Empty();
    auto& answer = GameNetworkMgr::I()->ResHatchSkillSeedList();
    if (!answer || !answer->result) return Log::Info("<color=yellow>リザルト情報なし</color>");

    // A row for a seed that the master data knows.
    auto add = [&](u64 seedId) -> Shared<ItemCellData> {
        auto seed = GameDataMgr::I()->GetDBSkillSeed(seedId);
        if (!seed) {
            Log::Warning("no such skill seed: ", seedId);
            return {};
        }
        auto row = Shared<ItemCellData>::Make();
        row->Index(static_cast<int>(m_DataList.size()));
        row->StencilIndex(s_StencilIdx);
        row->m_RewardType = RewardType::SkillSeed;
        row->m_SkillSeedItem = Shared<SkillSeedItem>::Make();
        row->m_SkillSeedItem->m_SkillSeedParam = seed;
        row->m_SkillSeedItem->m_UseCount = ToCount(seed->m_UseNum);
        row->m_SkillSeedItem->m_IsDispRemain = true;
        m_DataList.push_back(row);
        return row;
    };
    for (auto& held : answer->result->skill_seed_list) {
        auto row = held ? add(held->skill_seed_id) : nullptr;
        if (!row) continue;
        auto& item = *row->m_SkillSeedItem;
        item.m_UniqueId = held->user_skill_seed_id;
        item.m_ProgressValue = ToCount(held->progress_value);
        item.m_UseCount = ToCount(held->use_count);
        item.m_IsOperation = held->blank_egg_id.has_value();
        item.m_IsEdit = true;
        row->m_IsInputWhenDisable = true;
        if (item.m_IsOperation) row->m_Status = CellStatus::DISABLE;
    }
    // Each has a row of its own: no number from outside may fill the memory.
    for (auto& kind : answer->result->skill_seed_count_list)
        for (u64 i = 0; kind && i < kind->skill_seed_num && m_DataList.size() < Global::ItemDispNumMax; ++i)
            if (!add(kind->skill_seed_id)) break;
}

}  // namespace UICommon

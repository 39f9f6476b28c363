#include "collection/egg/EggRules.h"

#include <algorithm>
#include <climits>
#include <set>

#include "engine/Sort.h"
#include "masterdata/GameDataMgr.h"

namespace OutGame {
namespace {

int ToCount(u64 value) { return static_cast<int>(std::min<u64>(value, INT_MAX)); }
void Number(auto& list) {
    for (size_t i = 0; i < list.size(); ++i) list[i]->Index(static_cast<int>(i));
}

}  // namespace

Row<DB::DBBlankEgg> EggEditSeedCellData::BlankEgg() const { return GameDataMgr::I()->GetDBBlankEgg(m_BlankEggId); }
int EggEditSeedCellData::GetMustStaminaMax() const {
    auto egg = BlankEgg();
    return egg && m_SkillSeed ? egg->GetNeedStamina(*m_SkillSeed) : -1;
}
int EggEditSeedCellData::GetStaminaValue() const { return std::max(0, GetMustStaminaMax() - m_Progress); }
bool EggEditSeedCellData::IsFinish() const {
    int max = GetMustStaminaMax();
    return max >= 0 && m_Progress >= max;
}

List<Shared<EggEditSeedCellData>> EggSlots(const SeedRecords& seeds, int slotNum, EggAnimState finished) {
    auto slots = List<Shared<EggEditSeedCellData>>::Empty();
    for (auto& seed : seeds) {
        if (!seed || !seed->blank_egg_id) continue;
        auto slot = Shared<EggEditSeedCellData>::Make();
        slot->m_UserSkillSeedId = seed->user_skill_seed_id;
        slot->m_SkillSeed = GameDataMgr::I()->GetDBSkillSeed(seed->skill_seed_id);
        slot->m_BlankEggId = *seed->blank_egg_id;
        slot->m_Progress = ToCount(seed->progress_value);
        slot->m_AnimState = slot->IsFinish() ? finished : EggAnimState::Loop;
        slots.push_back(slot);
    }
    engine::StableSort(slots, [](auto& a, auto& b) { return a->m_AnimState > b->m_AnimState; });
    while (static_cast<int>(slots.size()) < slotNum) slots.push_back(Shared<EggEditSeedCellData>::Make());
    Number(slots);
    return slots;
}

List<Shared<ItemCellData>> HeldSeeds(const webif::hatch::skill_seed_list::result_t& seeds) {
    constexpr size_t CellMax = 99999;
    auto cells = List<Shared<ItemCellData>>::Empty();
    auto add = [&](u64 seedId) {
        auto seed = GameDataMgr::I()->GetDBSkillSeed(seedId);
        if (!seed) {
            Log::Warning("no such skill seed: ", seedId);
            return Shared<ItemCellData>();
        }
        auto cell = Shared<ItemCellData>::Make();
        cell->m_RewardType = RewardType::SkillSeed;
        cell->m_SkillSeedItem = Shared<SkillSeedItem>::Make();
        cell->m_SkillSeedItem->m_SkillSeedParam = seed;
        cell->m_SkillSeedItem->m_UseCount = ToCount(seed->m_UseNum);
        cell->m_SkillSeedItem->m_IsEdit = cell->m_SkillSeedItem->m_IsDispRemain = true;
        cells.push_back(cell);
        return cell;
    };
    for (auto& single : seeds.skill_seed_list) {
        auto cell = single ? add(single->skill_seed_id) : Shared<ItemCellData>();
        if (!cell) continue;
        auto& seed = *cell->m_SkillSeedItem;
        seed.m_UniqueId = single->user_skill_seed_id;
        seed.m_ProgressValue = ToCount(single->progress_value);
        seed.m_UseCount = ToCount(single->use_count);
        seed.m_IsOperation = single->blank_egg_id.has_value();
        cell->m_IsInputWhenDisable = true;
        if (seed.m_IsOperation) cell->m_Status = CellStatus::DISABLE;
    }
    for (auto& kind : seeds.skill_seed_count_list)
        for (u64 i = 0; kind && i < kind->skill_seed_num && cells.size() < CellMax; ++i)
            if (!add(kind->skill_seed_id)) break;
    Number(cells);
    return cells;
}

List<Shared<ItemCellData>> SeedCells(const webif::hatch::skill_seed_list::result_t& seeds) {
    std::set<u64> partlyUsed;
    for (auto& seed : seeds.skill_seed_list)
        if (seed && !seed->blank_egg_id && seed->use_count != 0) partlyUsed.insert(seed->skill_seed_id);
    auto cells = HeldSeeds(seeds);
    for (auto& cell : cells)
        if (!cell->m_IsInputWhenDisable && partlyUsed.contains(cell->m_SkillSeedItem->m_SkillSeedParam->m_Id))
            cell->m_Status = CellStatus::DISABLE;
    auto key = [](const ItemCellData& cell) {
        return std::tuple(cell.m_Status, cell.m_SkillSeedItem->m_IsOperation, cell.m_SkillSeedItem->m_SkillSeedParam->m_Id);
    };
    engine::StableSort(cells, [&](auto& a, auto& b) { return key(*a) < key(*b); });
    Number(cells);
    return cells;
}

}  // namespace OutGame

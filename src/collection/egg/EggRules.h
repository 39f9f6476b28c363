// Skill seeds and the blank eggs that they are set in: what the server tells, as records for lists.
#pragma once
#include "collection/ItemCellData.h"
#include "masterdata/DBEgg.h"
#include "net/api/hatch.h"
#include "ui/lists/CellDataBase.h"

namespace OutGame {

// How a slot looks. Finished ones come first.
ENUM(EggAnimState, None = 0, SetNone, SetItem, Loop, Result, Complete)

// A slot of the egg device: a seed in an egg, or nothing.
struct EggEditSeedCellData : UICommon::CellDataBase {
    u64 Identity() const override { return m_UserSkillSeedId; }
    u64 m_UserSkillSeedId = 0;
    Row<DB::DBSkillSeed> m_SkillSeed;
    u64 m_BlankEggId = 0;
    int m_Progress = 0;  // stamina spent since it was set
    EggAnimState m_AnimState = EggAnimState::None;

    Row<DB::DBBlankEgg> BlankEgg() const;
    int GetMustStaminaMax() const;  // -1 for an empty slot
    int GetStaminaValue() const;    // still to be spent
    bool IsFinish() const;
};

using SeedRecords = List<Shared<webif::hatch::skill_seed_list::result_t::skill_seed_list_t>>;

// The seeds that are set in eggs, filled up to so many slots with empty ones.
List<Shared<EggEditSeedCellData>> EggSlots(const SeedRecords& seeds, int slotNum, EggAnimState finished);
// All that the player has, single ones and those that are kept as a count.
List<Shared<ItemCellData>> HeldSeeds(const webif::hatch::skill_seed_list::result_t& seeds);
// ... to choose one from. Of a kind that is partly used only the rest can be taken.
List<Shared<ItemCellData>> SeedCells(const webif::hatch::skill_seed_list::result_t& seeds);

}  // namespace OutGame

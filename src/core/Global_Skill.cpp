#include "core/Global.h"
#include "engine/Log.h"
#include "masterdata/enums/Skill.h"
#include "units/CharaData.h"

namespace Global {

constexpr std::array<CommonSkillUnLockCondition, CommonSkillEquipMax> s_CommonSkillUnlockConditions = {
    CommonSkillUnLockCondition::Rarity,
    CommonSkillUnLockCondition::Rarity,
    CommonSkillUnLockCondition::Rarity,
    CommonSkillUnLockCondition::Rarity,
    CommonSkillUnLockCondition::UniqueSkillAwakening,
    CommonSkillUnLockCondition::ParameterBaoard};

constexpr std::array<Rarity, CommonSkillEquipMax> s_CommonSkillUnlockRarity = {Rarity::Star_2, Rarity::Star_4, Rarity::Star_5,
                                                                               Rarity::Star_6, Rarity::None,   Rarity::None};

namespace {

bool IsCommonSlot(int slot) {
    if (slot >= 0 && slot < CommonSkillEquipMax) return true;
    Log::Error("Invalid CommonSkillIndex :", slot);
    return false;
}

int UniqueSkillLevel(const Shared<CharaData>& chara) {
    auto skill = chara ? chara->UniqueSkill() : nullptr;
    return skill ? skill->m_Level : 0;
}

}  // namespace

Skill::UniqueSkillStep GetUniqueSkillStep(const Shared<CharaData>& chara) {
    int level = UniqueSkillLevel(chara);
    if (level == UniqueSkillLimitBreakLevel) return Skill::UniqueSkillStep::Upgrade;
    if (level == AwakenedUniqueSkillLevelMax) return Skill::UniqueSkillStep::Awakening;
    return Skill::UniqueSkillStep::Normal;
}

bool IsCommonSkillUnlocked(const Shared<CharaData>& chara, int slot) {
    if (!IsCommonSlot(slot) || !chara) return false;
    switch (s_CommonSkillUnlockConditions[slot]) {
        case CommonSkillUnLockCondition::Rarity: return chara->Rarity() >= s_CommonSkillUnlockRarity[slot];
        case CommonSkillUnLockCondition::UniqueSkillAwakening: return UniqueSkillLevel(chara) > UniqueSkillLevelMax;
        case CommonSkillUnLockCondition::ParameterBaoard: return chara->IsUnLockCommonSKill6();
        default: Log::Error("継承スキル枠の解放条件が例外 :", slot); return false;
    }
}

Rarity GetCommonSkillUnlockRarity(int slot) { return IsCommonSlot(slot) ? s_CommonSkillUnlockRarity[slot] : Rarity::Star_1; }

int GetCommonSkillUnlockCount(Rarity rarity) {
    if (rarity < Rarity::None || rarity > Rarity::Star_6) {
        Log::Error("Invalid CommonSkillUnlockRarity :", rarity);
        return 0;
    }
    int count = 0;
    for (int slot = 0; slot < CommonSkillEquipMax; ++slot)
        if (Rarity needed = s_CommonSkillUnlockRarity[slot]; needed != Rarity::None && needed <= rarity) count = slot + 1;
    return count;
}

}  // namespace Global

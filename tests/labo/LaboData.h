// Three kaiju and the constants that a rule needs, without the data that ships.
#pragma once
#include "TestWorld.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBCharaRankParam.h"
#include "masterdata/DBConstParam.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "player/UserCharaData.h"

struct LaboData : testing::Test {
    static constexpr u64 Power = 1, Speed = 2, Hero = 3;  // of these types; the last has a special attack of heroes

    LaboData() {
        for (u64 id : {Power, Speed, Hero}) {
            DB::DBCharaParam kaiju;
            kaiju.m_Id = id;
            kaiju.m_SpAttackKind = id == Hero ? SpAttackKind::GeldaSp : SpAttackKind::Default;
            kaiju.m_CharacterRank = CharacterRank::Collector;
            kaiju.m_Rarity = Rarity::Star_3;
            kaiju.m_AttackType = AttackType::Short;
            kaiju.m_CompatibilityType = id == Speed ? CompatibilityType::Speed : CompatibilityType::Power;
            charas.push_back(kaiju);
        }
    }
    // A series of constants, from this one on.
    void Const(ConstCategory first, std::vector<u64> values) {
        for (size_t i = 0; i < values.size(); ++i) consts.push_back({static_cast<u64>(Idx(first)) + i, values[i]});
    }
    void Load() {
        GameDataMgr::I()->SetTable(Table<DB::DBCharaRankParam>(std::vector<DB::DBCharaRankParam>(5)));
        GameDataMgr::I()->SetTable(Table<DB::DBCharaParam>(charas));
        GameDataMgr::I()->SetTable(Table<DB::DBConstParam>(consts));
    }
    static Shared<User::UserCharaData> Make(u64 id, int level, Rarity rarity = Rarity::Star_3, int spAttackLevel = 1,
                                            CharaData::SkillList skills = CharaData::SkillList::Empty()) {
        return Shared<User::UserCharaData>::Make(id, rarity, level, spAttackLevel, skills, Shared<CharaParameterBoard>());
    }

    std::vector<DB::DBCharaParam> charas;
    std::vector<DB::DBConstParam> consts;
};

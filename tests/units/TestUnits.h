// A table with one kaiju, and units of it that all base stats make alike.
#pragma once
#include "engine/SceneObject.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBCharaRankParam.h"
#include "masterdata/DBSkill.h"
#include "masterdata/GameDataMgr.h"
#include "units/KaijuModel.h"

// Puts a one-kaiju game into the GameDataMgr singleton and builds units from it. A test first
// adjusts the kaiju and skills fields, then calls Load, which writes them to the shared tables,
// and then asks for Data or Unit. Those two are static and see nothing of the instance, so a field
// changed after Load doesn't reach them.
struct TestUnits {
    static constexpr u64 Kaiju = 1, Unique = 20001;
    DB::DBCharaParam kaiju{.m_Id = Kaiju,
                           .m_Code = "KAIJU",
                           .m_SpAttackKind = SpAttackKind::Default,
                           .m_Name = "ガルド",
                           .m_CharacterRank = CharacterRank::Collector,
                           .m_Rarity = Rarity::Star_3,
                           .m_Vitality = 1000,
                           .m_ShortRangeAtk = 1000,
                           .m_LongRangeAtk = 1000,
                           .m_ShortRangeDef = 1000,
                           .m_LongRangeDef = 1000,
                           .m_Speed = 1000,
                           .m_Technique = 1000,
                           .m_Grace = 1000,
                           .m_Sp = 1000,
                           .m_SpPoint = 100,
                           .m_MoveValue = 4,
                           .m_AttackType = AttackType::Short,
                           .m_UniqueSkillId = Unique,
                           .m_NormalAttackRangeTypeStr = "1,0&0,1&-1,0&0,-1"};
    // Set only what the effect does: Load overwrites the id, skill reference, type and level.
    std::vector<DB::DBSkillEffect> skills;  // of the unique skill, before Load

    void Load() {
        DB::DBCharaRankParam growth;
        growth.m_Vitality = growth.m_ShortRangeAtk = growth.m_LongRangeAtk = growth.m_ShortRangeDef = growth.m_LongRangeDef = 100;
        growth.m_Speed = growth.m_Technique = growth.m_Grace = growth.m_Sp = 100;
        // Five equal rows, so whichever of them is picked, the growth is the same.
        GameDataMgr::I()->SetTable<DB::DBCharaRankParam>(std::vector<DB::DBCharaRankParam>(5, growth));
        GameDataMgr::I()->SetTable<DB::DBCharaParam>({kaiju});
        for (size_t i = 0; i < skills.size(); ++i) {
            // Ids count from 1, so two effects get 1 and 2. Both refer to Unique, the id in the
            // kaiju's m_UniqueSkillId, which ties them to it as one skill at level 1.
            skills[i].m_ID = i + 1;
            skills[i].m_RefSkillID = Unique;
            skills[i].m_Type = Skill::Type::Unique;
            skills[i].m_Level = 1;
        }
        GameDataMgr::I()->SetTable<DB::DBSkillEffect>(skills);
    }
    static Shared<CharaData> Data(int level = 1) {
        return Shared<CharaData>::Make(Kaiju, Rarity::Star_3, level, 1, CharaData::SkillLevelParam(1));
    }
    // Without a model; ready for battle.
    static engine::Ref<KaijuModel> Unit(PlayerSide side = PlayerSide::Player) {
        auto unit = engine::SceneObject::Make("unit")->Add<KaijuModel>();
        unit->prop_PlayerSide(side);
        // Data() is called without a level, so units start at level 1, each with its own
        // CharaData.
        unit->DummyInit(Data());
        unit->InitStatus();
        return unit;
    }
};

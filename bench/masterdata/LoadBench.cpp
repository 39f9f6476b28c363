// Master data from text, in the numbers of the running game: 10,000 kaiju and 50,000 skill effects in 100 ms at most.
#include <benchmark/benchmark.h>

#include "engine/Str.h"
#include "engine/TextTable.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBSkill.h"
#include "masterdata/enums/Skill.h"

namespace {

// Rows filled as those of the game are.
std::string KaijuTable(u64 count) {
    std::vector<DB::DBCharaParam> rows(count);
    for (u64 i = 0; i < count; ++i) {
        auto& r = rows[i];
        r.m_Id = r.m_CharaKind = 100 + i;
        r.m_Code = Str("KAIJ_AA_00_AA_", 100000 + i);
        r.m_Name = "雷雲の大怪獣";
        r.m_AnotherName = "嵐を呼ぶ者";
        r.m_Race = Race::Monster;
        r.m_Job = Job::SpAttacker;
        r.m_Rarity = Rarity::Star_3;
        r.m_Vitality = 520;
        r.m_ShortRangeAtk = r.m_LongRangeAtk = 240;
        r.m_ShortRangeDef = r.m_LongRangeDef = 90;
        r.m_Speed = r.m_Technique = r.m_Grace = 70;
        r.m_LeaderSkillId = 30001;
        r.m_UniqueSkillId = 20001;
        r.m_CommonSkillId = {10001, 10002, 10003, 10004, 10005, 10006};
        r.m_NormalAttackRangeTypeStr = "1,0&0,1&0,-1&-1,0";
        r.m_SpAttackName = "大放電";
        r.m_SpAttackRangeTypeStr = "1,0&2,0&3,0&0,1&0,2&0,3&-1,0&-2,0&-3,0&0,-1&0,-2&0,-3";
        r.m_ModelPath = r.m_NormalAttackPath = r.m_SpAttackPath = r.m_WinScenePath = "Character/KAIJ_AA_00_AA/pfb_chr_KAIJ_AA_00_AA";
        r.m_ImagePath_1 = r.m_ImagePath_2 = r.m_ImagePath_3 = "UI/Icon/Chara/img_000101_L";
        r.m_VoicePath = r.m_ReturnScenePath = r.m_StartScenePath = "0";
    }
    return engine::WriteTable(rows);
}

std::string SkillEffectTable(u64 count) {
    std::vector<DB::DBSkillEffect> rows(count);
    for (u64 i = 0; i < count; ++i) {
        auto& r = rows[i];
        r.m_ID = 1000100 + i;
        r.m_Text = "自身の攻撃力が13%上昇する。";
        r.m_ShortText = "攻撃力13%UP";
        r.m_Type = Skill::Type::Common;
        r.m_Category = Skill::Category::Good;
        r.m_RefSkillID = 10001 + i / 20;
        r.m_Level = static_cast<s32>(1 + i % 20);
        r.m_Condition = Skill::Condition::SpecificRacePlayerMemberNumOver1;
        r.m_Target = Skill::Target::PlayerTeam;
        r.m_Effect = Skill::Effect::Attack;
        r.m_EffectTime = Skill::EffectTime::Always;
        r.m_TriggerRate = 100;
        r.m_EffectValueType = Skill::EffectValueType::Rate;
        r.m_EffectValueTypeValue = 1300;
        r.m_TriggerNum = Skill::TriggerNum::Unlimited;
    }
    return engine::WriteTable(rows);
}

template <class T>
void Read(benchmark::State& state, const std::string& text, size_t count) {
    std::vector<T> rows;
    std::vector<std::string> errors;
    if (!engine::ReadTable(text, "table", rows, errors) || rows.size() != count) state.SkipWithError("the table does not read");
    benchmark::DoNotOptimize(rows.data());
}

void LoadKaijuAndSkillEffects(benchmark::State& state) {
    std::string kaiju = KaijuTable(10'000), effects = SkillEffectTable(50'000);
    for (auto _ : state) {
        Read<DB::DBCharaParam>(state, kaiju, 10'000);
        Read<DB::DBSkillEffect>(state, effects, 50'000);
    }
}
BENCHMARK(LoadKaijuAndSkillEffects)->Unit(benchmark::kMillisecond);

}  // namespace

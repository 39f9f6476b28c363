// The tables of content/battle: quests, who appears in them, and the stages.
#include <filesystem>
#include <fstream>
#include <set>

#include "ShippedTables.h"
#include "core/GameUtil.h"
#include "core/Global.h"
#include "engine/Template.h"
#include "engine/TextTable.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBHpContinuationEvent.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/DBReward.h"
#include "masterdata/DBSkill.h"
#include "masterdata/DBTower.h"
#include "quest/rules/Lists.h"
#include "quest/start/QuestParamLoader.h"
#include "quest/start/QuestParamPfb.h"
#include "units/KaijuStatus.h"
#include "units/StageParam.h"

namespace {

using GridMap::Point2;

struct ShippedBattles : ShippedTables {
    // The rows of a table with their keys, which stand in its first column and are no part of the record.
    template <class T>
    static std::vector<std::pair<std::string, T>> Read(const std::string& name) {
        std::ifstream file(ShippedFolder("content") + "/battle/" + name);
        std::vector<std::string> keys, errors;
        std::string rest;
        for (std::string line; std::getline(file, line);) {
            if (line.empty() || line[0] == '#') continue;
            size_t tab = line.find('\t');
            keys.push_back(line.substr(0, tab));
            rest += line.substr(tab + 1) + "\n";
        }
        std::vector<T> rows;
        engine::ReadTable(rest, name, rows, errors);
        for (auto& error : errors) ADD_FAILURE() << error;
        std::vector<std::pair<std::string, T>> keyed;
        for (size_t i = 0; i < rows.size() && i + 1 < keys.size(); ++i) keyed.emplace_back(keys[i + 1], rows[i]);  // the head has one too
        EXPECT_FALSE(keyed.empty()) << name;
        return keyed;
    }
    static engine::Ref<StageParam> Stage(const std::string& path) {
        auto made = engine::Resources::All().Has(path) ? engine::Instantiate(engine::Resources::Load<engine::ObjectTemplate>(path)->Root)
                                                       : engine::Ref<engine::SceneObject>();
        auto stage = made ? made->Get<StageParam>() : engine::Ref<StageParam>();
        return stage && stage->Init(false) ? stage : engine::Ref<StageParam>();
    }
    // Where somebody can stand: no rock, and nothing that was built there.
    static GridMap::Cells GroundOf(const std::string& path) {
        auto stage = Stage(path);
        if (!stage) return {};
        auto cells = stage->MakeCells();
        for (auto& [key, object] : Read<StageObjectParam>("objects.tsv"))
            for (int i = 0; path.ends_with("_" + key) && i < cells.Count(); ++i)
                if (Point2 p = cells.GetPoint(i); object.Covers({p.x + 1, p.y + 1})) cells.SetAttribute(p, GridMap::Attribute::NOT_ENTER);
        return cells;
    }
    static bool IsFree(const GridMap::Cells& cells, const Point2& cell) {
        return !cells.IsOutOfRange(cell) && !cells.IsAttributeAny(cell, GridMap::Attribute::NOT_ENTER);
    }
};

TEST_F(ShippedBattles, QuestsAreThereOnceAndNameWhatExists) {
    std::set<std::string> quests, inhabited;
    for (auto& [key, pop] : Read<QuestPop>("pops.tsv")) inhabited.insert(key);
    for (auto& [key, quest] : Read<QuestParam>("quests.tsv")) {
        EXPECT_TRUE(quests.insert(key).second) << key << " is there twice";
        EXPECT_EQ(key, std::to_string(quest.m_QuestID));
        EXPECT_TRUE(inhabited.contains(key)) << key << " has no enemy";
        EXPECT_TRUE(data.GetTable<DB::DBQuestHeadline>().First<&DB::DBQuestHeadline::m_QuestID>(quest.m_QuestID)) << key << " in no list";
        for (auto& path : {quest.m_StagePath, quest.m_StartScenePath, quest.m_DialogScenePath})
            EXPECT_TRUE(path.empty() || engine::Resources::All().Has(path)) << key << ": " << path;
        for (u64 reward : {quest.m_Challenge1RewardID, quest.m_Challenge2RewardID, quest.m_Challenge3RewardID})
            EXPECT_TRUE(reward == 0 || data.GetDBReward(reward)) << key << ": reward " << reward;
    }
    for (auto quest : data.GetTable<DB::DBQuestHeadline>())
        EXPECT_TRUE(quests.contains(std::to_string(quest->m_QuestID))) << quest->m_QuestID << " can't be played";
}

// Its button leads straight to the difficulties: no screen chooses between several.
TEST_F(ShippedBattles, TheTrainingForFactorsIsOne) { EXPECT_EQ(Quest::FactorCells(data.GetDBQuestHeadlineList()).size(), 1u); }

TEST_F(ShippedBattles, AHarderVariantPaysMore) {
    std::map<u64, QuestParam> easier;
    for (auto& [key, quest] : Read<QuestParam>("quests.tsv")) {
        if (auto it = easier.find(quest.m_QuestID - 1); it != easier.end()) {
            EXPECT_GT(quest.m_RecommendPower, it->second.m_RecommendPower) << key;
            EXPECT_GT(quest.m_RewardMoney, it->second.m_RewardMoney) << key;
            EXPECT_GT(quest.m_RewardUserExp, it->second.m_RewardUserExp) << key;
            EXPECT_GT(quest.m_RewardCharExp, it->second.m_RewardCharExp) << key;
        }
        easier[quest.m_QuestID] = quest;
    }
}

TEST_F(ShippedBattles, ADeeperLayerOfATowerAsksForMore) {
    std::map<std::string, int> powers;
    for (auto& [key, quest] : Read<QuestParam>("quests.tsv")) powers[key] = quest.m_RecommendPower;
    for (auto tower : data.GetDBTowerList()) {
        int before = 0;
        for (auto layer : data.GetDBTowerLayerList(tower->m_Id)) {
            int most = before;
            for (auto area : data.GetDBTowerAreaList(layer->m_Id)) {
                int power = powers[std::to_string(area->m_QuestId)];
                EXPECT_GT(power, before) << area->m_Name;
                most = std::max(most, power);
            }
            before = most;
        }
    }
}

TEST_F(ShippedBattles, EnemiesExistAndStandOnFreeCells) {
    std::map<std::string, std::string> stages;
    std::map<std::string, GridMap::Cells> grounds;
    for (auto& [key, quest] : Read<QuestParam>("quests.tsv")) stages[key] = quest.m_StagePath;
    std::set<std::pair<std::string, u64>> kinds, pops;
    for (auto& [key, unit] : Read<QuestChara>("units.tsv")) {
        EXPECT_TRUE(kinds.emplace(key, unit.m_SpecID).second) << key << ": unit " << unit.m_SpecID << " is there twice";
        auto kaiju = data.GetDBCharaParam(unit.m_CharaID);
        EXPECT_TRUE(kaiju && kaiju->m_Code == unit.m_CharaCode) << key << ": kaiju " << unit.m_CharaID;
        EXPECT_LE(unit.m_Level, GameUtil::I()->GetLevelMax(static_cast<Rarity>(unit.m_Rarity), SpAttackKind::Default)) << key;
    }
    std::set<std::string> taken;
    for (auto& [key, pop] : Read<QuestPop>("pops.tsv")) {
        auto where = Str(key, ": ", pop.m_PopID, " at ", pop.m_Pos.x, "|", pop.m_Pos.y);
        ASSERT_TRUE(stages.contains(key)) << where;
        EXPECT_TRUE(pops.emplace(key, pop.m_PopID).second && kinds.contains({key, pop.m_SpecID})) << where;
        EXPECT_TRUE(pop.m_RewardID == 0 || data.GetDBReward(pop.m_RewardID)) << where << ": reward " << pop.m_RewardID;
        auto [ground, isNew] = grounds.try_emplace(stages[key]);
        if (isNew) ground->second = GroundOf(stages[key]);
        EXPECT_TRUE(IsFree(ground->second, {pop.m_Pos.x - 1, pop.m_Pos.y - 1})) << where;
        bool isFromTheStart = pop.m_Turn == 0 && pop.m_PopCondition == PopConditionKind::None;
        if (isFromTheStart) EXPECT_TRUE(taken.insert(Str(key, pop.m_Pos.x, "|", pop.m_Pos.y)).second) << where << " with somebody else";
    }
}

TEST_F(ShippedBattles, TeamsStartOnFreeCells) {
    std::set<std::string> stages{"DB/StageParam/pfb_prm_StageParam_Arena_001"};
    for (auto& [key, quest] : Read<QuestParam>("quests.tsv")) stages.insert(quest.m_StagePath);
    for (auto& path : stages) {
        auto ground = GroundOf(path);
        auto& elem = Stage(path)->GetElem();
        for (auto* starts : {&elem.m_PlayerPos, &elem.m_EnemyPos})
            for (auto& cell : *starts) EXPECT_TRUE(IsFree(ground, cell)) << path << " " << cell.x + 1 << "|" << cell.y + 1;
    }
}

// Two who heal themselves by more than they strike would fight without end, the last of each team on auto play above all.
TEST_F(ShippedBattles, WhoHealsHimselfFightsWithinALimitOfTurns) {
    std::set<std::string> limited;
    for (auto& [key, quest] : Read<QuestParam>("quests.tsv"))
        if (quest.m_WinConditionTurn > 0) limited.insert(key);
    for (auto& [key, unit] : Read<QuestChara>("units.tsv")) {
        auto kaiju = data.GetDBCharaParam(unit.m_CharaID);
        for (auto effect : data.GetDBSkillEffectList().All<&DB::DBSkillEffect::m_RefSkillID>(kaiju->m_UniqueSkillId))
            if (effect->m_Effect == Skill::Effect::HpRecovery) ASSERT_TRUE(limited.contains(key)) << key << ": " << kaiju->m_Name;
    }
}

// Nobody may aim at one who hides until he strikes, nor do those move who are held until they are struck: both can wait for ever.
// A base can be struck meanwhile.
TEST_F(ShippedBattles, WhoHidesOrHoldsOthersFightsWithinALimitOfTurns) {
    std::set<std::string> endless;
    std::map<std::pair<std::string, u64>, int> alike;
    for (auto& [key, quest] : Read<QuestParam>("quests.tsv"))
        if (quest.m_WinConditionTurn == 0 && quest.m_WinConditionKind != WinConditionKind::DestroyBase) endless.insert(key);
    for (auto& [key, unit] : Read<QuestChara>("units.tsv")) {
        auto kaiju = data.GetDBCharaParam(unit.m_CharaID);
        bool isPair = ++alike[{key, unit.m_CharaID}] == 2;
        for (u64 skill : kaiju->m_SecretSkillId)
            for (auto effect : data.GetDBSkillEffectList().All<&DB::DBSkillEffect::m_RefSkillID>(skill)) {
                bool hides = effect->m_Effect == Skill::Effect::NotAtkTarget && effect->m_EffectTime == Skill::EffectTime::AttackCount;
                bool holds = effect->m_Effect == Skill::Effect::DisableMove && effect->m_EffectTime == Skill::EffectTime::AbsorbCount;
                if (hides || (holds && isPair)) EXPECT_FALSE(endless.contains(key)) << key << ": " << kaiju->m_Name;
            }
    }
}

// Some things happen in a battle only because somebody can do them, or comes late; and teams begin apart from each other.
TEST_F(ShippedBattles, NoKaijuWaitsForWhatNeverComes) {
    using C = Skill::Condition;
    using T = Skill::Timing;
    using E = Skill::Effect;
    std::map<std::pair<std::string, u64>, u64> units;
    for (auto& [key, unit] : Read<QuestChara>("units.tsv")) units[{key, unit.m_SpecID}] = unit.m_CharaID;
    std::set<u64> late;
    for (auto& [key, pop] : Read<QuestPop>("pops.tsv"))
        if (pop.m_Turn > 0 || pop.m_PopCondition != PopConditionKind::None) late.insert(units[{key, pop.m_SpecID}]);
    for (auto kaiju : data.GetDBCharaParamList()) {
        std::vector<Row<DB::DBSkillEffect>> effects;
        for (u64 skill : kaiju->m_SecretSkillId)
            for (auto effect : data.GetDBSkillEffectList().All<&DB::DBSkillEffect::m_RefSkillID>(skill)) effects.push_back(effect);
        auto can = [&](E what) { return std::ranges::any_of(effects, [&](auto& effect) { return effect->m_Effect == what; }); };
        auto isPossible = [&](const DB::DBSkillEffect& effect) {
            bool isStart = effect.m_Timing == T::None || effect.m_Timing == T::BattleStart;
            bool isNeighbour = effect.m_Target == Skill::Target::AdjoinEnemyChar || effect.m_Target == Skill::Target::AdjoinEnemyCharN;
            bool isOfHero =
                effect.m_Effect == E::GeldaSpAtk || effect.m_Effect == E::GeldaSpPoint || effect.m_Effect == E::GeldaSpPointRate;
            if (effect.m_Timing == T::AppearAsReinforcementSelf) return late.contains(kaiju->m_Id);
            if (effect.m_Condition == C::SelfSurrogate || effect.m_Condition == C::SelfSurrogateAllyCompatibility) return can(E::Surrogate);
            if (effect.m_Condition == C::DeathSummonedCharMine) return can(E::Summon);
            if (effect.m_Condition == C::Arena) return !isOfHero;  // none fights there
            if (effect.m_Condition == C::SpecificRaceNothingPlayerMemberMulti)
                return std::ranges::any_of(data.GetDBCharaParamList(), [&](auto other) {
                    return other->m_CompatibilityType == CompatibilityType::Nothing &&
                           Global::IncludeRaceAinB(other->m_Race, static_cast<Race>(effect.m_ConditionValue));
                });
            return !(isStart && isNeighbour);
        };
        for (auto& effect : effects) EXPECT_TRUE(isPossible(*effect)) << kaiju->m_Name << ": " << effect->m_ID << " " << effect->m_Text;
    }
}

// What is left of its HP is kept from battle to battle, so no skill may add to them.
TEST_F(ShippedBattles, TheBossOfAnEventBeginsWithTheHpOfItsList) {
    for (auto event : data.GetDBHpContinuationEventList()) {
        auto quest = QuestParamLoader::I()->DebugLoadQuestFile(event->m_QuestId);
        ASSERT_TRUE(quest) << event->m_QuestId;
        auto& pops = quest->GetQuestPopList();
        auto boss = std::ranges::find(pops, event->m_EnemyId, &QuestPop::m_PopID);
        ASSERT_TRUE(boss != pops.end()) << event->m_EnemyId;
        KaijuStatus::Status status;
        status.Init(Shared<CharaData>::Make(*quest->GetChara(boss->m_SpecID), boss->m_PopID));
        EXPECT_EQ(status.MaxHP, static_cast<int>(event->m_InitialHp)) << event->m_EnemyId;
        for (auto& [skill, effects] : status.GetAllSkillEffect())
            for (auto& effect : effects) EXPECT_NE(effect->m_Effect, Skill::Effect::HpMax) << effect->m_Text;
    }
}

}  // namespace

// A battle without a player: two teams of five, drawn by a seed, as training in the arena, so without a server; or a quest, which the
// player's team fights. The master data must be loaded. Tests and benchmarks play with it.
//
//     SelfPlay battle(7);
//     while (battle.Step(1 / 60.0f)) ...
#pragma once
#include "battle/flow/BattleGameMain.h"
#include "core/GameUtil.h"
#include "engine/Driver.h"
#include "engine/Random.h"
#include "engine/World.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "player/TeamSet.h"
#include "quest/start/QuestParamLoader.h"

class SelfPlay {
public:
    explicit SelfPlay(u64 seed) {
        engine::Random::Seed(seed);
        SystemSetting::m_IsCutSceneSkip = true;
        auto player = MakeTeam(), enemy = MakeTeam();
        QuestParamLoader::I()->ChangeSceneArena({.m_PlayerTeamData = player, .m_EnemyTeamData = enemy, .m_IsTraining = true}, true);
        Begin();
    }
    SelfPlay(u64 seed, u64 quest, const QuestOptions& options) {
        engine::Random::Seed(seed);
        SystemSetting::m_IsCutSceneSkip = true;
        QuestParamLoader::I()->ChangeSceneByID(quest, options);
        Begin();
    }
    // The scene goes, so that another battle can begin.
    ~SelfPlay() {
        SystemSetting::m_IsCutSceneSkip = SystemSetting::m_IsAutoPlay = false;
        engine::World::I().ChangeScene("", [] {});
        engine::World::I().Frame();
    }
    SelfPlay(const SelfPlay&) = delete;
    SelfPlay& operator=(const SelfPlay&) = delete;
    bool IsStarted() const { return m_Battle && m_Battle->GetState() > GRID_MAP_STATE::BATTLE_START; }
    bool Step(float seconds) {
        engine::World::I().Frame(seconds);
        return !IsDecided();
    }
    bool IsDecided() const { return m_Battle->m_Field.m_WinCondition->IsChecked; }
    bool IsWon() const { return IsDecided() && m_Battle->m_Field.m_WinCondition->IsWin; }
    BattleGameMain& Battle() { return *m_Battle; }
    int Attacks() const {
        int attacks = 0;
        for (auto& kj : m_Battle->m_Field.m_KaijuList) attacks += kj->Stat().AttackedCount;
        return attacks;
    }

private:
    void Begin() {
        for (int i = 0; i < 10000 && !IsStarted(); ++i) {
            engine::World::I().Frame(1 / 30.0f);
            if (!m_Battle) m_Battle = engine::SceneObject::FindAny<BattleGameMain>();
            if (m_Battle && m_Battle->IsPlayerAsked()) engine::Driver::Tap("配置を決定"), engine::Driver::Tap("出撃する");
        }
        if (!IsStarted()) return;
        SystemSetting::m_IsAutoPlay = true;
        m_Battle->m_Field.SetAutoPlay(true);
    }
    static Shared<User::TeamData> MakeTeam() {
        auto team = Shared<User::TeamData>::Make();
        team->m_TeamNo = 1;  // without a number it is none
        std::vector<u64> fighters;
        for (auto kaiju : GameDataMgr::I()->GetDBCharaParamList())
            if (bool isOfAQuest = kaiju->m_Id > 80 && kaiju->m_Id < 100; kaiju->m_SpAttackKind == SpAttackKind::Default && !isOfAQuest)
                fighters.push_back(kaiju->m_Id);
        auto draw = [](int from, int to) { return engine::Random::Range(from, to + 1); };
        for (auto& member : team->m_UsreCharaDataList) {
            u64 id = fighters.at(static_cast<size_t>(draw(0, static_cast<int>(fighters.size()) - 1)));
            auto rarity = static_cast<Rarity>(draw(1, 6));
            int level = draw(1, GameUtil::I()->GetLevelMax(rarity, SpAttackKind::Default));
            member = Shared<User::UserCharaData>::Make(id, rarity, level, draw(1, 10), CharaData::SkillLevelParam(draw(1, 5)));
        }
        team->m_LeaderIdx = 1;
        return team;
    }
    engine::Ref<BattleGameMain> m_Battle;
};

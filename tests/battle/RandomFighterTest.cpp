// Somebody who presses whatever he sees, whenever he likes: the battle goes on, and its field stays whole. More of him:
//     FIGHTERS=100 ./test --gtest_filter='RandomFighter*'
#include <random>

#include "battle/flow/BattleGameMain.h"
#include "engine/Driver.h"
#include "engine/Random.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"
#include "player/ShippedData.h"
#include "player/localsave/LocalSave.h"
#include "quest/start/QuestParamLoader.h"
#include "system/LoadingScreen.h"
#include "system/SystemScreen.h"

using engine::Driver;
using Battle = engine::Ref<BattleGameMain>;

struct RandomFighterTest : ShippedData {
    std::mt19937 dice;
    std::vector<std::string> acts;
    int Roll(int n) { return static_cast<int>(dice() % static_cast<unsigned>(n)); }
    static bool IsOver(const Battle& battle) { return !battle || battle->GetState() >= GRID_MAP_STATE::END_WIN; }

    static Battle Begin(u64 questId) {
        LocalSave::I()->SetValue(LocalSave::Item::Battle_Auto, 0, true);
        GameNetworkMgr::I()->CrntAccessPoint(AccessPoint::Offline);
        SystemScreen::I();
        QuestParamLoader::I()->ChangeSceneByID(questId);
        Battle battle;
        Driver::WaitUntil([&] { return (battle = engine::SceneObject::FindAny<BattleGameMain>()) && battle->IsPlayerAsked(); }, 60);
        return battle;
    }
    // All skills act sooner or later: each unit gets a few more.
    void GiveSkills(BattleGameMain& battle) {
        std::vector<Row<DB::DBSkillEffect>> effects;
        for (auto effect : GameDataMgr::I()->GetDBSkillEffectList()) effects.push_back(effect);
        for (auto& kj : battle.m_Field.m_KaijuList)
            for (int i = 0; i < 2; ++i) {
                auto& effect = *effects[static_cast<size_t>(Roll(static_cast<int>(effects.size())))];
                kj->CharaData()->ForceAddSkill(effect.m_RefSkillID, effect.m_Level);
            }
    }

    void Act() {
        auto widgets = Driver::Widgets();
        std::erase_if(widgets, [](auto& widget) { return widget.kind != "button" || widget.text.find("ギブアップ") != std::string::npos; });
        auto& unit = Driver::Commands()["unit"].act;
        int what = Roll(10);
        if (what < 3)
            for (auto* label : {"攻撃する", "待機", "配置を決定", "出撃する"})
                if (Driver::Find(label)) return acts.push_back(label), void(Driver::Tap(label));
        if (what < 6 && unit) {
            acts.push_back(Str("unit ", Roll(4) ? "E" : "P", Roll(5) + 1));
            unit(acts.back().substr(5));
        } else if (what < 9 && !widgets.empty()) {
            auto& widget = widgets[static_cast<size_t>(Roll(static_cast<int>(widgets.size())))];
            acts.push_back(widget.text);
            Driver::Tap(widget.object, Roll(8) ? 0 : 1.2f);
        } else {
            acts.push_back("back");
            Driver::Back();
        }
    }
    // False when nothing happens any more.
    static bool GoOn(const Battle& battle) {
        auto now = [&] { return std::tuple(battle->GetState(), battle->m_Field.CurrentChr(), battle->m_Field.m_Events); };
        for (auto last = now(); !IsOver(battle) && Driver::Busy(); last = now())
            if (!Driver::WaitUntil([&] { return IsOver(battle) || !Driver::Busy() || now() != last; }, 60)) return false;
        return true;
    }
    static std::string WhatIsWrong(const BattleGameMain& battle) {
        auto& f = battle.m_Field;
        for (auto& kj : f.m_KaijuList) {
            if (kj->CurHP() < 0 || kj->CurHP() > kj->MaxHP()) return Str(kj->Name(), " has ", kj->CurHP(), " of ", kj->MaxHP(), " HP");
            auto cell = kj->FixedGridPoint;
            if (!kj->IsDead() && f.m_GridMap->IsAttributeAny(cell, GridMap::Attribute::NOT_ENTER)) return kj->Name() + " stands in a rock";
            if (!kj->IsDead() && f.GetKaijuOnGrid(cell) != kj) return kj->Name() + " shares its cell";
        }
        auto ask = battle.Asked();
        bool isToAttack = ask == BATTLE_ASK::ATTACK || ask == BATTLE_ASK::HERO_ATTACK;
        return isToAttack && !Driver::Find("攻撃する")               ? "it can't attack"
               : ask == BATTLE_ASK::COMMAND && !Driver::Find("待機") ? "it can't wait"
                                                                     : "";
    }
    std::string Play(u64 questId, unsigned seed) {
        dice.seed(seed);
        engine::Random::Seed(seed);
        acts.clear();
        auto battle = Begin(questId);
        if (!battle) return "it doesn't begin";
        GiveSkills(*battle);
        for (int i = 0; i < 200 && !IsOver(battle); ++i) {
            Act();
            Driver::Wait(static_cast<float>(Roll(40)) / 60);
            if (IsOver(battle)) break;
            if (Roll(3) == 0 && !GoOn(battle)) return "it stands still";
            bool isAsked = !IsOver(battle) && battle->IsPlayerAsked() && battle->Asked() != BATTLE_ASK::WINDOW;
            if (auto wrong = isAsked ? WhatIsWrong(*battle) : ""; !wrong.empty()) return wrong;
        }
        return "";
    }
};

TEST_F(RandomFighterTest, NeverBreaksABattle) {
    constexpr u64 Quests[] = {1001001011, 1001002011, 4001001011, 8001001011, 3000123011, 4001002021, 1004003011, 1004006011};
    auto* fighters = std::getenv("FIGHTERS");
    for (unsigned seed = 1; seed <= (fighters ? std::stoul(fighters) : 3); ++seed) {
        auto wrong = Play(Quests[seed % std::size(Quests)], seed);
        std::string last;
        for (size_t i = acts.size() > 10 ? acts.size() - 10 : 0; i < acts.size(); ++i) last += " > " + acts[i];
        if (!wrong.empty()) ADD_FAILURE() << "fighter " << seed << ": " << wrong << last;
        Driver::WaitUntil([] { return !LoadingScreen::IsActive(); }, 30);
        SystemSetting::m_IsAutoPlay = false;
        engine::World::I().ChangeScene("", [] {});
        engine::World::I().Frame();
    }
}

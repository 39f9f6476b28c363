// The battle that is resumed after a crash. Each read is that of a process that has just started.
#include "engine/Device.h"
#include "engine/File.h"
#include "engine/TextUtil.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBReward.h"
#include "net/api/quest.h"
#include "player/ShippedData.h"
#include "player/UserCharaData.h"
#include "player/localsave/LocalSave.h"
#include "units/CharaParameterBoard.h"
#include "units/QuestParam.h"

using Slot = LocalSave::BattleRestore;
using User::UserCharaData;

namespace {

struct BattleRestoreTest : ShippedData {
    Shared<UserCharaData> Unit(u64 id, CharaData::SkillList skills = {}) {
        auto board = Shared<CharaParameterBoard>::Make(std::vector<u64>{1101, 1106}, OrderedMap<u64, u64>());
        board->NickName("ギ,ガ&+<_e1]<_e2]🦖");
        return UserCharaData::Owned(700 + id, Shared<UserCharaData>::Make(id, Rarity::Star_5, 45, 3, skills, board));
    }
    LocalSave& save = *LocalSave::I();
};

std::string Skills(const CharaData& unit) {
    std::string text;
    auto add = [&](const Shared<CharaData::SkillParam>& skill) { text += Str(skill->m_ID, "/", skill->m_Level, " "); };
    for (auto& skill : {unit.LeaderSkill(), unit.UniqueSkill(), unit.SpSkill()}) add(skill);
    for (int i = 0; i < Global::CommonSkillEquipMax; ++i) add(unit.CommonSkill(i));
    for (int i = 0; i < Global::SecretSkillEquipMax; ++i) add(unit.SecretSkill(i));
    for (int i = 0; i < Global::CombinationSkillEquipMax; ++i) add(unit.CombinationSkill(i));
    return text;
}

TEST_F(BattleRestoreTest, UnitsOfAllKindsComeBack) {
    int units = 0;
    for (auto kaiju : data.GetDBCharaParamList()) {
        SCOPED_TRACE(kaiju->m_Code);
        u64 id = kaiju->m_Id;
        OrderedMap<u64, u64> free;
        if (id % 2) free.Add(1106, 11);
        auto board = Shared<CharaParameterBoard>::Make(std::vector<u64>{1101, 1106}, free);
        if (id % 3) board->NickName("ギ,ガ&+<_e1]<_e2]🦖");
        auto skills = id % 4 ? CharaData::CreateSkillList(kaiju, Rarity::Star_3, 3, {4, {2, 3, 4, 5, 6, 7}})
                             : CharaData::SkillList();  // or its own ones
        auto made = Shared<UserCharaData>::Make(id, static_cast<Rarity>(1 + id % 6), int(1 + id % 90), int(1 + id % 10), skills, board);
        auto unit = UserCharaData::Owned(~id, made);
        unit->IsLeader(id % 2);
        save.BattleRestoreSetChara(Slot::PlayerChara_3, unit, {{-1, 7}, 1234, 0.5f});
        save.BattleRestoreSave();

        LocalSave later;
        int errors = 0;
        auto back = later.BattleRestoreGetChara(Slot::PlayerChara_3, errors);
        ASSERT_TRUE(back) << later.GetString(Slot::PlayerChara_3);
        EXPECT_EQ(errors, 0);
        EXPECT_EQ(back->UserCharaId(), ~id);
        EXPECT_EQ(back->CurrentParam()->m_Id, id);
        EXPECT_EQ(back->Rarity(), unit->Rarity());
        EXPECT_EQ(back->Level(), unit->Level());
        EXPECT_EQ(back->SpAttackLevel(), unit->SpAttackLevel());
        EXPECT_EQ(back->IsLeader(), unit->IsLeader());
        EXPECT_EQ(back->NickName(), unit->NickName());
        EXPECT_EQ(Skills(*back), Skills(*unit));
        EXPECT_EQ(back->CharaBoard()->ElementIds(), unit->CharaBoard()->ElementIds());
        EXPECT_EQ(back->CharaBoard()->FreeElementIds().Get(1106), free.Get(1106));
        EXPECT_EQ(back->Spec().TotalPower, unit->Spec().TotalPower);
        EXPECT_EQ(back->Spec().HP, unit->Spec().HP);
        auto status = later.BattleRestoreGetStatus(Slot::PlayerChara_3);
        ASSERT_TRUE(status);
        EXPECT_EQ(status->cell, GridMap::Point2(-1, 7));
        EXPECT_EQ(status->hp, 1234);
        EXPECT_EQ(status->spPoint, 0.5f);
        ++units;
    }
    EXPECT_GT(units, 50);
}

TEST_F(BattleRestoreTest, AnEmptyPlaceAndAUnitWithoutSkillsAreNoErrors) {
    save.BattleRestoreSetChara(Slot::PlayerChara_1, {}, {});
    save.BattleRestoreSetChara(Slot::PlayerChara_2, Unit(1, CharaData::SkillList::Empty()), {});
    int errors = 0;
    EXPECT_FALSE(save.BattleRestoreGetChara(Slot::PlayerChara_1, errors));
    EXPECT_FALSE(save.BattleRestoreGetChara(Slot::EnemyChara_5, errors));
    auto unit = save.BattleRestoreGetChara(Slot::PlayerChara_2, errors);
    ASSERT_TRUE(unit);
    EXPECT_EQ(Skills(*unit), Skills(*Unit(1, CharaData::SkillList::Empty())));
    EXPECT_EQ(errors, 0);
}

TEST_F(BattleRestoreTest, ADamagedUnitIsRefused) {
    save.BattleRestoreSetChara(Slot::PlayerChara_1, Unit(1), {});
    std::string whole = save.GetString(Slot::PlayerChara_1);
    struct {
        const char *from, *to, *message;
        bool isRefused = true;
    } cases[] = {
        {"[param_id]&1&", "[param_id]&0&", ""},
        {"[param_id]&1&", "[param_id]&999999&", ""},  // no longer in the master data
        {"[param_id]&1&", "", ""},
        {"[level]&", "", "Invalid Restore Param :"},
        {"{idx}+0", "{idx}+6", "Invalid Restore Skill Param2 :"},
        {"{lv}+1", "{lv}+-1", "Invalid Restore Skill Param2 :"},
        {"{lv}+1", "{id}+1", "Invalid Restore Skill Param2 :"},
        {"{lv}+1", "1", "Invalid Restore Skill Param1 :"},
        {"{pbeid}+1101", "{pbeid}+1101+1", "Invalid Restore ParamBoard Param1 :"},
        {"{pbeid}+1101", "{pb}+1101", "Invalid Restore ParamBoard Param2 :"},
        {"[sp_level]", "[what]", "Invalid Restore Param Arg :[what]", false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.to);
        g_Lines.clear();
        size_t at = whole.find(c.from);
        ASSERT_NE(at, whole.npos) << c.from << " in " << whole;
        std::string damaged = whole;
        save.SetValue(Slot::PlayerChara_2, damaged.replace(at, std::string_view(c.from).size(), c.to));
        int errors = 5;
        EXPECT_EQ(!save.BattleRestoreGetChara(Slot::PlayerChara_2, errors), c.isRefused);
        EXPECT_EQ(errors, 5 + c.isRefused);
        EXPECT_TRUE(Logged(c.message) || !*c.message);
    }
}

TEST_F(BattleRestoreTest, TheRecordOfABattle) {
    EXPECT_FALSE(save.BattleRestoreExists());
    EXPECT_TRUE(save.BattleRestoreIsQuest());
    auto& details = data.GetTable<DB::DBRewardDetail>();
    LocalSave::BattleRestoreInfo battle{.battleId = 5, .questId = 1001001011, .teamNo = 2, .supportUserId = 77, .isCleared = true};
    battle.questStartInfo = Shared<webif::quest::start::Response>::Make();
    auto& enemies = (battle.questStartInfo->result = Shared<webif::quest::start::Response::result_t>::Make())->enemy_list;
    for (u64 reward : {details.At(0)->m_Id, u64(999999999), details.At(1)->m_Id}) {  // one that the master data lacks
        auto enemy = Shared<webif::quest::start::Response::result_t::enemy_list_t>::Make();
        enemy->enemy_id = 10 + enemies.size();
        enemy->reward_list.push_back(Shared<webif::quest::start::Response::result_t::enemy_list_t::reward_list_t>::Make(reward));
        enemies.push_back(enemy);
    }
    save.BattleRestoreReset(battle);
    EXPECT_FALSE(LocalSave().BattleRestoreExists()) << "not saved yet";
    save.BattleRestoreSave();
    {
        LocalSave later;
        EXPECT_TRUE(later.BattleRestoreExists());
        EXPECT_TRUE(later.BattleRestoreIsQuest());
        EXPECT_TRUE(later.BattleRestoreIsStartSuccess());
        EXPECT_EQ(later.GetUlong(Slot::BattleID), 5u);
        EXPECT_EQ(later.GetUlong(Slot::SupportUserID), 77u);
        EXPECT_EQ(later.GetInt(Slot::TeamNo), 2);
        EXPECT_EQ(later.GetInt(Slot::IsCleared), 1);
        auto drops = later.BattleRestoreGetDropItemList();
        ASSERT_EQ(drops.size(), 2u);
        EXPECT_EQ(drops[0].EnemyID, 10u);
        EXPECT_EQ(drops[1].EnemyID, 12u);
        EXPECT_EQ(drops[1].RewardDetailID, details.At(1)->m_Id);
    }
    battle = {.battleId = 6, .battleMode = eBattleMode::Arena, .isNewArena = true};
    save.BattleRestoreReset(battle);
    save.BattleRestoreSave();
    EXPECT_TRUE(LocalSave().BattleRestoreIsArena());
    EXPECT_FALSE(LocalSave().BattleRestoreIsStartSuccess());
    save.BattleRestoreStartSuccess(true, true);
    EXPECT_TRUE(LocalSave().BattleRestoreIsStartSuccess());
    EXPECT_TRUE(LocalSave().BattleRestoreGetDropItemList().empty());

    save.SetValue(Slot::BattleDataVersion, 2, true);
    EXPECT_FALSE(LocalSave().BattleRestoreExists());
    EXPECT_FALSE(LocalSave().Exists(Slot::BattleID));
    EXPECT_FALSE(engine::FileExists(engine::Device::DataFolder() + "/isZBddpt.bin"));
}

TEST_F(BattleRestoreTest, DropsBeforeAFaultAreKept) {
    const std::string drop = "{enemy_id}+3+{reward_detail_id}+8+{icon_type}+1";
    struct {
        std::string text, message;
        size_t drops;
    } cases[] = {
        {"", "", 0},
        {drop, "", 1},
        {"{icon_type}+0+{enemy_id}+3+{reward_detail_id}+0+" + drop, "", 2},
        {drop + "+{enemy_id}", "Invalid Restore Param DropItem :", 0},
        {drop + "+{enemy_id}+3+{reward_detail_id}+8+{icon_type}+2+" + drop, "Invalid Restore Drop Param :", 1},
        {drop + "+{enemy_id}+0+{reward_detail_id}+8+{icon_type}+1", "Invalid Restore Drop Param :", 1},
        {"{what}+1+" + drop, "Invalid Restore Drop Param :", 1},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.text);
        g_Lines.clear();
        save.SetValue(Slot::DropItems, c.text);
        EXPECT_EQ(save.BattleRestoreGetDropItemList().size(), c.drops);
        EXPECT_EQ(Logged("Invalid"), !c.message.empty());
        EXPECT_TRUE(Logged(c.message) || c.message.empty());
    }
}

}  // namespace

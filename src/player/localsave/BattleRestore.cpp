#include "player/localsave/BattleRestore.h"

#include "masterdata/DBCharaParam.h"
#include "masterdata/DBReward.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"
#include "net/api/quest.h"
#include "player/UserCharaData.h"
#include "player/localsave/TagText.h"
#include "units/CharaParameterBoard.h"
#include "units/QuestParam.h"

using User::UserCharaData;

namespace {

constexpr int BATTLE_RESTORE_VERSION = 1;

LocalSave::Key KeyOf(const char* name) { return {LocalSave::Section::BattleRestore, name}; }
LocalSave::Key CharaKey(int place) {
    if (place >= 10) return KeyOf("PlayerChara_GSP");
    return {LocalSave::Section::BattleRestore, Str(place < 5 ? "PlayerChara_" : "EnemyChara_", place % 5 + 1)};
}

std::string DropItemsText(const Shared<webif::quest::start::Response>& start) {
    std::string text;
    if (!start || !start->result) return text;
    for (auto& enemy : start->result->enemy_list)
        for (auto& reward : enemy->reward_list)
            if (auto detail = GameDataMgr::I()->GetDBRewardDetail(reward->reward_detail_id))
                TagText::Append(text, '+',
                                TagText::Joined("{enemy_id}", enemy->enemy_id, "{reward_detail_id}", reward->reward_detail_id,
                                                "{icon_type}", Idx(QuestDropItem::SelectIconType(*detail))));
    return text;
}

// Reads a list of groups, each with all of the given tags once and in any order; `take` says whether one is valid.
// 0 when all was well, 1 for a list that does not go up in pairs, 2 for anything else; what came before was taken.
template <size_t N>
int ReadGroups(const std::string& text, const std::string_view (&tags)[N], auto&& take) {
    auto pairs = TagText::Read(text, '+');
    if (!pairs) return 1;
    int fault = 0;
    std::array<std::optional<std::string>, N> group;
    for (auto& [tag, value] : *pairs) {
        size_t at = static_cast<size_t>(std::find(tags, tags + N, tag) - tags);
        if (at == N || group[at]) {
            fault = 2;
            continue;
        }
        group[at] = value;
        if (!std::all_of(group.begin(), group.end(), [](auto& v) { return v.has_value(); })) continue;
        if (!take(group)) return 2;
        group = {};
    }
    return fault;
}

// A unit with the skills of its master record doesn't know their slots by number.
int SlotOf(const CharaData& unit, const Shared<CharaData::SkillParam>& skill) {
    for (int i = 0; i < Global::CommonSkillEquipMax; ++i)
        if (unit.CommonSkill(i) == skill) return i;
    return -1;
}

int ReadSkills(const std::string& text, CharaData::SkillList& skills) {
    if (text.empty()) return 0;  // a unit without skills
    return ReadGroups(text, {"{id}", "{lv}", "{idx}"}, [&](auto& group) {
        u64 id = TagText::Number<u64>(*group[0]);
        int level = TagText::Number<int>(*group[1]), commonIdx = TagText::Number<int>(*group[2]);
        if (commonIdx >= Global::CommonSkillEquipMax || level < 0 || id == 0) return false;
        if (GameDataMgr::I()->GetDBSkill(id))  // the master data may have changed since
            skills.push_back(Shared<CharaData::SkillParam>::Make(id, level, commonIdx));
        return true;
    });
}

}  // namespace

// ---- The record

std::optional<BattleRestore> BattleRestore::OfBattle() {
    return GameNetworkMgr::I()->IsOfflineMode() ? std::nullopt : std::optional<BattleRestore>(std::in_place);
}
bool BattleRestore::Exists() {
    if (!m_Save.Exists(KeyOf("BattleID"))) return false;
    if (m_Save.GetInt(KeyOf("BattleDataVersion")) == BATTLE_RESTORE_VERSION) return true;
    Delete();
    return false;
}

void BattleRestore::Reset(const Battle& battle, const Shared<webif::quest::start::Response>& questStartInfo) {
    m_Save.Clear(LocalSave::Section::BattleRestore);
    m_Save.SetValue(KeyOf("BattleDataVersion"), BATTLE_RESTORE_VERSION);
    m_Save.SetValue(KeyOf("BattleMode"), Idx(battle.battleMode));
    m_Save.SetValue(KeyOf("BattleID"), battle.battleId);
    m_Save.SetValue(KeyOf("QuestID"), battle.questId);
    m_Save.SetValue(KeyOf("IsCleared"), int(battle.isCleared));
    m_Save.SetValue(KeyOf("SupportUserID"), battle.supportUserId);
    m_Save.SetValue(KeyOf("TeamNo"), battle.teamNo);
    SetTurnCount(0);
    m_Save.SetValue(KeyOf("RemainEnemyHP"), battle.remainEnemyHP);
    m_Save.SetValue(KeyOf("TowerAreaID"), battle.towerAreaId);
    m_Save.SetValue(KeyOf("IsNewArena"), int(battle.isNewArena));
    m_Save.SetValue(KeyOf("IsTrainingMode"), int(battle.isTrainingMode));
    m_Save.SetValue(KeyOf("DropItems"), DropItemsText(questStartInfo));
    m_Save.SetValue(KeyOf("StartSuccess"), int(!battle.IsArena()));
}

BattleRestore::Battle BattleRestore::GetBattle() const {
    int mode = m_Save.GetInt(KeyOf("BattleMode"));
    return {.battleId = m_Save.GetUlong(KeyOf("BattleID")),
            .questId = m_Save.GetUlong(KeyOf("QuestID")),
            .teamNo = m_Save.GetInt(KeyOf("TeamNo")),
            .supportUserId = m_Save.GetUlong(KeyOf("SupportUserID")),
            .isCleared = m_Save.GetInt(KeyOf("IsCleared")) != 0,
            .battleMode = mode >= 0 && mode < Idx(eBattleMode::Num) ? static_cast<eBattleMode>(mode) : eBattleMode::Normal,
            .remainEnemyHP = m_Save.GetInt(KeyOf("RemainEnemyHP")),
            .towerAreaId = m_Save.GetUlong(KeyOf("TowerAreaID")),
            .isNewArena = m_Save.GetInt(KeyOf("IsNewArena")) == 1,
            .isTrainingMode = m_Save.GetInt(KeyOf("IsTrainingMode")) == 1};
}

bool BattleRestore::StartSuccess(bool isSuccess) { return m_Save.SetValue(KeyOf("StartSuccess"), int(isSuccess), true); }
bool BattleRestore::IsStartSuccess() const { return m_Save.GetInt(KeyOf("StartSuccess")) != 0; }
void BattleRestore::SetTurnCount(int turnCount) { m_Save.SetValue(KeyOf("TurnCount"), turnCount); }

// ---- Units

void BattleRestore::SetChara(int place, const Shared<CharaData>& unit, const Status& status) {
    std::string text;
    if (auto charaData = std::dynamic_pointer_cast<UserCharaData>(unit)) {
        TagText::Add(text, "[user_chara_id]", charaData->UserCharaId());
        TagText::Add(text, "[param_id]", charaData->CurrentParam()->m_Id);
        TagText::Add(text, "[rarity]", Idx(charaData->Rarity()));
        TagText::Add(text, "[level]", charaData->Level());
        TagText::Add(text, "[sp_level]", charaData->SpAttackLevel());
        TagText::Add(text, "[is_leader]", int(charaData->IsLeader()));
        TagText::Add(text, "[px]", status.cell.x);
        TagText::Add(text, "[py]", status.cell.y);
        TagText::Add(text, "[hp]", status.hp);
        TagText::Add(text, "[sp]", status.spPoint);
        TagText::AddText(text, "[nickname]", charaData->NickName());
        std::string skills, elements, free;
        for (auto& skill : charaData->AllSkillList())
            if (skill->m_ID != 0)
                TagText::Append(skills, '+',
                                TagText::Joined("{id}", skill->m_ID, "{lv}", skill->m_Level, "{idx}", SlotOf(*charaData, skill)));
        TagText::Add(text, "[equip_skill]", skills);
        if (auto& board = charaData->CharaBoard()) {
            for (u64 id : board->ElementIds()) TagText::Append(elements, '+', TagText::Joined("{pbeid}", id));
            for (auto& [element, choice] : board->FreeElementIds())
                TagText::Append(free, '+', TagText::Joined("{pbfid1}", element, "{pbfid2}", choice));
        }
        if (!elements.empty()) TagText::Add(text, "[param_board]", elements);
        if (!free.empty()) TagText::Add(text, "[param_free]", free);
    }
    m_Save.SetValue(CharaKey(place), text);
}

Shared<UserCharaData> BattleRestore::GetChara(int place, int& errorCount) const {
    std::string text = m_Save.GetString(CharaKey(place));
    if (text.empty()) return {};
    auto pairs = TagText::Read(text);
    if (!pairs) {
        Log::Error("Invalid Restore Param :", text);
        ++errorCount;
        return {};
    }
    u64 userCharaId = 0, paramId = 0;
    int rarity = 1, level = 1, spLevel = 1;
    bool isLeader = false;
    Text nickName;
    auto skills = CharaData::SkillList::Empty();
    std::vector<u64> elements;
    OrderedMap<u64, u64> freeElements;
    bool isFaulty = false;
    auto check = [&](const char* list, int fault) {
        if (fault == 0) return;
        Log::Error("Invalid Restore ", list, " Param", fault, " :", text);
        isFaulty = true;
    };
    for (auto& [tag, value] : *pairs) {
        if (tag == "[user_chara_id]") userCharaId = TagText::Number<u64>(value);
        else if (tag == "[param_id]") paramId = TagText::Number<u64>(value);
        else if (tag == "[rarity]") rarity = TagText::Number<int>(value);
        else if (tag == "[level]") level = TagText::Number<int>(value);
        else if (tag == "[sp_level]") spLevel = TagText::Number<int>(value);
        else if (tag == "[is_leader]") isLeader = TagText::Number<int>(value) == 1;
        else if (tag == "[nickname]") nickName = TagText::Decode(value);
        else if (tag == "[equip_skill]") check("Skill", ReadSkills(value, skills));
        else if (tag == "[param_board]")
            check("ParamBoard",
                  ReadGroups(value, {"{pbeid}"}, [&](auto& g) { return elements.push_back(TagText::Number<u64>(*g[0])), true; }));
        else if (tag == "[param_free]")
            check("ParamFree", ReadGroups(value, {"{pbfid1}", "{pbfid2}"}, [&](auto& g) {
                      return freeElements.Add(TagText::Number<u64>(*g[0]), TagText::Number<u64>(*g[1]));
                  }));
        else if (tag != "[px]" && tag != "[py]" && tag != "[hp]" && tag != "[sp]") Log::Error("Invalid Restore Param Arg :", tag);
        if (isFaulty) break;
    }
    if (isFaulty || paramId == 0) {
        ++errorCount;
        return {};
    }
    auto board = Shared<CharaParameterBoard>::Make(std::move(elements), std::move(freeElements));
    if (!nickName.empty()) board->NickName(nickName);
    auto unit = Shared<UserCharaData>::Make(paramId, static_cast<Rarity>(rarity), level, spLevel, skills, board);
    if (!unit->CurrentParam()) {  // a kaiju that the master data no longer has
        ++errorCount;
        return {};
    }
    unit->IsLeader(isLeader);
    return UserCharaData::Owned(userCharaId, unit);
}

std::optional<BattleRestore::Status> BattleRestore::GetStatus(int place) const {
    std::string text = m_Save.GetString(CharaKey(place));
    auto pairs = TagText::Read(text);
    if (!pairs) {
        Log::Error("Invalid Restore Param :", text);
        return std::nullopt;
    }
    Status status;
    for (auto& [tag, value] : *pairs) {
        if (tag == "[px]") status.cell.x = TagText::Number<int>(value);
        else if (tag == "[py]") status.cell.y = TagText::Number<int>(value);
        else if (tag == "[hp]") status.hp = TagText::Number<int>(value);
        else if (tag == "[sp]") status.spPoint = TagText::Number<float>(value);
    }
    return status;
}

// ---- Drops

std::vector<QuestDropItem> BattleRestore::GetDropItemList() const {
    std::vector<QuestDropItem> drops;
    std::string text = m_Save.GetString(KeyOf("DropItems"));
    if (text.empty()) return drops;
    int fault = ReadGroups(text, {"{enemy_id}", "{reward_detail_id}", "{icon_type}"}, [&](auto& group) {
        u64 enemy = TagText::Number<u64>(*group[0]);
        auto icon = static_cast<ItemBoxIcon>(ParseNumber<int>(*group[2]).value_or(-1));
        if (enemy == 0 || (icon != ItemBoxIcon::GOLD && icon != ItemBoxIcon::SILVER)) return false;
        drops.push_back({enemy, TagText::Number<u64>(*group[1]), icon});
        return true;
    });
    if (fault) Log::Error(fault == 1 ? "Invalid Restore Param DropItem :" : "Invalid Restore Drop Param :", text);
    return drops;
}

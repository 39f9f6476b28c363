#include "team/rules/Arena.h"

#include <algorithm>

#include "core/GameUtil.h"
#include "core/RewardInfo.h"
#include "engine/OrderedMap.h"
#include "engine/Str.h"
#include "masterdata/DBArena.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBDictionary.h"
#include "masterdata/DBItem.h"
#include "masterdata/GameDataMgr.h"

namespace OutGame {

using OutGameDef::INFORM_KIND;

INFORM_KIND WhyNoChallenge(const ArenaUserData& arena, const TeamCellData& opponent, const DateTime& now) {
    using enum INFORM_KIND;
    if (!arena.IsInPeriod(now)) return TIME_OVER;
    if (arena.m_RemanChallengeNum == 0) return LACK_OF_POINTS;
    if (arena.IsLimit(now)) return IS_COOL_TIME;
    return opponent.m_IsBattleNow ? IN_BATTLE : NONE;
}
u64 WinPoint(u64 arenaId, int opponentIndex) {
    for (auto pattern : GameDataMgr::I()->GetDBArenaPointPatternList())
        if (pattern->m_PointType == ArenaPointType::Win && pattern->m_ArenaId == arenaId &&
            pattern->m_ReferenceValue == static_cast<u64>(opponentIndex + 1))
            return pattern->m_Point;
    return 0;
}

bool FillTeam(UITeam::TeamSelectData& team, const Shared<webif::arena::team_info_t>& info) {
    constexpr u32 MemberMax = Global::TeamMemberMax - 1;
    auto isMember = [](u32 number) { return number >= 1 && number <= MemberMax; };
    if (!info) return false;
    if (!isMember(info->leader_chara_no)) return Log::Error("リーダーIDX不正:", s64{info->leader_chara_no} - 1), false;
    team.m_LeaderIndex = static_cast<int>(info->leader_chara_no) - 1;
    team.m_IsLock = true;
    for (int i = 0; i < static_cast<int>(MemberMax); ++i) {
        auto& member = team.m_MemberList[static_cast<size_t>(i)] = Shared<UITeamUnitCellData>::Make();
        member->Index(i);
        member->m_IsLeader = i == team.m_LeaderIndex;
        member->m_PlayerSide = PlayerSide::Enemy;
    }
    for (auto& chara : info->team_chara_list) {
        if (!isMember(chara->team_order)) Log::Error("キャラIDX不正:", s64{chara->team_order} - 1);
        else if (chara->chara_info)
            team.m_MemberList[chara->team_order - 1]->m_UserCharaData = Shared<User::UserCharaData>::Make(*chara->chara_info);
    }
    return true;
}

List<Shared<UICommon::RewardRecord>> DefenseRewards(const webif::arena::home::result_t& home) {
    auto records = List<Shared<UICommon::RewardRecord>>::Empty();
    auto add = [&](RewardType type, u64 id, u64 num, Rarity rarity = Rarity::None, int level = 0) {
        auto record = Shared<UICommon::RewardRecord>::Make();
        record->m_RewardType = type;
        record->m_VariableId = id;
        record->m_RewardNum = num;
        record->m_Rarity = rarity;
        record->m_Level = static_cast<u32>(level);
        records.push_back(record);
    };
    for (auto& defense : home.defense_reward) {
        RewardInfo reward(defense->reward);
        if (reward.GetGold() != 0) add(RewardType::Gold, 0, reward.GetGold());
        if (reward.GetCurrency() != 0) add(RewardType::Currency, 0, reward.GetCurrency());
        for (auto& item : reward.GetItemList()) add(RewardType::Item, item.m_Item->m_Id, item.m_GetNum);
        for (auto& dna : reward.GetDnaList()) add(RewardType::Dna, dna.m_CharaParam->m_Id, dna.m_GetNum);
        for (auto& kaiju : reward.GetCharaDataList())
            add(RewardType::Character, kaiju->CurrentParam()->m_Id, 1, kaiju->Rarity(), kaiju->Level());
    }
    return records;
}

std::string PointBonusText(const List<Row<DB::DBArenaSpChara>>& charas) {
    OrderedMap<u64, std::string> namesByRate;
    for (auto chara : charas) namesByRate[chara->m_EffectRate] += "\n" + chara->m_Name;
    std::string text;
    for (auto& [rate, names] : namesByRate) text += Str("■獲得ポイント", rate, "%アップ", names, "\n\n");
    return text;
}
std::string SeriesBonusText(const List<SeriesKind>& series, const DateTime& now) {
    std::string text;
    auto* db = GameDataMgr::I();
    for (auto entry : db->GetDBDictionaryList()) {
        auto param = db->GetDBCharaParam(entry->m_CharaParamId);
        if (now < entry->m_ReleaseDate.DateTime() || !param || param->m_SpAttackKind == SpAttackKind::GeldaSp) continue;
        if (std::ranges::find(series, static_cast<SeriesKind>(param->SeriesKind())) != series.end()) text += "・" + entry->m_Name + "\n";
    }
    return text;
}

}  // namespace OutGame

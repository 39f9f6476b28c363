#include "core/RewardInfo.h"

#include "masterdata/GameDataMgr.h"
#include "net/api/shared.h"
#include "units/CharaData.h"

using webif::common::reward_info_t;

namespace {

template <class Got, class Entry, class Make>
List<Got> Summary(const List<Shared<Entry>>& entries, u64 Entry::* id, const char* complaint, Make make) {
    if (entries.IsNone()) return {};
    auto summary = List<Got>::Empty();
    for (auto& entry : entries) {
        if (Got got; make(*entry, got)) summary.push_back(std::move(got));
        else Log::Warning(complaint, (*entry).*id);
    }
    return summary;
}

}  // namespace

RewardInfo::RewardInfo(const Shared<reward_info_t>& rewardInfo, const Shared<reward_info_t>& rewardHatchInfo) {
    if (rewardInfo) IntRewardInfo(*rewardInfo);
    if (rewardHatchInfo) IntRewardHatchInfo(*rewardHatchInfo);
}

void RewardInfo::IntRewardInfo(const reward_info_t& rewardInfo) {
    auto* data = GameDataMgr::I();
    m_GetGold = rewardInfo.get_coin;
    m_GetCurrency = rewardInfo.get_free_currency;
    m_GetPass = rewardInfo.get_market_ticket;
    m_GetItemList = Summary<GetItem>(rewardInfo.get_item_list, &reward_info_t::get_item_list_t::item_id,
                                     "<color=yellow>存在しないアイテムID:</color>", [&](auto& entry, GetItem& got) {
                                         got = {data->GetDBItem(entry.item_id), entry.num};
                                         return bool(got.m_Item);
                                     });
    m_GetDnaList = Summary<GetDna>(rewardInfo.get_dna_list, &reward_info_t::get_dna_list_t::dna_params,
                                   "<color=yellow>存在しないキャラID:</color>", [&](auto& entry, GetDna& got) {
                                       got = {data->GetDBCharaParam(entry.dna_params), entry.dna_num};
                                       return bool(got.m_CharaParam);
                                   });
    m_GetCharaDataList =
        Summary<Shared<CharaData>>(rewardInfo.get_chara_list, &reward_info_t::get_chara_list_t::chara_param_id,
                                   "<color=yellow>存在しないキャラID:</color>", [&](auto& entry, Shared<CharaData>& got) {
                                       if (!data->GetDBCharaParam(entry.chara_param_id)) return false;
                                       got = Shared<CharaData>::Make(entry.chara_param_id, static_cast<Rarity>(LowInt(entry.rarity)),
                                                                     LowInt(entry.level), 1, nullptr, nullptr);
                                       return true;
                                   });
}

void RewardInfo::IntRewardHatchInfo(const reward_info_t& rewardHatchInfo) {
    m_GetBlankEggList = Summary<GetBlankEgg>(rewardHatchInfo.get_blank_egg_list, &reward_info_t::get_blank_egg_list_t::blank_egg_id,
                                             "<color=yellow>存在しないブランクエッグID:</color>", [](auto& entry, GetBlankEgg& got) {
                                                 got = {GameDataMgr::I()->GetDBBlankEgg(entry.blank_egg_id), entry.blank_egg_num};
                                                 return bool(got.m_BlankEggParam);
                                             });
}

#include "core/RewardInfo.h"

#include "masterdata/GameDataMgr.h"
#include "net/api/shared.h"
#include "units/CharaData.h"

namespace {

// None where the server sent none.
template <class T, class From>
List<T> ListFor(const List<From>& from) {
    return from.IsNone() ? List<T>() : List<T>::Empty();
}
void Unknown(const char* what, u64 id) { Log::Warning("<color=yellow>存在しない", what, "ID:</color>", id); }

}  // namespace

RewardInfo::RewardInfo(const Shared<webif::common::reward_info_t>& rewardInfo,
                       const Shared<webif::common::reward_info_t>& rewardHatchInfo) {
    auto* data = GameDataMgr::I();
    if (rewardInfo) {
        m_GetGold = rewardInfo->get_coin;
        m_GetCurrency = rewardInfo->get_free_currency;
        m_GetPass = rewardInfo->get_market_ticket;

        m_GetItemList = ListFor<GetItem>(rewardInfo->get_item_list);
        for (auto& entry : rewardInfo->get_item_list) {
            if (auto item = data->GetDBItem(entry->item_id)) m_GetItemList.push_back({item, entry->num});
            else Unknown("アイテム", entry->item_id);
        }
        m_GetDnaList = ListFor<GetDna>(rewardInfo->get_dna_list);
        for (auto& entry : rewardInfo->get_dna_list) {
            if (auto kaiju = data->GetDBCharaParam(entry->dna_params)) m_GetDnaList.push_back({kaiju, entry->dna_num});
            else Unknown("キャラ", entry->dna_params);
        }
        m_GetCharaDataList = ListFor<Shared<CharaData>>(rewardInfo->get_chara_list);
        for (auto& entry : rewardInfo->get_chara_list) {
            auto rarity = static_cast<Rarity>(LowInt(entry->rarity));
            if (data->GetDBCharaParam(entry->chara_param_id))
                m_GetCharaDataList.push_back(
                    Shared<CharaData>::Make(entry->chara_param_id, rarity, LowInt(entry->level), 1, nullptr, nullptr));
            else Unknown("キャラ", entry->chara_param_id);
        }
    }
    if (rewardHatchInfo) {
        m_GetBlankEggList = ListFor<GetBlankEgg>(rewardHatchInfo->get_blank_egg_list);
        for (auto& entry : rewardHatchInfo->get_blank_egg_list) {
            if (auto egg = data->GetDBBlankEgg(entry->blank_egg_id)) m_GetBlankEggList.push_back({egg, entry->blank_egg_num});
            else Unknown("ブランクエッグ", entry->blank_egg_id);
        }
    }
}

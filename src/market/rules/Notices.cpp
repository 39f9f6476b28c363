#include "market/rules/Notices.h"

#include <algorithm>

#include "core/ByName.h"
#include "core/Global.h"
#include "engine/TextUtil.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBMarketNoticeData.h"
#include "masterdata/GameDataMgr.h"
#include "net/api/market.h"

using engine::ReplaceAll;

namespace KaijuMarket {
namespace {

using Notice = webif::market::notice_list::result_t::notice_list_t;
using Goods = InfoData::InfoGoods_t;

constexpr ByName<MarketType, const char*> s_MarketNameStr = {{MarketType::None, ""},
                                                             {MarketType::Quick, "即決マーケット"},
                                                             {MarketType::Normal, "一般マーケット"},
                                                             {MarketType::Vip, "VIPマーケット"},
                                                             {MarketType::Limited, "限定マーケット"}};
constexpr MarketType s_MarketTypeSort[] = {MarketType::Limited, MarketType::Normal, MarketType::Quick, MarketType::Vip};

Goods ToGoods(const Notice::goods_list_t& told) {
    Goods goods;
    goods.GoodsId = told.market_goods_id;
    goods.MarketType = static_cast<MarketType>(told.market_type);
    goods.GoodsType = told.type;
    goods.VariableId = told.variable_id;
    goods.Rarity = static_cast<Rarity>(told.rarity);
    goods.PaymentDate = DateTime::FromNumber(told.payment_deadline);
    goods.EndDate = DateTime::FromNumber(told.end_date);
    goods.IsQuickBidBonus = told.is_target_prompt_decision_bonus == 1;
    return goods;
}

// A kaiju that comes with a bonus in one market is marked in all of them.
bool HasBonus(const InfoData& info, u64 kaijuId) {
    return std::any_of(info.InfoGoods.begin(), info.InfoGoods.end(),
                       [&](auto& goods) { return goods.IsQuickBidBonus && goods.VariableId == kaijuId; });
}
std::string Joined(const std::vector<std::string>& words, const char* between = "\n") {
    std::string text;
    for (auto& word : words) text += (text.empty() ? "" : between) + word;
    return text;
}
std::string DateText(const DateTime& date) { return date == DateTime::MinValue() ? "" : date.Format("yyyy/MM/dd HH:mm:ss"); }

std::string MainText(const DB::DBMarketNoticeData& words, const InfoData& info, u32 price) {
    std::vector<std::string> markets, kaijus;
    for (auto market : s_MarketTypeSort) {
        bool isNamed = false;
        for (auto& goods : info.InfoGoods) {
            if (goods.MarketType != market) continue;
            if (!std::exchange(isNamed, true)) markets.push_back(s_MarketNameStr[market]);
            if (auto kaiju = GameDataMgr::I()->GetDBCharaParam(goods.VariableId))
                kaijus.push_back(Str(Global::GetRarityStr(goods.Rarity), " ", kaiju->m_Name,
                                     HasBonus(info, goods.VariableId) ? " (即決ボーナス有)" : ""));
        }
    }
    bool hasGoods = !info.InfoGoods.empty();
    std::string text = ReplaceAll(words.m_MainText, "[MARKET_NAME]", Joined(markets));
    text = ReplaceAll(text, "[CHARA_NAME]", Joined(kaijus));
    text = ReplaceAll(text, "[END_DATE]", hasGoods ? DateText(info.InfoGoods.back().EndDate) : "");
    text = ReplaceAll(text, "[BID_PRICE]", std::to_string(price));
    return ReplaceAll(text, "[PAYMENT_DATE]", hasGoods ? DateText(info.InfoGoods.front().PaymentDate) : "");
}

}  // namespace

std::string KaijusIn(const InfoData& info) {
    std::vector<std::string> names;
    for (auto& goods : info.InfoGoods)
        if (auto kaiju = GameDataMgr::I()->GetDBCharaParam(goods.VariableId); kaiju && std::ranges::count(names, kaiju->m_Name) == 0)
            names.push_back(kaiju->m_Name);
    return Joined(names, "、");
}

List<Shared<InfoData>> CreateInfoData(const webif::market::notice_list::result_t& told) {
    auto list = List<Shared<InfoData>>::Empty();
    int position = 0;
    for (auto& notice : told.notice_list) {
        int id = position++;
        auto words = GameDataMgr::I()->GetDBMarketNoticeData(notice->type);
        if (!words) {
            Log::Error("InfoType-Error:", notice->type);
            continue;
        }
        auto& info = **list.insert(list.begin(), Shared<InfoData>::Make());
        info.InfoId = id;
        info.InfoTime = DateTime::FromNumber(notice->date);
        for (auto& goods : notice->goods_list) info.InfoGoods.push_back(ToGoods(*goods));
        info.TitleText = words->m_Title;
        info.MainText = MainText(*words, info, notice->price);
    }
    return list;
}

}  // namespace KaijuMarket

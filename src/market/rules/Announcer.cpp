#include "market/rules/Announcer.h"

#include "core/ByName.h"
#include "engine/Sort.h"
#include "market/rules/Ranking.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBMarketWords.h"
#include "masterdata/GameDataMgr.h"

using DB::DBMarketWords;

namespace KaijuMarket {
namespace {

// The smallest speaks over the others.
constexpr ByName<LiveTiming, int> m_TimingPrio = {
    {LiveTiming::QuickBid, 1},    {LiveTiming::QuickBidOn, 3},  {LiveTiming::QuickBidOff, 2},   {LiveTiming::Admission, 4},
    {LiveTiming::RemaingTime, 5}, {LiveTiming::Bid, 6},         {LiveTiming::RegistWatch, 7},   {LiveTiming::SpPreviewOut, 8},
    {LiveTiming::DetileOut, 9},   {LiveTiming::AutoUpdate, 10}, {LiveTiming::SuccessfulBid, 0}, {LiveTiming::CharaGet, 0}};

bool IsFirst(const DBMarketWords& w, const Live& live) {
    return std::none_of(live.m_ActivatedWords.begin(), live.m_ActivatedWords.end(),
                        [&](auto& spoken) { return spoken.second == w.m_LiveTiming; });
}

}  // namespace

bool CalcLiveCondition(const DBMarketWords& w, const Live& live) {
    if (w.m_LiveLimit == LiveLimit::Limit && live.m_ActivatedWords.contains(w.m_Id)) return false;
    auto& now = live.m_Now;
    auto& prev = live.m_Prev;
    int value = w.m_ConditionValue_01, up = now.MyRank >= 1 && prev.MyRank >= 1 ? prev.MyRank - now.MyRank : 0;
    bool isInSide = now.BidRange == BidRange::InSide, wasInSide = prev.BidRange == BidRange::InSide;
    auto isWithin = [&](int high, int low) { return value <= high * 100 + low && high * 100 + low <= w.m_ConditionValue_02; };
    auto isKaiju = [&](auto member) { return now.CharaParam && Idx((*now.CharaParam).*member) == value; };
    switch (w.m_LiveCondition) {
        case LiveCondition::None: return true;
        case LiveCondition::Market: return Idx(now.m_MarketType) == value;
        case LiveCondition::ManySlide: return live.m_IsManySlide;
        case LiveCondition::MarketFirst: return Idx(now.m_MarketType) == value && !live.m_AdmissionGoodsIds.contains(now.GoodsId);
        case LiveCondition::SpecificPeriod: return isWithin(live.m_Time.Month(), live.m_Time.Day());
        case LiveCondition::RemainingNum: return false;
        case LiveCondition::RemainingHour: return (now.EndTime - live.m_Time).TotalHours() <= value;
        case LiveCondition::RamainingMinute: return (now.EndTime - live.m_Time).TotalMinutes() <= value;
        case LiveCondition::First: return IsFirst(w, live);
        case LiveCondition::Rank: return isInSide && now.MyRank == value;
        case LiveCondition::RankIn: return isInSide && !wasInSide;
        case LiveCondition::RankUp: return up > 0;
        case LiveCondition::RankUpNum: return isInSide && up != 0 && up >= value;
        case LiveCondition::RankDown: return up < 0;
        case LiveCondition::RankDownNum: return isInSide && up != 0 && -up >= value;
        case LiveCondition::RankOut: return !isInSide && wasInSide;
        case LiveCondition::OtherQuickBid: return IsOtherQuickBid(prev, now);
        case LiveCondition::JoinNumOver: return now.JoinNum >= value;
        case LiveCondition::Inside: return isInSide;
        case LiveCondition::Outide: return !isInSide;
        case LiveCondition::LowestPriceOver: return now.LowestPrice >= value;
        case LiveCondition::SpecificTime: return isWithin(live.m_Time.Hour(), live.m_Time.Minute());
        case LiveCondition::Watch: return now.IsFavorite;
        case LiveCondition::Race: return isKaiju(&DB::DBCharaParam::m_Race);
        case LiveCondition::CompatibilityType: return isKaiju(&DB::DBCharaParam::m_CompatibilityType);
        case LiveCondition::Rarity: return isKaiju(&DB::DBCharaParam::m_Rarity);
        case LiveCondition::NotBid: return now.BidStatus == BidStatus::None;
        default: Log::Error("未実装な実況条件です。"); return false;
    }
}

std::vector<Words> LiveCandidates(LiveTiming timing, const Live& live, int prevWordsId) {
    std::vector<Words> fitting, best;
    for (auto words : GameDataMgr::I()->GetDBMarketWordsList())
        if (words->m_LiveTiming == timing && CalcLiveCondition(*words, live)) fitting.push_back(words);
    engine::StableSort(fitting, DB::DBMarketWordsComparer::Compare);
    for (auto words : fitting) {
        if (!best.empty() && best[0]->m_Prio != words->m_Prio) break;
        if (words->m_LiveLimit != LiveLimit::NotContinue || words->m_Id != prevWordsId) best.push_back(words);
    }
    return best.empty() ? fitting : best;
}

bool IsInterrupting(LiveTiming timing, LiveTiming speaking) { return m_TimingPrio[timing] <= m_TimingPrio[speaking]; }

bool Hesitation::Turn(const DateTime& now) {
    constexpr int Many = 3;
    if (m_Turns == Many || now - m_Since > TimeSpan::FromMinutes(1)) m_Turns = 0;
    if (m_Turns == 0) m_Since = now;
    return ++m_Turns == Many;
}

}  // namespace KaijuMarket

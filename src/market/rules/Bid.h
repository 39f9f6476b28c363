// A lot as its bid screen shows it, what the player may bid for it, and what he is asked first.
#pragma once
#include <optional>

#include "market/MarketTypes.h"

namespace User {
struct UserData;
}
namespace webif::market {
struct goods_t;
namespace ranking_list {
struct result_t;
}
}  // namespace webif::market

namespace KaijuMarket {

// None, and logged: it is no kaiju, or one that this client doesn't know.
std::optional<BidScreenData> MakeBidScreen(const webif::market::goods_t& g, const webif::market::ranking_list::result_t& ranking,
                                           const User::UserData& me);

struct Bounds {
    int m_Bottom = 0, m_Top = 0;
};
Bounds BidBounds(const BidScreenData& d);
int BidStep(TimeSpan held);  // of the plus and minus buttons

// What the player is about to bid. At its top it is a quick bid.
class BidNumber {
public:
    void Follow(const BidScreenData& d);    // the least that makes sense, until he has chosen a number himself
    void Restart() { m_IsChosen = false; }  // he has bid it
    void Add(int step);
    void Quick(bool isOn);  // off: back to what he had chosen before
    bool IsQuick() const { return m_Num >= m_Bounds.m_Top; }
    bool IsLowest() const { return m_Num <= m_Bounds.m_Bottom; }
    bool IsFixed() const { return m_Bounds.m_Bottom >= m_Bounds.m_Top; }  // only a quick bid makes sense
    int Num() const { return m_Num; }

private:
    Bounds m_Bounds;
    int m_Num = 0, m_Before = 0;
    bool m_IsChosen = false;
};

// The bid screen while he bids, once he has bid the limit price, and for a lot that he has won.
ENUM(BidStage, Bid, QuickBid, Won)

// What it says of the lot.
struct BidView {
    std::string m_Units;         // on sale
    const char* m_StandingAnim;  // whether his bid wins as things stand
    const char* m_Standing;      // ... in words, once he has bid
    bool m_HasBonus;             // that he can get, or has earned
};
BidView ViewOf(const BidScreenData& d, BidStage stage);

// What the market knows of the player, and to what he has said yes.
struct Visit {
    int m_Age = 0;
    u64 m_MonthUseMoney = 0;
    int m_InSideGoodsNum = 0;        // lots of which he wins a copy as things stand
    bool m_IsBidPriceLimit = false;  // he is a beginner
    bool m_IsQuickBidCheck = false;  // for this bid
    bool m_IsLimitCheck = false;     // on this bid screen
    bool m_IsInSideGoods = false;    // since he came
    void Agree(WindowType question);
};
WindowType NextQuestion(const BidScreenData& d, int price, const Visit& v);  // Num: the bid can be placed
bool CheckLimitWindow(int price, const Visit& v);  // it would take him past what he may spend in a month at his age

}  // namespace KaijuMarket

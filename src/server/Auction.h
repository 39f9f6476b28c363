// One lot of the offline market. Others bid for it while time passes, and when its time is over the highest bids have won.
#pragma once
#include <vector>

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/Values.h"

namespace webif::market {
struct goods_t;
}

// What the player is told of a lot: the types of the notices that the master data has texts for.
enum class MarketNotice : u32 { Won = 1, Missed, PaymentDue, Forfeited, EndsSoon, Outbid, Listed };

class Auction {
public:
    enum Status { Bidden = 1, Won, Paid };  // of the player on the lot
    struct News {
        MarketNotice notice;
        DateTime date;  // when it happened
    };
    struct Bid {
        u64 m_UserId = 0;
        std::string m_Name;
        s32 m_Price = 0;
        u64 m_Date = 0;
        FIELDS(m_UserId, m_Name, m_Price, m_Date)
    };
    static constexpr int CancelWaitMinutes = 5, PaymentDays = 3, HistoryDays = 30;
    static constexpr int EndsSoonMinutes = 10, PaymentDueDays = 1;  // before it is too late

    Auction() = default;
    // The lot needs its prices, its number and its dates.
    Auction(const Shared<webif::market::goods_t>& lot, u64 playerId) : m_Lot(lot), m_PlayerId(playerId) {}
    std::vector<News> Advance(DateTime now);
    void Place(const Bid& bid);       // in place of the bidder's last one
    void Win(DateTime now);           // the player has
    bool IsOpen() const;              // for bids
    bool IsSettled() const;           // paid or cancelled; the player still sees it for a time
    bool IsOver(DateTime now) const;  // and the player has nothing more to do with it
    int PlayerRank() const;           // 0: none

    Shared<webif::market::goods_t> m_Lot;
    std::vector<Bid> m_Bids;  // the best first; of equal ones the earlier
    FIELDS(m_Lot, m_Bids, m_PlayerId, m_NextRival, m_Advanced)

private:
    void Rank();  // what the lot tells of its bids
    void RivalBids(DateTime now);
    void Settle(DateTime now);
    bool IsAhead(DateTime now) const;
    void SetBack(TimeSpan time);  // whoever has bid goes on where he was
    u64 m_PlayerId = 0;
    s64 m_NextRival = 0, m_Advanced = 0;  // when the next rival bids, and until when all has happened; in ticks
};

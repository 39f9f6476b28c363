// Which of the announcer's lines fits the moment.
#pragma once
#include <map>
#include <set>

#include "market/MarketTypes.h"
#include "masterdata/enums/MarketLive.h"

namespace DB {
struct DBMarketWords;
}

namespace KaijuMarket {

using Words = Row<DB::DBMarketWords>;

// What he sees, and what he has said.
struct Live {
    BidScreenData m_Now, m_Prev;  // the lot on screen, and the same before its last refresh
    DateTime m_Time;
    bool m_IsManySlide = false;                  // the player can't decide on a quick bid
    std::map<int, LiveTiming> m_ActivatedWords;  // the lines since the lot was opened, by id
    std::set<u64> m_AdmissionGoodsIds;           // lots that he has greeted since the player came
};
bool CalcLiveCondition(const DB::DBMarketWords& words, const Live& live);

// The player's turns to a quick bid. Three within a minute: he can't decide. Then it counts anew.
class Hesitation {
public:
    bool Turn(const DateTime& now);

private:
    DateTime m_Since;
    int m_Turns = 0;
};

// All lines that are as good as each other; none: he has nothing to say.
std::vector<Words> LiveCandidates(LiveTiming timing, const Live& live, int prevWordsId);
bool IsInterrupting(LiveTiming timing, LiveTiming speaking);

}  // namespace KaijuMarket

// What outlives a bid screen: the lot that it shows, the same before its last refresh, and what the announcer has said.
#pragma once
#include "core/Singleton.h"
#include "market/rules/Announcer.h"

namespace KaijuMarket {

class KaijuMarketMgr : public Singleton<KaijuMarketMgr> {
public:
    void Init();           // the player enters the market
    void InitAdmission();  // ... or goes to a lot, whose record is here already

    const KaijuMarket::BidScreenData& BidScreenData() const { return m_Live.m_Now; }
    void BidScreenData(KaijuMarket::BidScreenData data);
    const KaijuMarket::BidScreenData& PrevBidScreenData() const { return m_Live.m_Prev; }

    // What the announcer says now. None: nothing, or he is in the middle of something more important.
    Words CalcLiveWords(LiveTiming timing);
    bool IsWordsEnd = true;  // told by the bid screen
    void IsManySlide(bool v) { m_Live.m_IsManySlide = v; }

private:
    Live m_Live;
    Words m_CrntLiveWords;
};

}  // namespace KaijuMarket

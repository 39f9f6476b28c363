#include "market/KaijuMarketMgr.h"

#include "engine/Random.h"
#include "masterdata/DBMarketWords.h"
#include "net/Server.h"

namespace KaijuMarket {

void KaijuMarketMgr::Init() {
    m_Live = {};
    InitAdmission();
}
void KaijuMarketMgr::InitAdmission() {
    m_Live.m_ActivatedWords.clear();
    m_Live.m_IsManySlide = false;
    m_CrntLiveWords = nullptr;
    IsWordsEnd = true;
}

// Two lots have no ranks to compare.
void KaijuMarketMgr::BidScreenData(KaijuMarket::BidScreenData data) {
    m_Live.m_Prev = m_Live.m_Now.GoodsId == data.GoodsId ? std::move(m_Live.m_Now) : data;
    m_Live.m_Now = std::move(data);
}

Words KaijuMarketMgr::CalcLiveWords(LiveTiming timing) {
    if (!IsWordsEnd && m_CrntLiveWords && !IsInterrupting(timing, m_CrntLiveWords->m_LiveTiming)) return {};
    m_Live.m_Time = Server::Now();
    auto candidates = LiveCandidates(timing, m_Live, m_CrntLiveWords ? m_CrntLiveWords->m_Id : -1);
    if (candidates.empty()) return {};
    m_CrntLiveWords = candidates[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(candidates.size())))];
    m_Live.m_ActivatedWords.emplace(m_CrntLiveWords->m_Id, timing);
    if (m_CrntLiveWords->m_LiveCondition == LiveCondition::MarketFirst) m_Live.m_AdmissionGoodsIds.insert(m_Live.m_Now.GoodsId);
    return m_CrntLiveWords;
}

}  // namespace KaijuMarket

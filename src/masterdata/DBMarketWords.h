// A line of the market's live commentary.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/MarketLive.h"

namespace DB {

struct DBMarketWords {
    s32 m_Id = 0;
    KaijuMarket::LiveTiming m_LiveTiming = KaijuMarket::LiveTiming::QuickBid;
    KaijuMarket::LiveCondition m_LiveCondition = KaijuMarket::LiveCondition::None;
    s32 m_ConditionValue_01 = 0, m_ConditionValue_02 = 0;
    std::string m_Words;  // "[LF]" breaks the line
    s32 m_Prio = 0;       // the smallest is spoken
    KaijuMarket::LiveLimit m_LiveLimit = KaijuMarket::LiveLimit::None;
    std::string m_Voice;  // tone name
    FIELDS(m_Id, m_LiveTiming, m_LiveCondition, m_ConditionValue_01, m_ConditionValue_02, m_Words, m_Prio, m_LiveLimit, m_Voice)
};

// Orders lines by priority, none first.
struct DBMarketWordsComparer {
    static int Compare(Row<DBMarketWords> x, Row<DBMarketWords> y) {
        if (!x || !y) return int(bool(x)) - int(bool(y));
        return int(x->m_Prio > y->m_Prio) - int(x->m_Prio < y->m_Prio);
    }
};

}  // namespace DB

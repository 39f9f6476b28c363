// Title and text of one kind of market notice that the server sends.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"

namespace DB {

struct DBMarketNoticeData {
    u32 m_Type = 0;
    std::string m_Title;
    std::string m_MainText;  // with "[MARKET_NAME]", "[CHARA_NAME]", "[END_DATE]", "[BID_PRICE]", "[PAYMENT_DATE]"
    FIELDS(m_Type, m_Title, m_MainText)
};

}  // namespace DB

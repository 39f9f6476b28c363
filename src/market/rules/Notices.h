// The market's notices to the player: what he has won, what is to be paid, what comes on sale.
#pragma once
#include "market/MarketTypes.h"

namespace webif::market::notice_list {
struct result_t;
}

namespace KaijuMarket {

List<Shared<InfoData>> CreateInfoData(const webif::market::notice_list::result_t& told);  // the server's last one first
std::string KaijusIn(const InfoData& info);                                               // "ヴォルガ、アビロス"

}  // namespace KaijuMarket

// When, on what condition and how often a line of the market's live commentary is spoken.
#pragma once
#include "engine/Enum.h"

namespace KaijuMarket {

ENUM(LiveTiming, QuickBid = 0, QuickBidOn, QuickBidOff, Admission, RemaingTime, Bid, RegistWatch, SpPreviewOut, DetileOut, AutoUpdate,
     SuccessfulBid, CharaGet, Num);

ENUM(LiveCondition, None = 0, Market, ManySlide, MarketFirst, SpecificPeriod, RemainingNum, RemainingHour, RamainingMinute, First, Rank,
     RankIn, RankUp, RankUpNum, RankDown, RankDownNum, RankOut, OtherQuickBid, JoinNumOver, Inside, Outide, LowestPriceOver, SpecificTime,
     Watch, Race, CompatibilityType, Rarity, NotBid, Num);

ENUM(LiveLimit, None = 0, NotContinue, Limit);

}  // namespace KaijuMarket

// Numbers in server records that other areas know by name.
#pragma once
#include "engine/Enum.h"

// Where a tap on a banner leads.
ENUM(TransitionKind, None = 0, Avoid, Quest, Labo, Market, Information, Arena, Browser, Tower, Num);

// What the server may send push notices about.
ENUM(PushSettingNo, None = 0, Reserve, WatchEnd, BidOutside, BidWin, BidAdvance, DueDate, Num);

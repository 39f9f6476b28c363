// Which game server the client talks to, and what is remembered on the device for one game day.
#pragma once
#include "engine/Enum.h"

// Offline: the client answers itself.
ENUM(AccessPoint, Offline = 0, Test, Dev, Stg, AppleTest, Production, Dev2, Dev3, Dev4, Num);

// What has already been shown today.
ENUM(OneDayFlagKind, Information = 0, LoginBonus, MarketNews, NaviWelcomVoice, Num);

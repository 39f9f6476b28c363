// For whoever asks the server's client no more than this.
#pragma once
#include "engine/DateTime.h"

namespace Server {

DateTime Now();    // GameNetworkMgr::GetDateTimeNow
bool IsOffline();  // GameNetworkMgr::IsOfflineMode

}  // namespace Server

// For whoever asks the server client no more than this. Its own header, with all operations, would be read again for each new one.
#pragma once
#include "engine/DateTime.h"

namespace Server {

DateTime Now();    // GameNetworkMgr::GetDateTimeNow
bool IsOffline();  // GameNetworkMgr::IsOfflineMode

}  // namespace Server

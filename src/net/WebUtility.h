// Whether the device has a connection, and of which kind. It only tells of a road, not that anything travels on it.
#pragma once
#include "core/Settings.h"
#include "engine/Device.h"

namespace Network::WebUtility {
inline bool isCarrierNetworking() { return engine::Device::Reachability() == 1; }
inline bool isLocalAreaNetworking() { return engine::Device::Reachability() == 2; }
inline bool isNetworking() { return isCarrierNetworking() || isLocalAreaNetworking(); }
inline bool Ping() { return true; }  // nothing is tried

// Pages for the browser, none before InitWebPageURL.
inline Text urlAppStore, urlMentainance, urlAccountFaq;
inline void InitWebPageURL() { urlAppStore = urlMentainance = urlAccountFaq = Settings::Get("information_site", "https://game.invalid/"); }
}  // namespace Network::WebUtility

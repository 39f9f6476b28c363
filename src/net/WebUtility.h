// Whether the device has a connection, and of which kind. It only tells of a road, not that anything travels on it.
#pragma once
#include "engine/Device.h"

namespace Network::WebUtility {
inline bool isCarrierNetworking() { return engine::Device::Reachability() == 1; }
inline bool isLocalAreaNetworking() { return engine::Device::Reachability() == 2; }
inline bool isNetworking() { return isCarrierNetworking() || isLocalAreaNetworking(); }
}  // namespace Network::WebUtility

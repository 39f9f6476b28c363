#include "system/LegalConnection.h"

#include "core/Settings.h"
#include "engine/Device.h"

namespace OutGame {

void LegalConnection::Connection(LEGAL_URL legal) const {
    static constexpr const char* Pages[] = {"legal_terms", "legal_privacy", "legal_support", "legal_support"};
    if (legal <= LEGAL_URL::NONE || legal >= LEGAL_URL::NUM) return;
    std::string url = Settings::Get(Pages[Idx(legal)]);
    if (!url.empty()) engine::Device::OpenUrl(url);
}

}  // namespace OutGame

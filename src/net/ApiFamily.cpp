#include "net/ApiFamily_Send.h"

void ApiFamily::FillCommon(webif::common::Request& request) const {
    request.app_version = engine::Device::AppVersion();
    request.session_id = m_Parts->session.m_SessionId;
    request.device_type = engine::Device::Platform() == engine::PlatformKind::IPhone ? 1 : 2;
}

void ApiFamily::SendNothing(const std::string& why, bool goesOn) {
    Log::Error(why);
    m_Parts->line.StartNothing(goesOn);
}

// What the attribution service answers at once, else none: a request does not wait for it.
Text ApiFamily::AdvertisingId() {
    auto answer = std::make_shared<Text>();
    engine::Device::RequestAdvertisingId([answer](const std::string& id) {
        Log::Info("googleAdId: ", id.size(), " characters");
        *answer = id;
    });
    return *answer;
}

#include "engine/Clock.h"
#include "engine/Device.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/local/LocalServer.h"
#include "system/Scenes.h"
#include "system/SoundMgr.h"

using State = RequestLine::State;

DESCRIBE(GameNetworkMgr) {}

GameNetworkMgr::GameNetworkMgr() : m_Parts(std::make_shared<Parts>()) {
    m_Parts->session.m_ServerDateTime = engine::Time::DeviceNow();
    LocalServer::Open();
}

// A person waits in real time, whatever speed the game runs at.
void GameNetworkMgr::OnFrame() {
    float seconds = engine::Time::UnscaledDeltaTime();
    m_Parts->line.Update(seconds);
    m_ClockRest += static_cast<double>(seconds) * static_cast<double>(TimeSpan::PerSecond);
    s64 ticks = static_cast<s64>(m_ClockRest);
    m_ClockRest -= static_cast<double>(ticks);
    auto& clock = m_Parts->session.m_ServerDateTime;
    clock = clock + TimeSpan(ticks);
}

void GameNetworkMgr::FillCommon(webif::common::Request& request) const {
    request.app_version = engine::Device::AppVersion();
    request.session_id = m_Parts->session.m_SessionId;
    request.device_type = engine::Device::Platform() == engine::PlatformKind::IPhone ? 1 : 2;
}

void GameNetworkMgr::SendNothing(const std::string& why, bool goesOn) {
    Log::Error(why);
    m_Parts->line.StartNothing(goesOn);
}

// ---- How the current request stands ----------------------------------------------------------------

bool GameNetworkMgr::IsConnected() const { return IsOfflineMode() || m_Parts->line.Is(State::End); }
bool GameNetworkMgr::IsError() const { return m_Parts->line.Is(State::Error); }
bool GameNetworkMgr::IsApiError() const { return m_Parts->line.IsApiError; }
bool GameNetworkMgr::ApiErrorProcessed() const { return m_Parts->line.ApiErrorProcessed; }
void GameNetworkMgr::ApiErrorProcessed(bool v) { m_Parts->line.ApiErrorProcessed = v; }
ResultCode GameNetworkMgr::ResultCode() const { return m_Parts->line.ResultCode(); }
bool GameNetworkMgr::IsDispConnecting() const { return m_Parts->line.IsDispConnecting(); }

engine::Wait<bool> GameNetworkMgr::WaitReply() const {
    if (IsOfflineMode()) co_return !IsError() && !IsApiError();
    auto& line = m_Parts->line;
    u64 asked = line.LastAsked();
    while (line.IsOnItsWay(asked)) co_await engine::NextFrame();
    co_return line.IsAnswered(asked);
}

bool GameNetworkMgr::LeadsToTitle() const { return m_Parts->line.LeadsToTitle(); }

engine::Wait<std::shared_ptr<void>> GameNetworkMgr::HoldLine() {
    while (!IsLineFree()) co_await engine::NextFrame();
    std::shared_ptr<void> hold = std::make_shared<char>();
    m_Parts->lineHolder = hold;
    co_return hold;
}
bool GameNetworkMgr::IsLineFree() const {
    auto& [session, line, answers, offline, holder] = *m_Parts;
    return holder.expired() && !line.IsOnItsWay(line.LastAsked());
}

void GameNetworkMgr::ResetState() { m_Parts->line.ResetState(); }
void GameNetworkMgr::ToTitle() {
    engine::Time::TimeScale(1);
    Sound::SoundMgr::I()->StopBGM(1);
    Scenes::Load("Title");
}

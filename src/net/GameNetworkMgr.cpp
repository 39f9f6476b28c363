#include "net/GameNetworkMgr.h"

#include "core/Global.h"
#include "core/ServiceEndStatus.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "net/WebRequest.h"
#include "net/WebUtility.h"
#include "net/api/common.h"
#include "player/UserParam.h"
#include "system/Scenes.h"
#include "system/SoundMgr.h"
#include "system/SystemScreen.h"

DESCRIBE(GameNetworkMgr) {}

// ---- Starting --------------------------------------------------------------------------------

void GameNetworkMgr::OnCreate() {
    using S = State;
    m_State.Add(S::CheckDateChange, [this] { StateCheckDateChange(); });
    m_State.Add(S::DateChangePopup, [this] { StateDateChangePopup(); });
    m_State.Add(S::CheckSignal, [this] { StateCheckSignal(); });
    m_State.Add(S::BadSignalPopup, [this] { StateBadSignalPopup(); });
    m_State.Add(S::StartConnect, [this] { StateStartConnect(); });
    m_State.Add(S::WaitResponse, [this] { StateWaitResponse(); });
    m_State.Add(S::TimeOutPopup, [this] { StateTimeOutPopup(); });
    m_State.Add(S::LoginErrorPopup, [this] { StateLoginErrorPopup(); });
    m_State.Add(S::Maintenance, [this] { StateMaintenance(); });
    m_State.Add(S::VersionError, [this] { StateVersionError(); });
    m_State.Add(S::ServiceEnd, [this] { StateServiceEnd(); });
    m_State.Add(S::Error, [this] { StateError(); });
    m_State.Add(S::ApiError, [this] { StateApiError(); });
    m_State.Add(S::End, [this] { StateEnd(); });
    m_ServerDateTime = engine::Time::DeviceNow();
}

void GameNetworkMgr::FillCommon(webif::common::Request& request) const {
    request.app_version = engine::Device::AppVersion();
    request.session_id = m_SessionId;
    request.device_type = engine::Device::Platform() == engine::PlatformKind::IPhone ? 1 : 2;
}

void GameNetworkMgr::Start(std::shared_ptr<Network::WebRequest::Post> request, bool isConnectView, bool isCheckDateChange) {
    ++m_RequestNo;
    m_ApiErrorCodeList.clear();
    m_IsAnswered = m_IsApiError = m_IsRequestetResourceUrlAPI = false;
    m_ResultCodeStr.clear();
    m_OnRefundEnd = nullptr;
    m_GetFunc = nullptr;
    m_IsConnectView = isConnectView;
    ResetState();
    std::erase_if(m_Replaced, [](auto& r) { return !r->IsSending(); });
    if (m_Request && m_Request->IsSending()) m_Replaced.push_back(m_Request);
    m_Request = std::move(request);
    m_IsCheckDateChange = isCheckDateChange;
    m_State.Set(State::CheckDateChange);
}

void GameNetworkMgr::ResetState() {
    m_IsDispConnecting = m_IsDateLineRequest = false;
    m_IsCheckDateChange = true;
    m_TimeoutCount = 0;
    m_State.Set(State::None);
}

void GameNetworkMgr::ToTitle() {
    engine::Time::TimeScale(1);
    Sound::SoundMgr::I()->StopBGM(1);
    Scenes::Load("Title");
}
void GameNetworkMgr::BackToTitle() {
    ResetState();
    ToTitle();
}

engine::Wait<bool> GameNetworkMgr::WaitReply() const {
    u64 request = m_RequestNo;
    while (!IsOfflineMode() && request == m_RequestNo && IsOnItsWay()) co_await engine::NextFrame();
    co_return IsOfflineMode() || (request == m_RequestNo && m_IsAnswered);
}
bool GameNetworkMgr::IsOnItsWay() const {
    using enum State;
    State state = m_State.GetState();
    return state == CheckDateChange || state == CheckSignal || state == StartConnect || state == WaitResponse || state == BadSignalPopup ||
           state == TimeOutPopup;
}
bool GameNetworkMgr::LeadsToTitle() const {
    return !m_State.Is(State::None) && !m_State.Is(State::End) && !m_State.Is(State::ApiError) && !IsOnItsWay();
}
bool GameNetworkMgr::IsConnected() const { return IsOfflineMode() || m_State.Is(State::End); }
bool GameNetworkMgr::CheckApiError() const {
    return std::find(m_ApiErrorCodeList.begin(), m_ApiErrorCodeList.end(), m_ResultCode) != m_ApiErrorCodeList.end();
}

// A person waits in real time, whatever speed the game runs at.
void GameNetworkMgr::OnFrame() {
    float seconds = engine::Time::UnscaledDeltaTime();
    m_State.Update(seconds);
    m_ClockRest += static_cast<double>(seconds) * static_cast<double>(TimeSpan::PerSecond);
    s64 ticks = static_cast<s64>(m_ClockRest);
    m_ClockRest -= static_cast<double>(ticks);
    m_ServerDateTime = m_ServerDateTime + TimeSpan(ticks);
}

// ---- The road of one request -----------------------------------------------------------------

void GameNetworkMgr::StateCheckDateChange() {
    if (m_IsConnectView) m_IsDispConnecting = true;
    bool isOver = m_IsCheckDateChange && GetDateTimeNow() >= GetNextLoginDate(User::UserParam::I()->UserData()->m_LastLoginDate);
    m_State.Set(isOver ? State::DateChangePopup : State::CheckSignal);
}
void GameNetworkMgr::StateCheckSignal() { m_State.Set(Network::WebUtility::isNetworking() ? State::StartConnect : State::BadSignalPopup); }
void GameNetworkMgr::StateStartConnect() {
    if (!m_Request->HasBody()) return m_State.Set(State::Error);
    m_Request->Send();
    m_State.Set(State::WaitResponse);
}

void GameNetworkMgr::StateWaitResponse() {
    if (m_State.StepTime() >= TimeoutLimitationTime) {
        m_Request->StopRequest();
        if (++m_TimeoutCount >= TimeoutLimitationCount) return m_State.Set(State::TimeOutPopup);
        m_Request->Send();
        return m_State.Set(State::WaitResponse);
    }
    if (!m_Request->isDone()) return;
    Log::Info("WebRequest.isDone");
    if (m_Request->isHttpError()) return ReadHttpError();
    if (m_Request->isNetworkError()) {
        m_Request->StopRequest();
        return Fail(State::BadSignalPopup);
    }
    ReadReply();
}

void GameNetworkMgr::ReadHttpError() {
    s64 status = m_Request->responseCode();
    if (status == 401) {
        Log::Info("認証エラー");
        if (m_GetFunc) m_GetFunc();
        return Fail(State::LoginErrorPopup);
    }
    if (status >= 500 && status <= 599) {
        if (m_GetFunc) m_GetFunc();
        else Log::Error("Get関数設定エラー");
        if (!CheckApiError()) return Fail(State::Error);
        m_IsApiError = true;
        m_ApiErrorProcessed = false;
        return m_State.Set(State::ApiError);
    }
    if (status == 404) Log::Error("URLエラー:", status, "\nURL:", m_Request->Url());
    else Log::Error("未実装HTTPエラー:", status);
    Fail(State::Error);
}

void GameNetworkMgr::ReadReply() {
    if (!m_GetFunc) {
        Log::Error("Get関数設定エラー");
        return m_State.Set(State::Error);
    }
    switch (m_GetFunc()) {
        case ResultCodeType::Success:
            m_IsAnswered = true;
            if (m_IsDateLineRequest) m_LastDateLineRequestTime = GetDateTimeNow();
            return m_State.Set(State::End);
        case ResultCodeType::Error: return Fail(State::Error);
        case ResultCodeType::Unexpected:
            m_ResultCodeStr = "NULL";
            Log::Error("レスポンスオブジェクトがエラー(Null)");
            return Fail(State::Error);
        case ResultCodeType::Notice: break;
    }
    switch (m_ResultCode) {
        case ::ResultCode::N9999:
            ServiceEndStatus::SetStatus(engine::Time::DeviceNow() >= ServiceEndStatus::RefundDate()
                                            ? ServiceEndStatus::StausIndex::RefundEnded
                                            : ServiceEndStatus::StausIndex::ServiceEnded);
            return m_State.Set(m_IsRequestetResourceUrlAPI ? State::End : State::ServiceEnd);
        case ::ResultCode::N0008: return m_State.Set(State::VersionError);
        case ::ResultCode::N0000: return m_State.Set(State::Maintenance);
        default: Fail(State::Error);
    }
}

// Once the refund period is over nobody answers any more: the client goes on by itself.
void GameNetworkMgr::Fail(State state) {
    if (engine::Time::DeviceNow() < ServiceEndStatus::RefundDate()) return m_State.Set(state);
    ServiceEndStatus::SetStatus(ServiceEndStatus::StausIndex::RefundEnded);
    if (auto save = std::exchange(m_OnRefundEnd, nullptr)) save();
    m_State.Set(State::End);
}

ResultCodeType GameNetworkMgr::Classify(const webif::common::Response* response) {
    m_ResultCodeStr.clear();
    m_ResultCode = ::ResultCode::None;
    if (!response || response->result_code.IsNone()) return ResultCodeType::Unexpected;
    m_ResultCodeStr = response->result_code;
    m_ResultCode = ToResultCode(response->result_code);
    m_ResourceUpdateDate = response->resource_update_date;
    auto type = TypeOf(response->result_code);
    if (type != ResultCodeType::Success) return type;
    DateTime now;
    if (!TryParseDateTime(response->server_date_time, now)) return ResultCodeType::Unexpected;
    m_ServerDateTime = now;
    return type;
}

void GameNetworkMgr::StateApiError() {
    if (m_State.Time() >= ApiErrorTimeOutTime) m_State.Set(State::Error);
    else if (m_ApiErrorProcessed) m_State.Set(State::End);
}
void GameNetworkMgr::StateEnd() {
    if (m_State.Is1stUpdate()) m_IsDispConnecting = false;
}

// ---- What the player is told -------------------------------------------------------------------

// The overlay shows one popup at a time: another's answer must not count as this one's.
bool GameNetworkMgr::IsPopupOpen(const std::function<bool()>& open) {
    if (m_State.Is1stUpdate()) m_IsPopupOpen = false;
    if (m_IsPopupOpen) return true;
    m_IsPopupOpen = open();
    return false;
}

void GameNetworkMgr::StateDateChangePopup() {
    auto* s = SystemScreen::I();
    if (IsPopupOpen([s] { return s->PopupNetworkRelogin(); }) && s->IsEndPopup()) BackToTitle();
}
void GameNetworkMgr::StateBadSignalPopup() {
    auto* s = SystemScreen::I();
    if (!IsPopupOpen([s] { return s->PopupNetworkBadSignal(); })) return;
    if (s->IsEndPopupLeft()) BackToTitle();
    else if (s->IsEndPopupRight()) m_State.Set(State::CheckDateChange);
}
void GameNetworkMgr::StateTimeOutPopup() {
    auto* s = SystemScreen::I();
    if (!IsPopupOpen([s] { return s->PopupNetworkTimeOutError(); })) return;
    if (s->IsEndPopupLeft()) BackToTitle();
    else if (s->IsEndPopupRight()) m_State.Set(State::CheckDateChange);
}
void GameNetworkMgr::StateLoginErrorPopup() {
    auto* s = SystemScreen::I();
    if (IsPopupOpen([s] { return s->PopupNetworkLoginError(); }) && s->IsEndPopup()) BackToTitle();
}
void GameNetworkMgr::StateMaintenance() {
    auto* s = SystemScreen::I();
    if (!IsPopupOpen([s] { return s->PopupNetworkMaintenance(); })) return;
    if (s->IsEndPopupLeft()) {
        m_SessionId.clear();
        BackToTitle();
    } else if (s->IsEndPopupRight()) {
        engine::Device::OpenUrl(Global::InformationUrl());
        m_State.Set(State::Maintenance, 0, true);
    }
}
void GameNetworkMgr::StateVersionError() {  // there is no way out but the update
    auto* s = SystemScreen::I();
    if (!IsPopupOpen([s] { return s->PopupVersionError(); }) || !s->IsEndPopup()) return;
    engine::Device::OpenUrl("market://details?id=" + engine::Device::PackageId());
    m_State.Set(State::VersionError, 0, true);
}
void GameNetworkMgr::StateServiceEnd() {
    auto* s = SystemScreen::I();
    if (m_State.Is1stUpdate()) m_SessionId.clear();
    if (IsPopupOpen([s] { return s->PopupServiceEnd(); }) && s->IsEndPopup()) BackToTitle();
}
void GameNetworkMgr::StateError() {
    auto* s = SystemScreen::I();
    if (m_State.Is1stUpdate()) m_SessionId.clear();
    if (IsPopupOpen([&] { return s->PopupNetworkCommonError(m_ResultCodeStr); }) && s->IsEndPopup()) BackToTitle();
}

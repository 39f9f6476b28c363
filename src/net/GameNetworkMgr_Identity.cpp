// Who the player is on this device, which server answers, and what time it is there.
#include "core/ByName.h"
#include "core/Scenes.h"
#include "core/Settings.h"
#include "core/SoundMgr.h"
#include "engine/Clock.h"
#include "engine/Convert.h"
#include "engine/TextUtil.h"
#include "net/GameNetworkMgr.h"
#include "net/NetworkParts.h"
#include "net/Server.h"
#include "player/localsave/LocalSave.h"
#include "system/SystemScreen.h"

using engine::NextFrame;
using engine::Routine;

// ---- Access points -----------------------------------------------------------------------------

const char* GameNetworkMgr::AccessPointName(AccessPoint ap) {
    static constexpr ByName<AccessPoint, const char*> Names = {
        {AccessPoint::Offline, "オフライン"},           {AccessPoint::Test, "テスト環境"},
        {AccessPoint::Dev, "開発環境(開発のみ使用)"},   {AccessPoint::Stg, "ステージング環境"},
        {AccessPoint::AppleTest, "アップル審査環境"},   {AccessPoint::Production, "本番環境(選択不可)"},
        {AccessPoint::Dev2, "開発環境2(開発のみ使用)"}, {AccessPoint::Dev3, "サーバー停止テスト(ドメイン名)"},
        {AccessPoint::Dev4, "サーバー停止テスト(URL)"}};
    return Names.Get(ap, "");
}
std::string GameNetworkMgr::AccessDomainName(AccessPoint ap) {
    return Settings::Get("server_" + engine::ToLower(NameOf(ap == AccessPoint::Offline ? AccessPoint::Test : ap)), "https://game.invalid");
}
bool GameNetworkMgr::IsServerOnDevice() const { return !IsOfflineMode() && CurtDomainName().starts_with("local:"); }
AccessPoint GameNetworkMgr::DefaultAccessPoint() {
    std::string name = Settings::Get("access_point", "Production");
    auto point = ParseEnum<AccessPoint>(name);
    if (!point || *point < AccessPoint::Offline || *point >= AccessPoint::Num)
        throw std::runtime_error("access_point = " + name + ": there is no such access point");
    return *point;
}

// ---- Identity ----------------------------------------------------------------------------------

bool GameNetworkMgr::SetUserKey(const std::string& userKey) { return LocalSave::I()->SetUserKey(m_AccessPoint, userKey); }
void GameNetworkMgr::DeleteUserKey() { LocalSave::I()->DeleteUserKey(m_AccessPoint); }
bool GameNetworkMgr::IsInitialLogin() const { return LocalSave::I()->IsInitialLogin(m_AccessPoint); }
bool GameNetworkMgr::SetPlayerCode(u64 playerCode) { return LocalSave::I()->SetPlayerCode(m_AccessPoint, playerCode); }
u64 GameNetworkMgr::GetPlayerCode() const { return LocalSave::I()->GetPlayerCode(m_AccessPoint); }
std::string GameNetworkMgr::GetBirthDateStr() const { return LocalSave::I()->GetBirthDateStr(); }
bool GameNetworkMgr::SetBirthDateStr(const std::string& s) { return LocalSave::I()->SetBirthDateStr(s); }
bool GameNetworkMgr::IsBirthDateStr() const { return LocalSave::I()->IsBirthDateStr(); }
void GameNetworkMgr::OnOneDayFlag(OneDayFlagKind kind) { LocalSave::I()->OnOneDayFlag(m_AccessPoint, kind); }
bool GameNetworkMgr::IsOneDayFlag(OneDayFlagKind kind) const { return LocalSave::I()->IsOneDayFlag(m_AccessPoint, kind); }
void GameNetworkMgr::ResetOneDayFlag() { LocalSave::I()->ResetOneDayFlag(m_AccessPoint); }

// ---- The game's time ---------------------------------------------------------------------------

DateTime GameNetworkMgr::GetDateTimeNow() const { return IsOfflineMode() ? engine::Time::DeviceNow() : m_Parts->session.m_ServerDateTime; }

DateTime Server::Now() { return GameNetworkMgr::I()->GetDateTimeNow(); }
bool Server::IsOffline() { return GameNetworkMgr::I()->IsOfflineMode(); }

DateTime GameNetworkMgr::GetNextLoginDate(DateTime last) {
    DateTime line = last.Date().AddHours(4);
    return line > last ? line : line.AddDays(1);
}
bool GameNetworkMgr::TryParseDateTime(u64 number, DateTime& date) {
    date = DateTime::FromNumber(number);
    return date != DateTime::MinValue();
}
bool GameNetworkMgr::TryParseServerDateTime(const DateTime& date, u64& number) {
    number = date.ToNumber();
    return true;
}

bool GameNetworkMgr::IsToDayFirstLogin() const {
    Text stored = LocalSave::I()->GetLastLoginDateString(m_AccessPoint);
    if (stored.IsNone()) return true;
    auto number = ParseNumber<u64>(stored);
    if (!number) {
        Log::Info("初回ログインチェック 文字列解析失敗:", stored);
        return true;
    }
    DateTime last, now = GetDateTimeNow();
    if (!TryParseDateTime(*number, last)) {
        Log::Info("初回ログインチェック ulong解析失敗:", *number);
        return true;
    }
    if (last > now) {
        Log::Info("初回ログインチェック 最終ログイン日時が未来:", last.Format("yyyy/MM/dd HH:mm:ss"));
        return true;
    }
    return now >= GetNextLoginDate(last);
}

bool GameNetworkMgr::IsDateLineChange() const {
    return !IsOfflineMode() && GetDateTimeNow().Date() > m_Parts->session.m_LastDateLineRequestTime.Date();
}

// ---- Newer resources ---------------------------------------------------------------------------

u64 GameNetworkMgr::ResourceUpdateDate() const { return m_Parts->session.m_ResourceUpdateDate; }
bool GameNetworkMgr::IsNeedResourceUpdate() const {
    u64 stored = LocalSave::I()->GetResourceUpdateDate();
    return stored != 0 && stored < ResourceUpdateDate();
}

Routine GameNetworkMgr::CheckResourceUpdate() {
    engine::Time::TimeScale(1);
    Sound::SoundMgr::I()->StopBGM(1);
    while (!SystemScreen::I()->PopupResourceUpdate()) co_await NextFrame();
    while (!SystemScreen::I()->IsEndPopup()) co_await NextFrame();
    ResetState();
    Scenes::Load("BootSequence");
}

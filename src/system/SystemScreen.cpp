#include "system/SystemScreen.h"

#include "assets/AssetBundleManager.h"
#include "core/CommonUtil.h"
#include "core/ServiceEndStatus.h"
#include "core/Settings.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Driver.h"
#include "engine/Input.h"
#include "engine/Resources.h"
#include "engine/Template.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"
#include "player/localsave/LocalSave.h"
#include "system/BootSequence.h"
#include "system/LoadingScreen.h"
#include "system/TutorialMgr.h"
#include "ui/dialogs/Dialogs.h"

using AssetBundles::Manager::AssetBundleManager;
using engine::Ref;
using engine::SceneObject;

DESCRIBE(SystemScreen) {}

namespace {
constexpr char DebugText[] = "開発用デバッグ表示";

Ref<SceneObject> MakePart(const char* path, const Ref<SceneObject>& parent) {
    auto asset = engine::Resources::Load<engine::ObjectTemplate>(path);
    if (!asset) Log::Error("the overlay lacks its part ", path);
    auto part = asset ? engine::Instantiate(asset->Root, parent) : Ref<SceneObject>();
    if (part) part->SetActive(false);
    return part;
}
}  // namespace

// ---- Set-up ----------------------------------------------------------------------------------

void SystemScreen::Init() {
    m_ResultReserved = m_ResultFixed = -1;
    m_IsFatalError = m_IsBackKeyTrig = m_IsBackKeyPrev = false;
    if (!std::exchange(m_IsInit, true)) CreateParts();
}
engine::Routine SystemScreen::InitAsync() {
    Init();
    co_return;
}

void SystemScreen::CreateParts() {
    m_WindowState.Add(WINDOW_STATE::IDLE, [] {});
    m_WindowState.Add(WINDOW_STATE::POPUP_DISP, [this] { StatePopupDisp(); });
    m_WindowState.Add(WINDOW_STATE::POPUP_END, [this] { StatePopupEnd(); });
    m_Canvas = MakePart("Prefab/pfb_ui_Canvas", &Owner());
    if (!m_Canvas) return;
    m_ConnectingObj = MakePart("UI/Common/Load/pfb_ui_Load_connecting", m_Canvas);
    auto one = MakePart("UI/Common/Error/pfb_ui_Error_Window_OneDecision", m_Canvas);
    auto two = MakePart("UI/Common/Error/pfb_ui_Error_Window_TwoDecision", m_Canvas);
    if (one) m_UIErrorWindowOne = one->Get<UIError::UIErrorWindow_OneDecision>();
    if (two) m_UIErrorWindowTwo = two->Get<UIError::UIErrorWindow_TwoDecision>();
    CommonUtil::SetAnimatorUnscaledUpdateMode(m_Canvas);  // it moves while the game is paused
}

// ---- Popups ----------------------------------------------------------------------------------

bool SystemScreen::IsPopupOpen(const std::string& title) {
    if (!m_CurWindow) return false;
    if (m_Waiting.insert(title).second) Log::Warning("Failed to open error popup :", title);
    return true;
}

bool SystemScreen::StartPopupOne(const std::string& title, const std::string& msg, const std::string& button, const std::string& dbgText) {
    if (IsPopupOpen(title) || !m_UIErrorWindowOne) return false;
    ShowPopup(m_UIErrorWindowOne);
    m_UIErrorWindowOne->InWindow({title, msg, button, dbgText});
    return true;
}
bool SystemScreen::StartPopupTwo(const std::string& title, const std::string& msg, const std::string& left, const std::string& right,
                                 const std::string& dbgText) {
    if (IsPopupOpen(title) || !m_UIErrorWindowTwo) return false;
    ShowPopup(m_UIErrorWindowTwo);
    m_UIErrorWindowTwo->InWindow({title, msg, left, right, dbgText});
    return true;
}
void SystemScreen::ShowPopup(const Ref<UICommon::UIWindowBase>& window) {
    m_Waiting.clear();
    UpdateHierachy();
    m_ResultReserved = m_ResultFixed = -1;
    if (m_ConnectingObj) m_ConnectingObj->SetActive(false);
    m_Canvas->SetActive(true);
    m_CurWindow = window;
    window->Owner().SetActive(true);
    m_WindowState.Set(WINDOW_STATE::POPUP_DISP);
}

void SystemScreen::StatePopupDisp() {
    if (m_CurWindow == m_UIErrorWindowTwo) engine::Driver::OfferBack(false);  // the left button leads to the title
    int clicked = m_CurWindow ? m_CurWindow->GetClickBtnIndex() : 0;
    if (clicked < 0) return;
    m_ResultReserved = clicked;
    if (m_CurWindow) m_CurWindow->OutWindow();
    m_WindowState.Set(WINDOW_STATE::POPUP_END);
}
void SystemScreen::StatePopupEnd() {
    if (m_CurWindow && !m_CurWindow->IsEnd()) return;
    m_ResultFixed = m_ResultReserved;
    if (m_CurWindow) m_CurWindow->Owner().SetActive(false);
    m_CurWindow = nullptr;
    m_WindowState.Set(WINDOW_STATE::IDLE);
}

bool SystemScreen::PopupNetworkCommonError(const std::string& errorCode) {
    return StartPopupOne("システムエラー", "システムエラーが発生しました。\nタイトルへ戻ります。\nコード:" + errorCode, "タイトルへ",
                         DebugText);
}
bool SystemScreen::PopupNetworkBadSignal() {
    return StartPopupTwo("ネットワーク接続エラー", "通信環境を確認してください。", "タイトルへ", "リトライ", DebugText);
}
bool SystemScreen::PopupNetworkTimeOutError() {
    return StartPopupTwo("通信エラー", "タイムアウトしました。\nリトライしますか？", "タイトルへ", "リトライ", DebugText);
}
bool SystemScreen::PopupNetworkLoginError() {
    return StartPopupOne("ログインエラー", "ログインに失敗しました。\nタイトルに戻ります。", "OK", DebugText);
}
bool SystemScreen::PopupNetworkMaintenance() {
    return StartPopupTwo("メンテナンス",
                         "ただいまメンテナンスを実施しております。\n"
                         "ご迷惑をおかけしますが終了までしばらくお待ちください。\n\n"
                         "※詳細は「おしらせ」をご参照ください。\n"
                         "※メンテナンス中に支払期限が過ぎた場合でも\n"
                         "補填は行えませんのでご注意ください。",
                         "タイトルへ", "おしらせ", DebugText);
}
bool SystemScreen::PopupVersionError() {
    return StartPopupOne("バージョンエラー", "アプリのバージョンが更新されました。\nアップデートを行ってください。", "OK", DebugText);
}
bool SystemScreen::PopupServiceEnd() {
    std::string title = Settings::Get("game_title", "怪獣グリッド");
    std::string date = Settings::Get("service_end_text", "2021年5月26日");
    return StartPopupOne(
        "", "「" + title + "」は、\n" + date + "をもちましてサービスを終了いたしました。\n長らくのご愛顧、ありがとうございました。", "OK",
        DebugText);
}
bool SystemScreen::PopupNetworkRelogin() {
    return StartPopupOne("システムエラー", "日付が変わりました。再ログインします。", "OK", DebugText);
}
bool SystemScreen::PopupResourceUpdate() {
    return StartPopupOne("データ更新チェック", "データの更新が必要なため、\nアプリを再起動します。", "OK", DebugText);
}
bool SystemScreen::PopupDownloadError(const std::string& msg) {
    if (ServiceEndStatus::IsOver())
        return StartPopupOne("キャッシュ読み込みエラー", "キャッシュからのデータ読み込みに失敗しました。", "OK", msg);
    return StartPopupOne("ダウンロードエラー",
                         "正常にダウンロードが終了しませんでした。\n"
                         "データ破損の恐れがあるのでアプリを再起動してください。\n\n"
                         "<color=red>※再起動しても改善されない場合は、\n"
                         "タイトル画面より「キャッシュクリア」をおためしください。</color>",
                         "終了", msg);
}

// ---- Every frame -----------------------------------------------------------------------------

void SystemScreen::OnFrame() {
    UpdateBackKey();
    if (m_IsFatalError && IsEndPopup()) {
        engine::Time::TimeScale(1);
        BootSequence::IsConnenting = false;
        if (!ServiceEndStatus::IsOver()) engine::Device::Quit();
        return;
    }
    UpdateFatalError();
    TellOfFiles();
    UpdateConnecting();
    bool isPopupOpen = bool(m_CurWindow);
    m_WindowState.Update(engine::Time::UnscaledDeltaTime());
    if (isPopupOpen) m_IsBackKeyTrig = false;  // the key was meant for the popup, not for the screen below it
}

void SystemScreen::UpdateBackKey() {
    bool isHeld = engine::Device::Platform() == engine::PlatformKind::Android && engine::Input::IsKeyHeld(engine::Key::Back);
    m_IsBackKeyTrig = isHeld && !m_IsBackKeyPrev && !LoadingScreen::IsActive();  // which keeps touches off, too
    m_IsBackKeyPrev = isHeld;
}

// Until the master data is there the boot handles the errors of its own downloads.
void SystemScreen::UpdateFatalError() {
    if (m_IsFatalError || !AssetBundleManager::IsAnyError()) return;
    bool isBoot = !AssetBundleManager::IsInitialized() || (BootSequence::IsConnenting && !GameDataMgr::I()->IsInitialized());
    if (!isBoot) m_IsFatalError = PopupDownloadError(AssetBundleManager::GetError());
    if (m_IsFatalError || isBoot) AssetBundleManager::ClearError();
}

void SystemScreen::TellOfFiles() {
    auto& untold = LocalSave::I()->Untold();
    if (m_CurWindow || untold.empty()) return;
    if (StartPopupOne("セーブデータエラー", untold.front(), "OK", DebugText)) untold.erase(untold.begin());
}

void SystemScreen::UpdateConnecting() {
    if (!m_Canvas) return;
    bool isConnecting = (GameNetworkMgr::Exists() && GameNetworkMgr::I()->IsDispConnecting()) || BootSequence::IsConnenting;
    m_Canvas->SetActive(isConnecting || m_CurWindow || IsInputBlockerActive());
    if (m_ConnectingObj) m_ConnectingObj->SetActive(isConnecting && !m_CurWindow);
}

bool SystemScreen::IsBackKeyWithoutTutorial() const { return IsBackKey() && !TutorialMgr::I()->IsPlaying(); }

// ---- Input blocker ---------------------------------------------------------------------------

void SystemScreen::SetInputBlocker(bool on) {
    if (on && m_Canvas) {
        if (!m_InputBlocker) m_InputBlocker = MakePart("Prefab/pfb_ui_InputBlocker", m_Canvas);
        m_Canvas->SetActive(true);
    }
    if (!m_InputBlocker) return;
    m_InputBlocker->SetAsFirstSibling();  // a popup stays usable
    m_InputBlocker->SetActive(on);
}
void SystemScreen::ClearNetworkStatus() {
    if (m_Canvas && !IsInputBlockerActive()) m_Canvas->SetActive(false);
    if (m_ConnectingObj) m_ConnectingObj->SetActive(false);
}
void SystemScreen::ClearAllError() {
    SetInputBlocker(false);
    ClearNetworkStatus();
    m_IsFatalError = false;
}
void SystemScreen::UpdateHierachy() {
    if (m_Canvas) m_Canvas->SetAsLastSibling();
}

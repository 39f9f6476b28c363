// Tools of the developers: another server, a player's progress, a fresh account.
#include "core/ServiceEndStatus.h"
#include "engine/Device.h"
#include "masterdata/enums/TutorialStep.h"
#include "net/GameNetworkMgr.h"
#include "net/api/AccountApi.h"
#include "net/api/LoginApi.h"
#include "player/UserParam.h"
#include "player/localsave/BattleRestore.h"
#include "system/BootSequence.h"
#include "ui/base/Show.h"
#include "ui/dialogs/Ask.h"

using engine::Ref;
using engine::Routine;

namespace {

template <class T>
void Hide(const Ref<T>& widget) {
    if (widget) widget->Owner().SetActive(false);
}

bool IsAccessPoint(int value) { return value >= 0 && value < Idx(AccessPoint::Num); }

}  // namespace

void BootSequence::HidePanel() {
    for (auto& object : {m_OkBtn, m_DeleteBtn, m_SettingOpenObj, m_OtherSettingObj, m_ConnectingObj}) Show(object, false);
    for (auto& list : {m_AccessDropdown, m_TutorialSettigDropdown, m_ServiceStatusDropdown}) Hide(list);
    Hide(m_Msg);
    Hide(m_DebugModeToggle);
    Hide(m_TutorialToggle);
    Hide(m_UserNameInputField);
}

void BootSequence::OnDropdownChange(int value) {
    if (value == Idx(AccessPoint::Production)) return m_AccessDropdown->Value(value = Idx(AccessPoint::Offline));
    if (!IsAccessPoint(value)) return;
    GameNetworkMgr::I()->CrntAccessPoint(static_cast<AccessPoint>(value));
    if (m_TutorialToggle && value != Idx(AccessPoint::Offline)) m_TutorialToggle->IsOn(false);
}
void BootSequence::OnTutorialToggle(bool on) {
    if (on && m_AccessDropdown) m_AccessDropdown->Value(Idx(AccessPoint::Offline));
}
void BootSequence::OnClickOk() {
    if (m_AccessDropdown && IsAccessPoint(m_AccessDropdown->Value())) m_State = State::ChangeScene;
}
void BootSequence::OnClickDelete() { ForgetPlayer(); }
void BootSequence::ForgetPlayer() {
    BattleRestore().Delete();
    LocalSave::I()->DeleteTutorialWindowFinished();
    LocalSave::I()->DeleteBadgeAll();
    GameNetworkMgr::I()->DeleteUserKey();  // at the end: whoever is interrupted here is asked again
}
void BootSequence::OnServiceStatusDropdownChange(int value) {
    ServiceEndStatus::SetStatus(static_cast<ServiceEndStatus::StausIndex>(value));
}

void BootSequence::OnClickOpenSetting() {
    if (!m_TutorialSettigDropdown) return;
    m_TutorialSettigDropdown->Options = {"無し",
                                         "名前入力",
                                         "初回バトル",
                                         "設定不可(マーケット落札キャラ)",
                                         "マーケット",
                                         "チーム編成",
                                         "クエストボタン説明",
                                         "バトル2回目",
                                         "ラボ",
                                         "初心者ミッション",
                                         "アリーナ開放",
                                         "ジオラマ",
                                         "スキルエッグジェネレーター"};
    m_TutorialSettigDropdown->Value(1);
    Show(m_OtherSettingObj, true);
}
void BootSequence::OnClickSettingClose() { Show(m_OtherSettingObj, false); }

void BootSequence::OnClickTutorialSetting() {
    auto step = static_cast<TutorialStep>(m_TutorialSettigDropdown ? m_TutorialSettigDropdown->Value() : 0);
    if (step > TutorialStep::None && step < TutorialStep::Num && step != TutorialStep::MarketChara) StartRoutine(TutorialSetting(step));
}
void BootSequence::OnClickUserNameSetting() {
    if (m_UserNameInputField && !m_UserNameInputField->Text.empty()) StartRoutine(UserNameSetting(m_UserNameInputField->Text));
}

// A request that fails ends the routine: the player is told, and the title comes next.
Routine BootSequence::TutorialSetting(TutorialStep step) {
    auto* net = GameNetworkMgr::I();
    Show(m_ConnectingObj, true);
    if (!co_await InitAsync()) co_return;
    co_await net->Login()->RequestLogin();
    if (!co_await net->WaitReply()) co_return;
    net->Account()->RequestUserInfo();
    if (!co_await net->WaitReply()) co_return;
    User::UserParam::I()->UpdateUserInfo(net->Account()->ResUserInfo());
    for (int i = 1; i <= Idx(step); ++i) {
        auto next = static_cast<TutorialStep>(i);
        if (User::UserParam::I()->IsEndTutorial(next)) continue;
        net->Account()->RequestTutorialStep(next, next == TutorialStep::MarketChara);
        if (!co_await net->WaitReply()) co_return;
        if (next != TutorialStep::NameInput) continue;
        net->Account()->RequestNameEdit("ヴォサック");
        if (!co_await net->WaitReply()) co_return;
    }
    Show(m_ConnectingObj, false);
    co_await UICommon::Tell({}, "設定しました。\nアプリを再起動してください。", m_OtherSettingObj);
    engine::Device::Quit();
}

Routine BootSequence::UserNameSetting(std::string userName) {
    auto* net = GameNetworkMgr::I();
    Show(m_ConnectingObj, true);
    co_await net->Login()->RequestLogin();
    if (!co_await net->WaitReply()) co_return;
    net->Account()->RequestNameEdit(userName);
    if (co_await net->WaitReply()) Show(m_ConnectingObj, false);
}

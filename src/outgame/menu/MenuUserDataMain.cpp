#include "outgame/menu/MenuUserDataMain.h"

#include "core/SoundMgr.h"
#include "core/SystemSE.h"
#include "net/GameNetworkMgr.h"
#include "net/api/AccountApi.h"
#include "outgame/Busy.h"
#include "outgame/UIMainUICtrl.h"
#include "player/Stock.h"
#include "player/UserCharaData.h"
#include "player/UserParam.h"

using engine::Routine;
using engine::Wait;
using Sound::SoundMgr;
using User::UserParam;

namespace OutGame {
namespace {

constexpr char WINDOW_CAUTION[] = "不適切な文字が含まれています。\n再度入力してください。";

}  // namespace

DESCRIBE(MenuUserDataMain) {}

MenuUserDataMain::MenuUserDataMain() {
    m_ScreenName = "ユーザー情報";
    m_State.Add(MenuUserDataState::MAIN, [this] { State_Main(); });
}

Wait<bool> MenuUserDataMain::Prepare() {
    if (!co_await Fetch({Stock::Charas, Stock::UserInfo})) co_return false;
    m_DispData.m_Favourite = UserParam::I()->GetFavoriteChara();
    m_DispData.m_UserData = UserParam::I()->UserData();
    co_return true;
}
void MenuUserDataMain::OnLoaded() {
    m_UIMain->Init(m_DispData);
    MainUI()->prop_UITop()->DispSubParts(false);
    m_State.Set(MenuUserDataState::MAIN);
    SoundMgr::I()->PlayVoice("sv_Navi_UserInfoTop");
}

void MenuUserDataMain::State_Main() {
    if (IsHeaderClick()) return;
    using enum MenuUserDataState;
    auto button = m_UIMain->GetClickBtn();
    if (button == UIUserData::BTN_KIND::CHANGE_NAME) Run(INPUT_NAME, RequestChangeName(), MAIN);
    if (button == UIUserData::BTN_KIND::CHANGE_MESSAGE) Run(INPUT_MESSAGE, RequestChangeMessege(), MAIN);
}
Routine MenuUserDataMain::RequestChangeName() {
    Text name =
        co_await Input(m_NameWindow, WINDOW_INPUT_NAME__LIMIT, [](auto& text) { GameNetworkMgr::I()->Account()->RequestNameEdit(text); });
    if (name.IsNone()) co_return;
    UserParam::I()->UserName(name);
    m_UIMain->Init(m_DispData);
    MainUI()->DispParamUpdate(false);
    SoundMgr::I()->PlayVoice("sv_Navi_UserNameChange");
}
Routine MenuUserDataMain::RequestChangeMessege() {
    Text message = co_await Input(m_MessageWindow, WINDOW_INPUT_MESSAGE__LIMIT,
                                  [](auto& text) { GameNetworkMgr::I()->Account()->RequestProfileEdit(text); });
    if (message.IsNone()) co_return;
    UserParam::I()->UserProfile(message);
    m_UIMain->Init(m_DispData);
    SoundMgr::I()->PlayVoice("sv_Navi_UserCommentChange");
}

Wait<Text> MenuUserDataMain::Input(const InputWindow& window, int limit, std::function<void(const std::string&)> send) {
    auto* net = GameNetworkMgr::I();
    PlaySE(SYSTEM_SE::SELECT);
    for (;;) {
        window->SetInputLimit(limit);
        window->SetDispData({});
        window->SetInputText("");
        bool isYes = co_await window.Ask() == UICommon::UIInputDialog::BTN_KIND::YES;
        PlaySE(isYes ? SYSTEM_SE::SELECT : SYSTEM_SE::CANCEL);
        if (!isYes) co_return {};
        Text text = window->GetInputText();
        Busy busy(*this);
        window.SetActive(true);  // up to the reply
        send(text);
        bool isTaken = co_await net->WaitReply();
        window.SetActive(false);
        busy.End();
        if (isTaken) co_return text;
        if (!net->IsApiError()) co_return {};
        net->ApiErrorProcessed(true);
        m_CautionWindow->SetMessage(WINDOW_CAUTION);
        co_await m_CautionWindow.Show();
    }
}

}  // namespace OutGame

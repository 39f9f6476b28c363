#include "outgame/menu/MenuUserDataMain.h"

#include "engine/Clock.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"
#include "net/api/chara.h"
#include "outgame/UIMainUICtrl.h"
#include "player/UserParam.h"
#include "system/SoundMgr.h"

using engine::Routine;
using Sound::SoundMgr;
using User::UserParam;

namespace OutGame {
namespace {

constexpr char WINDOW_CAUTION[] = "不適切な文字が含まれています。\n再度入力してください。";

}  // namespace

DESCRIBE(MenuUserDataMain) {}

void MenuUserDataMain::OnCreate() {
    m_State.Add(SCREEN_STATE::WAIT, [] {});
    m_State.Add(SCREEN_STATE::MAIN, [this] { State_Main(); });
    m_State.Add(SCREEN_STATE::INPUT_NAME, [this] { State_Input(m_NameWindow, WINDOW_INPUT_NAME__LIMIT); });
    m_State.Add(SCREEN_STATE::INPUT_MESSAGE, [this] { State_Input(m_MessageWindow, WINDOW_INPUT_MESSAGE__LIMIT); });
    m_State.Add(SCREEN_STATE::CHECK_RESPONSE, [this] { State_CheckResponse(); });
    m_State.Add(SCREEN_STATE::CAUTION, [this] { State_Caution(); });
    m_State.Set(SCREEN_STATE::WAIT, 0, true);
    m_ScreenName = SCREEN_NAME;
}
void MenuUserDataMain::OnFrame() { m_State.Update(engine::Time::DeltaTime()); }
void MenuUserDataMain::MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) {
    Base::MakeScreen(unit_ctrl);
    StartRoutine(ObjectLoad());
}
void MenuUserDataMain::DispUIObject(bool is_disp) {
    m_UIBg->SetActive(is_disp);
    m_UIMain->SetActive(is_disp);
    m_NameWindow->SetActive(false);
    m_MessageWindow->SetActive(false);
    m_CautionWindow->SetActive(false);
}

Routine MenuUserDataMain::ObjectLoad() {
    co_await LoadParts({{m_UIBg, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM},
                        {m_UIMain, "UI/Menu/pfb_ui_Menu_user", LAYER::NORMAL},
                        {m_NameWindow, "UI/Menu/pfb_ui_Menu_User_Name", LAYER::TOP},
                        {m_MessageWindow, "UI/Menu/pfb_ui_Menu_User_Message", LAYER::TOP},
                        {m_CautionWindow, "UI/Shop/Window/pfb_ui_Shop_Window_ishi_response", LAYER::TOP}});
    auto* net = GameNetworkMgr::I();
    net->RequestCharaList();
    co_await net->WaitReply();
    if (!net->IsConnected()) co_return;
    net->RequestUserInfo();
    co_await net->WaitReply();
    if (!net->IsConnected()) co_return;
    UserParam::I()->UpdateUserInfo(net->ResUserInfo());
    CreateDateList();
    MainUI()->SetActive(true);
    m_UIBg->SetActive(true);
    m_UIMain->SetActive(true);
    m_UIMain->Ctrl()->Init(m_DispData);
    m_State.Set(SCREEN_STATE::MAIN, 0, true);
    if (MainUI()->prop_UITop()) MainUI()->prop_UITop()->DispSubParts(false);
    MainUI()->SetTitle(SCREEN_NAME);
    prop_IsLoaded(true);
    SoundMgr::I()->PlayVoice("sv_Navi_UserInfoTop");
}
void MenuUserDataMain::CreateDateList() {
    auto& answer = GameNetworkMgr::I()->ResCharaList();
    if (answer && answer->result)
        for (auto& chara : answer->result->chara_list)
            if (chara->is_favorite != 0) {
                m_DispData.m_CharaParam = GameDataMgr::I()->GetDBCharaParam(chara->chara_param_id);
                break;
            }
    m_DispData.m_UserData = UserParam::I()->UserData();
}

void MenuUserDataMain::State_Main() {
    if (MainUI()->IsClick()) {
        if (MainUI()->GetClickBtnIndex() != Idx(UIMainUICtrl::BTN_KIND::RETURN)) return;
        m_State.Set(SCREEN_STATE::NONE);
        return ReturnByHeader();
    }
    auto button = m_UIMain->Ctrl()->GetClickBtn();
    if (button == UIUserData::BTN_KIND::NONE) return;
    m_State.Set(button == UIUserData::BTN_KIND::CHANGE_NAME ? SCREEN_STATE::INPUT_NAME : SCREEN_STATE::INPUT_MESSAGE, 0, true);
    PlaySE(SoundMgr::SYSTEM_SE::SELECT);
}

void MenuUserDataMain::State_Input(const InputWindow& window, int limit) {
    auto dialog = window->Ctrl();
    if (m_State.Is1stUpdate()) {
        window->SetActive(true);
        dialog->InWindow();
        dialog->SetInputLimit(limit);
        dialog->SetDispData({});
        dialog->SetInputText("");
    }
    if (!dialog->IsClick()) return;
    bool isOk = dialog->GetClickBtn() == UICommon::UIInputDialog::BTN_KIND::YES;
    if (!isOk) window->SetActive(false);
    m_State.Set(isOk ? SCREEN_STATE::CHECK_RESPONSE : SCREEN_STATE::MAIN, 0, true);
    PlaySE(isOk ? SoundMgr::SYSTEM_SE::SELECT : SoundMgr::SYSTEM_SE::CANCEL);
}

void MenuUserDataMain::State_CheckResponse() {
    if (!m_State.Is1stUpdate()) return;
    m_ReturnState = m_State.GetPrevState();
    bool isName = m_ReturnState == SCREEN_STATE::INPUT_NAME;
    StartRoutine(RequestChange(isName, (isName ? m_NameWindow : m_MessageWindow)->Ctrl()->GetInputText()));
}

Routine MenuUserDataMain::RequestChange(bool isName, std::string text) {
    auto* net = GameNetworkMgr::I();
    if (isName) net->RequestNameEdit(text);
    else net->RequestProfileEdit(text);
    while (!net->IsConnected()) {
        if (net->IsApiError() && net->ResultCode() == ResultCode::E9003) {
            m_State.Set(SCREEN_STATE::CAUTION, 0, true);
            net->ApiErrorProcessed(true);
            co_return;
        }
        if (net->IsError()) co_return;
        co_await engine::NextFrame();
    }
    if (isName) UserParam::I()->UserName(text);
    else UserParam::I()->UserProfile(text);
    m_DispData.m_UserData = UserParam::I()->UserData();
    m_UIMain->Ctrl()->Init(m_DispData);
    if (isName) MainUI()->DispParamUpdate(false);
    (isName ? m_NameWindow : m_MessageWindow)->SetActive(false);
    m_State.Set(SCREEN_STATE::MAIN, 0, true);
    m_ReturnState = SCREEN_STATE::NONE;
    SoundMgr::I()->PlayVoice(isName ? "sv_Navi_UserNameChange" : "sv_Navi_UserCommentChange");
}

void MenuUserDataMain::State_Caution() {
    auto window = m_CautionWindow->Ctrl();
    if (m_State.Is1stUpdate()) {
        m_CautionWindow->SetActive(true);
        window->InWindow();
        window->SetMessage(WINDOW_CAUTION);
    }
    if (!window->IsClick()) return;
    m_CautionWindow->SetActive(false);
    m_State.Set(m_ReturnState, 0, true);
}

}  // namespace OutGame

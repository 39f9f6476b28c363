#include "market/KaijuMarketMain.h"
#include "market/list/GoodsLists.h"
#include "market/rules/Notices.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"
#include "net/api/MarketApi.h"
#include "net/api/market.h"
#include "system/TutorialMgr.h"

using engine::Routine;
using engine::Wait;
using Net = GameNetworkMgr;
using OutGame::HelpCellData;

namespace KaijuMarket {

// ---- Reservations

Wait<bool> KaijuMarketMain::RequestReservationList() {
    auto line = co_await Net::I()->HoldLine();
    Net::I()->Market()->RequestReservationList();
    if (!co_await Net::I()->WaitReply()) co_return false;
    m_ReserveTagDataList = List<Shared<ReserveTagData>>::Empty();
    for (auto& record : Net::I()->Market()->ResReservationList()->result->reservation_list) {
        auto kaiju = Shared<ReserveTagData>::Make();
        kaiju->CharaParamId = record->chara_param_id;
        kaiju->CharaParam = GameDataMgr::I()->GetDBCharaParam(record->chara_param_id);
        kaiju->IsReserve = record->is_register == 1;
        kaiju->Index(static_cast<int>(m_ReserveTagDataList.size()));
        if (kaiju->CharaParam) m_ReserveTagDataList.push_back(kaiju);
        else Log::Error("a reservation for no known kaiju: ", record->chara_param_id);
    }
    co_return true;
}

void KaijuMarketMain::StateReserve() {
    if (m_State.Is1stUpdate()) {
        ShowPart(m_UIReserveList.Inst());
        m_UIReserveList->MakeItemDataList(m_ReserveTagDataList);
        TutorialMgr::I()->PlayWindowStep(TutorialMgr::WINDOW_STEP::Market_Reserve);
        PlayNaviVoice(NaviVoiceScene::Reserve);
    } else if (auto kaiju = m_UIReserveList->GetSelectItem(); kaiju && !TutorialMgr::I()->IsPlaying()) {
        PlaySE(SYSTEM_SE::SELECT);
        Run(RequestReserved(kaiju));
    }
}
Routine KaijuMarketMain::RequestReserved(Shared<ReserveTagData> kaiju) {
    Net::I()->Market()->RequestReserve(kaiju->CharaParamId, !kaiju->IsReserve);
    if (!co_await Net::I()->WaitReply()) co_return;
    kaiju->IsReserve = Net::I()->Market()->ResReserve()->result->is_register == 1;
    kaiju->DispUpdate(true);
}

// ---- Play guide

Routine KaijuMarketMain::LoadGuide() {
    if (m_UIPlayGuideTop) co_return;
    auto& tab = m_UICtrl->m_MainAttachObj;
    co_await m_UIPlayGuideMiddleList.Load("UI/Help/pfb_ui_Help_ScrollViewInMenuNest_00", tab);
    co_await m_UIPlayGuideSmallList.Load("UI/Help/pfb_ui_Help_ScrollViewInMenuNest_01", tab);
    co_await m_UIEasyGuide.Load("UI/KaijuMarket/PlayGuide/pfb_ui_kaijuMarketEasyGuide", tab);
    co_await m_UIPlayGuideTop.Load("UI/KaijuMarket/pfb_ui_KaijuMarketPlayGuide", tab);
}

void KaijuMarketMain::StatePlayGuideTop() {
    using enum UIKaijuMarket::UIKaijuMarketPlayGuideTop::BtnKind;
    if (m_State.Is1stUpdate()) {
        ShowPart(m_UIPlayGuideTop.Inst());
        m_UICtrl->ShowReturn(false);
        PlayNaviVoice(NaviVoiceScene::PlayGuide);
        return;
    }
    if (!m_UIPlayGuideTop->IsClick()) return;
    PlaySE(SYSTEM_SE::SELECT);
    auto button = m_UIPlayGuideTop->ClickBtn<UIKaijuMarket::UIKaijuMarketPlayGuideTop::BtnKind>();
    m_CrntBigCategory = button == QA ? HelpBigCategory::Market_QA : HelpBigCategory::Market;
    m_State.Set(button == EasyGuide ? State::EasyGuide : State::PlayGuideMiddle);
}
void KaijuMarketMain::StateEasyGuide() {
    if (!m_State.Is1stUpdate()) return;
    ShowPart(m_UIEasyGuide.Inst());
    m_UICtrl->ShowReturn(true);
    m_UIEasyGuide->OpneGuide(UIKaijuMarket::GuideKind::Search);
}

void KaijuMarketMain::ShowGuideList(const Part<OutGame::UIHelpScrollListView>& list, const List<Shared<HelpCellData>>& rows) {
    ShowPart(list.Inst());
    m_UICtrl->ShowReturn(true);
    list->MakeItemDataList(rows);
}
void KaijuMarketMain::StatePlayGuideMiddle() {
    if (m_State.Is1stUpdate()) {
        ShowGuideList(m_UIPlayGuideMiddleList, OutGame::HelpMiddleRows(m_CrntBigCategory));
    } else if (auto row = m_UIPlayGuideMiddleList->GetSelectItem()) {
        PlaySE(SYSTEM_SE::SELECT);
        m_CrntMiddleCategory = row->m_Title;
        m_State.Set(State::PlayGuideSmall);
    }
}
void KaijuMarketMain::StatePlayGuideSmall() {
    if (m_State.Is1stUpdate()) {
        ShowGuideList(m_UIPlayGuideSmallList, OutGame::HelpSmallRows(m_CrntBigCategory, m_CrntMiddleCategory));
        m_UIPlayGuideSmallList->SetNodeTitle(m_CrntMiddleCategory);
    } else if (auto row = m_UIPlayGuideSmallList->GetSelectItem()) {
        PlaySE(SYSTEM_SE::SELECT);
        Run(ShowHelp(row->m_Title, row->m_Main));
    }
}
bool KaijuMarketMain::LeaveGuidePage() {
    switch (m_State.GetState()) {
        case State::EasyGuide:
        case State::PlayGuideMiddle: m_State.Set(State::PlayGuideTop); return true;
        case State::PlayGuideSmall: m_State.Set(State::PlayGuideMiddle); return true;
        default: return false;
    }
}

Routine KaijuMarketMain::ShowHelp(std::string title, std::string text) {
    if (!m_UIPlayGuideWindow) co_await m_UIPlayGuideWindow.Load("UI/Help/pfb_ui_Help_Window", m_Canvas->GetPriorityObj(LAYER::TOP));
    m_UIPlayGuideWindow.Inst()->SetAsLastSibling();
    m_UIPlayGuideWindow.SetActive(true);
    m_UIPlayGuideWindow->SetDispData({title, text});
    co_await m_UIPlayGuideWindow.Show();
    PlaySE(SYSTEM_SE::SELECT);
}

// ---- Notices

Wait<bool> KaijuMarketMain::RequestNoticeList() {
    auto line = co_await Net::I()->HoldLine();
    Net::I()->Market()->RequestNoticeList();
    if (!co_await Net::I()->WaitReply()) co_return false;
    m_InofDataList = CreateInfoData(*Net::I()->Market()->ResNoticeList()->result);
    co_return true;
}
void KaijuMarketMain::StateInformation() {
    if (m_State.Is1stUpdate()) {
        ShowPart(m_UIInfo.Inst());
        m_UIInfo->SetInformationDataList(m_InofDataList);
        if (m_InofDataList.empty()) m_UICtrl->OpenAnnounce(UIKaijuMarket::UIKaijuMarketAnnounce::AnnounceType::Info);
        PlayNaviVoice(NaviVoiceScene::Information);
    } else if (auto info = m_UIInfo->m_InfoListObj->GetSelectItem()) {
        PlaySE(SYSTEM_SE::SELECT);
        m_UIInfo->OpenInfoWindow(*info);
        m_UICtrl->ShowReturn(true);
        m_State.Step(Idx(SubStep::InfoWindow));
    }
}

// ---- News

Routine KaijuMarketMain::OpenNewsWindow(bool firstAccess) {
    auto line = co_await Net::I()->HoldLine();
    Net::I()->Market()->RequestAnnouncement();
    if (!co_await Net::I()->WaitReply()) co_return;
    auto news = ToNews(*Net::I()->Market()->ResAnnouncement()->result);
    line = nullptr;
    if (news.empty() && firstAccess) co_return;  // it is asked for again on the next visit
    PlayNaviVoice(NaviVoiceScene::NewCharaInfo);
    co_await m_UICtrl->OpenNewsWindow(news);
    if (!Net::I()->IsOneDayFlag(OneDayFlagKind::MarketNews)) Net::I()->OnOneDayFlag(OneDayFlagKind::MarketNews);
}

}  // namespace KaijuMarket

#include "market/guide/UIKaijuMarketInfo.h"

#include "core/TimeText.h"
#include "market/rules/Notices.h"
#include "net/Server.h"

namespace UIKaijuMarket {

DESCRIBE(UIKaijuMarketInfoCell) {
    FIELD(ref_BtnList).Entries<BtnKind>();
    FIELD(m_TitleText).Inside("Cell");
    FIELD(m_KaijuText);
    FIELD(m_TimeText);
    FIELD(m_NewMark);
}
DESCRIBE(UIKaijuMarketInfoList) {
    FIELD(temp_CellPrefabList).Each<UIKaijuMarketInfoCell>();
    FIELD(ref_NoneContentsObj).None();  // the market says so
}
DESCRIBE(UIKaijuMarketInfoWindow) {
    FIELD(m_TitleText);  // the market, whose buttons stay within reach, keeps its title
    FIELD(m_TimeText);
    FIELD(m_NewMark);
    FIELD(m_MainText);
}
DESCRIBE(UIKaijuMarketInfo) {
    FIELD(m_InfoListObj);
    FIELD(m_InfoWindow).Hidden();
}

template <class View>
static void ShowHead(const View& view, const KaijuMarket::InfoData& info) {
    Write(view.m_TitleText, info.TitleText);
    Write(view.m_TimeText, LargestUnit(Server::Now() - info.InfoTime) + "前");
    Show(view.m_NewMark, info.NewInfo);
}

void UIKaijuMarketInfoCell::SetUpCell(const Shared<KaijuMarket::InfoData>& data) {
    Base::SetUpCell(data);
    if (!m_CellData) return;
    ShowHead(*this, *m_CellData);
    Write(m_KaijuText, KaijuMarket::KaijusIn(*m_CellData));
}
void UIKaijuMarketInfoWindow::Init(const KaijuMarket::InfoData& info) {
    ShowHead(*this, info);
    Write(m_MainText, info.MainText);
}

void UIKaijuMarketInfo::SetInformationDataList(const List<Shared<KaijuMarket::InfoData>>& list) {
    CloseInfoWindow();
    for (size_t i = 0; i < list.size(); ++i) list[i]->Index(static_cast<int>(i));
    m_InfoListObj->MakeItemDataList(list);
}
void UIKaijuMarketInfo::OpenInfoWindow(const KaijuMarket::InfoData& info) {
    Show(m_InfoListObj, false);
    Show(m_InfoWindow, true);
    m_InfoWindow->Init(info);
}
void UIKaijuMarketInfo::CloseInfoWindow() {
    Show(m_InfoListObj, true);
    Show(m_InfoWindow, false);
}

}  // namespace UIKaijuMarket

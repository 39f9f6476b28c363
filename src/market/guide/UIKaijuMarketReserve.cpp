#include "market/guide/UIKaijuMarketReserve.h"

#include "engine/AltText.h"
#include "engine/Widgets.h"
#include "masterdata/DBCharaParam.h"
#include "ui/widgets/UIIcon.h"

namespace UIKaijuMarket {

DESCRIBE(UIKaijuMarketReserveTag) {
    FIELD(ref_BtnList).Entries<BtnKind>();
    FIELD(m_KaijuName).Inside("Reserve");
    FIELD(m_ReserveObj).Inside("Reserve");
    FIELD(m_KaijuImage);
}
DESCRIBE(UIKaijuMarketReserve) { FIELD(temp_CellPrefabList).Each<UIKaijuMarketReserveTag>(); }

void UIKaijuMarketReserveTag::SetUpCell(const Shared<KaijuMarket::ReserveTagData>& data) {
    Base::SetUpCell(data);
    if (!m_CellData) return;
    Write(m_KaijuName, m_CellData->CharaParam->m_Name);
    m_KaijuImage->Init(m_CellData->CharaParamId, UICommon::UIKaijuIcon::ICON_SIDE::LEFT);
    engine::AltText::Set(m_KaijuImage->Owner(), "");  // its name stands beside it
    m_CellData->DispUpdate(true);
    Update_Disp();
}
void UIKaijuMarketReserveTag::Update_Disp() {
    if (!m_CellData || !m_CellData->DispUpdate()) return;
    Show(m_ReserveObj, m_CellData->IsReserve);
    m_CellData->DispUpdate(false);
}

void UIKaijuMarketReserve::OnCreate() {
    Base::OnCreate();
    if (!ref_ScrollContent) return;
    ref_ScrollContent->display = RecyclableItemsScrollContent::Display::Tile;
    ref_ScrollContent->flipCount = KaijuMarket::Define::ReserveTagNum;
}

}  // namespace UIKaijuMarket

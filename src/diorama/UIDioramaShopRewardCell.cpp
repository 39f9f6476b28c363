#include "diorama/UIDioramaShopRewardCell.h"

#include "core/CommonUtil.h"
#include "ui/base/Show.h"
#include "ui/widgets/UIIcon.h"

namespace OutGame {

DESCRIBE(UIDioramaShopRewardCell) {
    FIELD(m_IconImage);
    FIELD(m_ProductNameText);
    FIELD(m_CountText);
    FIELD(m_CountNum);
}

void UIDioramaShopRewardCell::Update_Disp() {
    if (!m_CellData || !m_CellData->DispUpdate() || !m_CellData->m_Product) return;
    if (m_IconImage) m_IconImage->Load(m_CellData->m_Product->m_ImagePath, "Not Found:");
    Write(m_ProductNameText, CommonUtil::ReplaceLineBreak(m_CellData->m_Product->m_Name, true));
    for (auto& label : {m_CountText, m_CountNum}) Show(label, m_CellData->m_Count > 1);
    Write(m_CountText, "個数");
    Write(m_CountNum, m_CellData->m_Count);
    m_CellData->DispUpdate(false);
}

}  // namespace OutGame

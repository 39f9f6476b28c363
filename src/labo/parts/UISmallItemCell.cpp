#include "labo/parts/UISmallItemCell.h"

#include "masterdata/GameDataMgr.h"
#include "outgame/UIRewardIconSmall.h"

using UICommon::UITextCtrl;

namespace OutGame {

DESCRIBE(UISmallItemCell) { FIELD(tmpl_IconPreset); }
DESCRIBE(UISmallItemScrollListView) { FIELD(temp_CellPrefabList).Count(1).Each<UISmallItemCell>(); }

void UISmallItemCell::Update_Disp() {
    if (!m_CellData || !m_CellData->DispUpdate() || !tmpl_IconPreset) return;
    m_Icon.Clear();
    auto& icon = m_CellData->m_Icon;
    if (!m_Icon.Put(tmpl_IconPreset->Make(icon, &Owner()), icon.m_RewardType)) return;
    if (m_CellData->StencilIndex() >= 0) ChangeStencil(m_CellData->StencilIndex(), true);
    m_CellData->DispUpdate(false);
}
bool UISmallItemCell::IsIconClick() const {
    auto icon = m_Icon.Icon() ? m_Icon.Icon()->Get<UIRewardIconSmall>() : engine::Ref<UIRewardIconSmall>();
    return icon && icon->IsClick();
}

void UISmallItemScrollListView::MakeItemList(const Labo::Plan& plan) {
    auto icons = List<Shared<SmallCellData>>::Empty();
    for (auto& need : plan.needs) {
        if (need.kind != RewardType::Item) continue;
        auto cell = Shared<SmallCellData>::Make();
        cell->m_Icon = {.m_RewardType = need.kind, .m_VariableId = need.id, .m_Value = need.num};
        cell->m_Icon.m_AnimOff = cell->m_Icon.m_IsBlackOut = need.IsShort();
        if (need.IsShort()) cell->m_Icon.m_Color = UITextCtrl::TEXT_COLOR::RED;
        cell->Index(static_cast<int>(icons.size()));
        icons.push_back(cell);
    }
    MakeItemDataList(icons);
}
Row<DB::DBItem> UISmallItemScrollListView::TappedItem() const {
    for (auto& item : ScrollContentItems()) {
        auto cell = item->Get<UISmallItemCell>();
        if (item->Active() && cell && cell->IsIconClick()) return GameDataMgr::I()->GetDBItem(cell->CellData()->m_Icon.m_VariableId);
    }
    return {};
}

}  // namespace OutGame

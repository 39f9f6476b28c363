// What a quick bid brings, each thing in a cell: a kaiju, an item, DNA, gold, or what it raises of the kaiju on sale.
#pragma once
#include "engine/Graphics.h"
#include "market/rules/QuickBidBonus.h"
#include "ui/lists/UIScrollListView.h"
#include "ui/widgets/RewardSlot.h"

namespace UICommon {
class UIIconPresetReward;
}
namespace UIKaijuMarket {

struct QuickBidBonusCellData : UICommon::CellDataBase {
    KaijuMarket::QuickBidBonusGoods m_QuickBidBonusGoods;
    KaijuMarket::QuickBidBonusType m_QuickBidBonusType = KaijuMarket::QuickBidBonusType::None;
    KaijuMarket::StatusUp m_StatusUp;  // of a Status cell
    RewardType IconRewardType() const;
};
List<Shared<QuickBidBonusCellData>> MakeBonusCells(const KaijuMarket::IQuickBidBonusGoods& goods);

class UIQuickBidBonusCell : public UICommon::UIScrollListCellBase<QuickBidBonusCellData> {
    COMPONENT(UIQuickBidBonusCell, UICommon::UIScrollListCellBase<QuickBidBonusCellData>)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, DETAIL, NUM)
    void SetUpCell(const Shared<QuickBidBonusCellData>& data) override;
    engine::Ref<UICommon::UIIconPresetReward> m_IconPreset;
    engine::Ref<engine::SceneObject> m_IconAttach;
    engine::Ref<engine::Label> m_MainText;

private:
    UICommon::RewardSlot m_Icon;
};

class UIQuickBidBonusScrollListView : public UICommon::UIScrollListView<QuickBidBonusCellData> {
    COMPONENT(UIQuickBidBonusScrollListView, UICommon::UIScrollListView<QuickBidBonusCellData>)
};

}  // namespace UIKaijuMarket

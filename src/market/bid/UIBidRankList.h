// The ranking of a lot: the places that win, a border, and the others. It keeps the player's own row in sight until he scrolls.
#pragma once
#include "engine/Graphics.h"
#include "market/rules/Ranking.h"
#include "ui/base/UIAnimatorCtrl.h"
#include "ui/lists/RecyclableItemsScrollContent.h"

namespace UIKaijuMarket {

class UIBidRankCell;

class UIBidRankList : public engine::Component, public IRecyclableItemsScrollContentDataProvider, public engine::DragHandler {
    COMPONENT(UIBidRankList, engine::Component)
    using Rows = List<Shared<KaijuMarket::BidRankData>>;
    void Init(const Rows& rows, int maxGoodsNum);                  // maxGoodsNum: places that win
    void UpdateList(const Rows& rows, int maxGoodsNum, bool bid);  // bid: after the player's own

    int DataCount() const override { return static_cast<int>(data.size()); }
    engine::Vector2 GetItemScale(int index) override;
    engine::Ref<engine::SceneObject> GetItem(int index, const engine::Ref<engine::SceneObject>& recyclableItem) override;
    void OnBeginDrag(const engine::PointerEvent&) override { m_MoveFlag = true; }

    engine::Ref<RecyclableItemsScrollContent> scrollContent;
    engine::Ref<UIBidRankCell> itemPrefab;

private:
    int Fill(const Rows& rows, int maxGoodsNum);
    List<KaijuMarket::BidRankViewData> data;
    bool m_MoveFlag = false;  // the player has scrolled
};

class UIBidRankCell : public engine::Component {
    COMPONENT(UIBidRankCell, engine::Component)
    MEMBER_ENUM(CellType, MineInSide = 0, MineOutSide, OtherInSide, OtherOutSide, BorderLine, Num)
    void SetRankData(const KaijuMarket::BidRankViewData& row);
    engine::Ref<engine::Label> m_Rank, m_UserName, m_BidAmount, m_BidTime;
    engine::Ref<engine::Animator> m_AnimObj;  // its look, and the arrow
};

}  // namespace UIKaijuMarket

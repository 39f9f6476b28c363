#include "market/bid/UIBidRankList.h"

#include "core/ByName.h"
#include "engine/AltText.h"
#include "engine/Animator.h"
#include "engine/ScrollView.h"
#include "engine/Template.h"
#include "system/TutorialMgr.h"
#include "ui/base/Show.h"

using engine::Ref;
using engine::SceneObject;
using KaijuMarket::BidRankViewData;

namespace UIKaijuMarket {

// ---- The list

DESCRIBE(UIBidRankList) {
    d.Needs<engine::ScrollView>();
    FIELD(scrollContent).On("Content");
    FIELD(itemPrefab).Template();
}

// Answers which row to begin with: the player's own is the third one then.
int UIBidRankList::Fill(const Rows& rows, int maxGoodsNum) {
    data = KaijuMarket::ToRankView(rows, maxGoodsNum);
    scrollContent->Initialize(Ref(this));
    auto mine = std::find_if(data.rbegin(), data.rend(), [](auto& row) { return row.IsMine; });
    return std::max(static_cast<int>(data.rend() - mine) - 3, 0);
}
void UIBidRankList::Init(const Rows& rows, int maxGoodsNum) {
    m_MoveFlag = false;
    scrollContent->ForceFocus(Fill(rows, maxGoodsNum));
}
void UIBidRankList::UpdateList(const Rows& rows, int maxGoodsNum, bool bid) {
    float position = scrollContent->GetNormalizedPosition();
    int first = Fill(rows, maxGoodsNum);
    if (bid) m_MoveFlag = false;
    if (TutorialMgr::I()->IsPlaying()) scrollContent->ForceFocus(0);
    else if (m_MoveFlag) scrollContent->ForceFocus(position);
    else scrollContent->ForceFocus(first);
}

engine::Vector2 UIBidRankList::GetItemScale(int) { return itemPrefab ? itemPrefab->Place().Size() : engine::Vector2(); }
Ref<SceneObject> UIBidRankList::GetItem(int index, const Ref<SceneObject>& recyclableItem) {
    if (index < 0 || index >= DataCount()) return recyclableItem;
    auto cell = recyclableItem ? recyclableItem->Get<UIBidRankCell>() : engine::Instantiate(itemPrefab);
    if (!cell) return recyclableItem;
    cell->SetRankData(data[static_cast<size_t>(index)]);
    return &cell->Owner();
}

// ---- A row

DESCRIBE(UIBidRankCell) {
    FIELD(m_AnimObj);
    FIELD(m_Rank);
    FIELD(m_UserName);
    FIELD(m_BidAmount);
    FIELD(m_BidTime);
}

void UIBidRankCell::SetRankData(const BidRankViewData& row) {
    struct Arrow {
        const char *state, *inWords;
    };
    using KaijuMarket::RankArrow;
    static constexpr ByName<CellType, const char*> Looks = {{CellType::MineInSide, "Own"},
                                                            {CellType::MineOutSide, "Own_outside"},
                                                            {CellType::OtherInSide, "Other"},
                                                            {CellType::OtherOutSide, "Other_outside"},
                                                            {CellType::BorderLine, "Border_Line"}};
    static constexpr ByName<RankArrow, Arrow> Arrows = {{RankArrow::None, {"non", "・"}},
                                                        {RankArrow::Up, {"UP", "↑"}},
                                                        {RankArrow::Down, {"Down", "↓"}},
                                                        {RankArrow::Stay, {"Idle", "→"}},
                                                        {RankArrow::QuickBid, {"End", "即決"}}};
    auto& data = row.RankData;
    auto look = !data        ? CellType::BorderLine
                : row.IsMine ? (row.IsOutSide ? CellType::MineOutSide : CellType::MineInSide)
                             : (row.IsOutSide ? CellType::OtherOutSide : CellType::OtherInSide);
    auto& arrow = Arrows[data ? data->RankArrow : RankArrow::None];
    if (m_AnimObj) {
        for (auto [layer, state] : {std::pair("Player side", Looks[look]), std::pair("Arrow", arrow.state)})
            if (int i = m_AnimObj->LayerIndex(layer); i >= 0) m_AnimObj->Play(state, i);
        engine::AltText::Set(m_AnimObj->Owner(), data ? Str(arrow.inWords, row.IsMine ? " あなた" : "") : "---- ここまで落札圏内 ----");
    }
    bool isHeld = data && !data->IsBlank;
    Write(m_Rank, !data ? "" : data->Rank > 999 ? "圏外" : std::to_string(data->Rank));
    Write(m_UserName, isHeld ? data->Name : "");
    Write(m_BidAmount, isHeld ? std::to_string(data->BidAmount) : "");
    Write(m_BidTime, isHeld && data->BidTime != DateTime::MinValue() ? data->BidTime.Format("yyyy/MM/dd HH:mm:ss") : "");
}

}  // namespace UIKaijuMarket

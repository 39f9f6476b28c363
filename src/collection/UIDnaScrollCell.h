// The list cell of a kaiju's DNA, or of the pieces of a hero's special attack, and its list.
#pragma once
#include "collection/DnaCellData.h"
#include "collection/ObjectCell.h"
#include "masterdata/enums/Chara.h"
#include "ui/widgets/SpriteSet.h"

namespace OutGame {

ENUM(DnaCellObject, NONE = -1, ICON, COMPATIBLE, TEXT, COUNT, NEW_MARK, DISABLE, USE, TARGET, SELECT, SELECT_BADGE, REMOVE,
     RARE_CHARA_PICKUP, FRAME, SPECIAL_MARK, NUM)

class UIDnaScrollCell : public ObjectCell<DnaCellData, DnaCellObject> {
    using Cell = ObjectCell<OutGame::DnaCellData, DnaCellObject>;
    COMPONENT(UIDnaScrollCell, Cell)
    using DnaCellData = OutGame::DnaCellData;
    using STATUS = CellStatus;
    using SCENE_TYPE = CellCountType;
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, SELECT_BADGE, DETAIL, NUM)

    UIDnaScrollCell();
    void SetUpCell(const Shared<DnaCellData>& changed_data) override;
    void Update_Disp() override;

    engine::Ref<engine::Image> ref_SpecialMark;

private:
    void SetUpCellDispData();
    void Update_DispStatus();
    UICommon::SpriteSet<SpecialType> m_SpecialIconSpr;
    UICommon::SpriteSet<CompatibilityType> m_CompatiSpr;
    UICommon::SpriteSet<Rarity> m_DnaRaritySpriteCtrl, m_PieceRaritySpriteCtrl;
};

class UIDnaScrollListView : public UICommon::UIScrollListView<DnaCellData> {
    COMPONENT(UIDnaScrollListView, UICommon::UIScrollListView<DnaCellData>)
};

}  // namespace OutGame

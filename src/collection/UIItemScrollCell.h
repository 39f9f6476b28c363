// The list cell of an item or a skill seed, and its list.
#pragma once
#include "collection/ItemCellData.h"
#include "collection/ObjectCell.h"
#include "masterdata/enums/Chara.h"
#include "ui/widgets/SpriteSet.h"

namespace OutGame {

ENUM(ItemCellObject, NONE = -1, ICON, TEXT, COUNT, COUNT_UNIT, NEW_MARK, DISABLE, USE, TARGET, SELECT, SELECT_BADGE, REMOVE, NUM)

class UIItemScrollCell : public ObjectCell<ItemCellData, ItemCellObject> {
    using Cell = ObjectCell<OutGame::ItemCellData, ItemCellObject>;
    COMPONENT(UIItemScrollCell, Cell)
    using ItemCellData = OutGame::ItemCellData;
    using SkillSeedItem = OutGame::SkillSeedItem;
    using STATUS = CellStatus;
    using SCENE_TYPE = CellCountType;
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, SELECT, DETAIL, NUM)

    UIItemScrollCell();
    void SetUpCell(const Shared<ItemCellData>& changed_data) override;
    void Update_Disp() override;

    engine::Ref<engine::Image> m_CompatibilityImage, m_RarityFrameImage;

private:
    void SetUpCellDispData();
    void Update_DispCount();
    void Update_DispStatus();
    CellStatus m_Status = CellStatus::NONE;  // that shows
    UICommon::SpriteSet<CompatibilityType> m_CompatibilitySpriteCtrl;
    UICommon::SpriteSet<ItemRarity> m_ItemRaritySpriteCtrl;
};

class UIItemScrollListView : public UICommon::UIScrollListView<ItemCellData> {
    COMPONENT(UIItemScrollListView, UICommon::UIScrollListView<ItemCellData>)
    void SetStencil(int index) override;
    engine::Ref<engine::Image> ref_StencilBase;  // the mask, where it is not the viewport's own image
};

}  // namespace OutGame

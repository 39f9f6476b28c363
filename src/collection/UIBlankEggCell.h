// The list cell of a kind of blank eggs.
#pragma once
#include "collection/BlankEggCellData.h"
#include "collection/ObjectCell.h"
#include "ui/widgets/SpriteSet.h"
#include "ui/widgets/UIIcon.h"

namespace OutGame {

ENUM(BlankEggCellObject, NONE = -1, ICON, TEXT, COUNT, NEW_MARK, DISABLE, USE, CHARGE, SELECT, SELECT_BADGE, REMOVE, NUM)

class UIBlankEggCell : public ObjectCell<UIEggBlankCellData, BlankEggCellObject> {
    using Cell = ObjectCell<OutGame::UIEggBlankCellData, BlankEggCellObject>;
    COMPONENT(UIBlankEggCell, Cell)
    using UIEggBlankCellData = OutGame::UIEggBlankCellData;
    using STATUS = CellStatus;
    using SCENE_TYPE = CellCountType;
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, SELECT, DETAIL, NUM)

    void SetUpCell(const Shared<UIEggBlankCellData>& changed_data) override;
    void Update_Disp() override;

    engine::Ref<UICommon::UIIcon> m_GenerateCateory;
    engine::Ref<engine::Image> m_RarityFrameImage;
    engine::Ref<engine::Label> ref_Name, m_CostCaption, ref_CostStamina;

private:
    void SetUpCellDispData();
    UICommon::SpriteSet<ItemFrameColor> m_RaritySpriteCtrl{
        "UI/Common/Item/Materials/img_ui_Item_Egg_flame",
        {"img_ui_Item_Egg_flame_00", "img_ui_Item_Egg_flame_01", "img_ui_Item_Egg_flame_02", "img_ui_Item_Egg_flame_03"}};
};

// What kind of kaiju hatches from an egg; hidden when it can be any, or without an egg.
void ShowEggCategory(const engine::Ref<UICommon::UIIcon>& icon, Row<DB::DBBlankEgg> egg);

}  // namespace OutGame

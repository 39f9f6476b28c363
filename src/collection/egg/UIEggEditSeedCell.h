// The cell of one slot of the egg device, and the row of them.
#pragma once
#include "collection/ObjectCell.h"
#include "collection/egg/EggRules.h"
#include "engine/Animator.h"
#include "ui/widgets/SpriteSet.h"

enum class ItemFrameColor : int;
namespace UICommon {
class UIIcon;
}

namespace OutGame {

ENUM(EggSeedCellObject, NONE = -1, SKILL_SEED_ICON, RARITY_FRAME, GENERATE_CATEGORY, MUST_STAMINA, NUM)

class UIEggEditSeedCell : public ObjectCell<EggEditSeedCellData, EggSeedCellObject> {
    using Cell = ObjectCell<OutGame::EggEditSeedCellData, EggSeedCellObject>;
    COMPONENT(UIEggEditSeedCell, Cell)
    UIEggEditSeedCell();
    using Cell::SetUpCell;
    void SetUpCell(const Shared<EggEditSeedCellData>& data) override;
    void Update_Disp() override;
    void OnEnable() override;

    List<engine::Ref<UICommon::UIIcon>> ref_BlankEggIcons;
    engine::Ref<engine::Animator> ref_Animator, ref_UIGaugeAnimator;

private:
    void DispAnim() const;
    UICommon::SpriteSet<ItemFrameColor> m_FrameSprites;
};

class UIEggEditSeedScrollListView : public UICommon::UIScrollListView<EggEditSeedCellData> {
    COMPONENT(UIEggEditSeedScrollListView, UICommon::UIScrollListView<EggEditSeedCellData>)
    // Also keeps for the badge of the dock whether one is finished.
    void ShowSlots(const List<Shared<EggEditSeedCellData>>& slots, int stencil);
};

}  // namespace OutGame

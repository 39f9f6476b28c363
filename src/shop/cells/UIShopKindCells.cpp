#include "shop/cells/UIShopKindCells.h"

namespace OutGame {

DESCRIBE(UIShopItemCell) {}
DESCRIBE(UIShopDnaCell) {}
DESCRIBE(UIShopRecoveryCell) {}
DESCRIBE(UIShopOtherCell) {}

DESCRIBE(UIShopProductScrollListView) { FIELD(temp_CellPrefabList).Each<UIShopItemCell>(); }
DESCRIBE(UIShopDnaScrollListView) { FIELD(temp_CellPrefabList).Each<UIShopDnaCell>(); }
DESCRIBE(UIShopRecoveryScrollListView) { FIELD(temp_CellPrefabList).Each<UIShopRecoveryCell>(); }
DESCRIBE(UIShopOtherScrollListView) { FIELD(temp_CellPrefabList).Each<UIShopOtherCell>(); }

}  // namespace OutGame

#include "quest/widgets/UIQuestCostBtn.h"

namespace OutGame {

DESCRIBE(UIQuestCostBtn) { FIELD(Ref_Cost); }

DESCRIBE(UIQuestBattleDummy) { FIELD(ref_BtnList).Entries<BTN_KIND>(); }

}  // namespace OutGame

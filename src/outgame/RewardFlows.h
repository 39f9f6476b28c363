// What several screens do with rewards and purchases, from the first window to the last.
#pragma once
#include "outgame/Details.h"
#include "outgame/OutGameBase.h"

enum class RewardType : int;
namespace DB {
struct DBRewardDetail;
}
namespace UICommon {
struct IPresetBaseData;
class UISimpleDialog;
}  // namespace UICommon

namespace OutGame {

// What a reward is: a kaiju's own page, or the thing with the number that the player has; from DNA also to its kaiju, and back.
engine::Routine ShowDetail(Unit unit, RewardType kind, u64 id, DisplayType type);
engine::Routine ShowDetail(Unit unit, const UICommon::IPresetBaseData& reward, DisplayType type);
engine::Routine ShowDetail(Unit unit, Row<DB::DBRewardDetail> reward, DisplayType type);  // with the number that it brings

engine::Routine ShowLegal(OutGameBase::Holder<UICommon::UISimpleDialog> notice);

}  // namespace OutGame

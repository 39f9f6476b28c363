// What several screens do with rewards and purchases, from the first window to the last.
#pragma once
#include "outgame/Details.h"
#include "outgame/OutGameBase.h"

enum class RewardType : int;
namespace DB {
struct DBItem;
struct DBRewardDetail;
}  // namespace DB
namespace UICommon {
struct IPresetBaseData;
class UICharaGet;
class UIPossessionFullDialog;
class UISimpleDialog;
}  // namespace UICommon

namespace OutGame {

// What a reward is: a kaiju's own page, or the thing with the number that the player has; from DNA also to its kaiju, and back.
// With a `page` of that kaiju the way back from it leads past the DNA.
engine::Routine ShowDetail(Unit unit, RewardType kind, u64 id, DisplayType type, engine::Routine page = {});
engine::Routine ShowDetail(Unit unit, const UICommon::IPresetBaseData& reward, DisplayType type);
engine::Routine ShowDetail(Unit unit, Row<DB::DBRewardDetail> reward, DisplayType type);  // with the number that it brings

engine::Routine ShowItem(Unit unit, Row<DB::DBItem> item);  // without the number that the player has

// Before the number in such a detail is true: items and DNA are asked for once. False: the server client leads away.
engine::Wait<bool> FetchCount(RewardType kind);

// New kaiju, one after the other, each with its own cut; or the cut of that name alone, with what it shows in words.
// `last` runs before the last one goes.
engine::Routine ShowCharaGet(OutGameBase::Holder<UICommon::UICharaGet> window, List<Shared<CharaData>> kaiju, engine::Routine last = {});
engine::Routine ShowCharaGet(OutGameBase::Holder<UICommon::UICharaGet> window, std::string cutScene, std::string inWords);

// The player has no room for another kaiju. Leads to the Labo, where he can make some.
engine::Routine TellPossessionFull(PartOf<UICommon::UIPossessionFullDialog> window);

engine::Routine ShowLegal(OutGameBase::Holder<UICommon::UISimpleDialog> notice);

}  // namespace OutGame

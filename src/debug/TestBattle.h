// Where a battle ends that a developers' tool has started, and what it shows more than others.
#pragma once
#include "engine/SceneObject.h"

namespace Test {

inline Prop<bool> IsTestBattle;          // it leads back to the tools instead of home
inline Prop<bool> StartFromQuestSelect;  // to the selector of quests, else to the hub
void ReturnToTools();
void AddBattleTools(const engine::Ref<engine::SceneObject>& canvas);  // the debug window; nothing in other battles

}  // namespace Test

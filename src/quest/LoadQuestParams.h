// The templates of quests by their ids, ready to be read. Ids without a template, or with one that can't be played, are left out.
#pragma once
#include "engine/OrderedMap.h"
#include "engine/Routine.h"
#include "engine/SceneObject.h"
#include "quest/start/QuestParamPfb.h"

using QuestParams = OrderedMap<u64, engine::Ref<QuestParamPfb>>;

// They stand below `parent`, and go with it.
engine::Wait<QuestParams> LoadQuestParams(List<u64> questIds, engine::Ref<engine::SceneObject> parent);

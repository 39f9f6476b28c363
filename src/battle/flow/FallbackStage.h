// The stage of a battle that was begun without one, as when its scene is opened by itself.
#pragma once
#include "engine/Object.h"

class StageParam;

engine::Ref<StageParam> LoadFallbackStage();  // none: it can't be used, and the log says why

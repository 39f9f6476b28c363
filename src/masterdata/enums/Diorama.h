// The kinds of diorama parts, and the scenes by which they are filtered.
#pragma once
#include "engine/Enum.h"

ENUM(DioramaItemType, None = 0, Base, Character, Pose, Object, Effect, PlacementData, PointLight, PostEffect, Num);
ENUM(DioramaCategory, None = 0, Wilderness, City, Grassland, Snowfield, Volcano, Nightfall, Night, StageEffect, AttackEffect, HitEffect,
     Space, Num);

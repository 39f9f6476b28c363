// The sounds of buttons: PlaySE(SYSTEM_SE::SELECT).
#pragma once
#include "engine/Enum.h"

ENUM(SYSTEM_SE, DECIDE = 0, CANCEL, SELECT, NUM)
void PlaySE(SYSTEM_SE se);

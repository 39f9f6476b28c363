// Tones of one group are loaded and released together.
#pragma once
#include "engine/Enum.h"

namespace Sound {
ENUM(GROUP, NONE = 0, BGM, JINGLE, VOICE, STATIC, TITLE, HOME, MARKET, BATTLE, NUM);
}

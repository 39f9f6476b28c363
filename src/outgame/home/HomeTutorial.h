// The pieces of the tutorial that begin on the home screen. Each points at a button, whose screen opens when its script ends.
#pragma once
#include <functional>
#include <optional>

#include "outgame/ScreenKind.h"
#include "outgame/home/UIMainHome.h"

namespace OutGame {

struct HomeTutorial {
    const char* m_Cursor;
    UIMainHome::BTN_KIND m_Button;
    OutGameDef::SCREEN_KIND m_Screen;
    bool m_IsSounded = false;
    bool m_GoesOn = false;  // the script doesn't end here: from its first wait point it leads through that screen
};

// Starts the piece that is due, or none. The panel slides in before it.
std::optional<HomeTutorial> BeginHomeTutorial(UIMainHome& panel, const std::function<void()>& slideIn);

}  // namespace OutGame

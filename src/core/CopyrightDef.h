// The copyright and licence notices of the credits window.
#pragma once
#include <array>
#include <string>

#include "engine/Enum.h"

struct CopyrightDef {
    // In the order of display: the game's own notice, then those of the packages and of the font.
    MEMBER_ENUM(CopyrightKind, Company = 0, CrashReport, WebView, HyperText, LocalNotification, MessagePack, ZipArchive, Font, NUM);

    static const std::array<const char*, 8> S_COPYRIGHTS;  // by CopyrightKind
    static const std::string s_Copyright;                  // all of them, each followed by four line breaks
};

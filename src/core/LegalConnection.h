// The web pages that the game links to, opened in the device's browser. Their addresses are settings.
#pragma once
#include "engine/Enum.h"

namespace OutGame {

class LegalConnection {
public:
    MEMBER_ENUM(LEGAL_URL, NONE = -1, TERMS_OF_SERVICE, PRIVACY_POLICY, FAQ_SUPPORT, FAQ_QUALITY, NUM)
    void Connection(LEGAL_URL legal) const;
};

}  // namespace OutGame

// Opening a session, and the day's bonuses.
#pragma once
#define API_FAMILY "net/api/login.inc"
#include "net/api/Family.inc"

class LoginApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestLoginGetResourceUrl();
    void RequestLoginNance();
    engine::Routine RequestLogin();
    void RequestLoginBonus();

#include "net/api/Answers.inc"
};

// What serves several screens: transaction numbers, the date line, banners, and moving to another device.
#pragma once
#define API_FAMILY "net/api/common.inc"
#include "net/api/Family.inc"

class CommonApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestGetTransaction();
    void RequestDateLineUpdate();
    void RequestGetBanner();
    void RequestSetMoveAccount(const std::string& pass);
    void RequestExecMoveAccount(u64 playerCode, const std::string& pass);

#include "net/api/Answers.inc"
};

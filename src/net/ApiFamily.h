// What the families of operations (net/api/<Family>Api.h) share: each sends its requests through the one gateway.
#pragma once
#include <string>

#include "engine/Values.h"

class GameNetworkMgr;
struct NetworkParts;
struct RequestOptions;
namespace webif::common {
struct Request;
}

class ApiFamily {
public:
    ApiFamily(GameNetworkMgr* net, NetworkParts* parts) : m_Net(net), m_Parts(parts) {}

protected:
    // Sends a request record, or has it answered on the device (net/ApiFamily_Send.h).
    template <class T>
    void Send(T request);
    template <class T>
    void Send(T request, RequestOptions options);
    void SendNothing(const std::string& why, bool goesOn = false);
    static Text AdvertisingId();

    GameNetworkMgr* const m_Net;
    NetworkParts* const m_Parts;

private:
    template <class T>
    void AnswerOffline(const T& request, RequestOptions options);
    void FillCommon(webif::common::Request& request) const;
};

#include "net/Answers.h"

#include "net/GameNetworkMgr_Send.h"

struct Answers::Slots {
#define API(family, name, slot, twice) Shared<webif::family::name::Response> slot;
#include "net/Apis.inc"
};
Answers::Answers() : m_Slots(std::make_shared<Slots>()) {}

#define API(family, name, slot, twice)                                                     \
    Shared<webif::family::name::Response>& Answers::slot() const { return m_Slots->slot; } \
    const Shared<webif::family::name::Response>& GameNetworkMgr::slot() const { return m_Parts->answers.slot(); }
#include "net/Apis.inc"

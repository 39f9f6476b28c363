#include "net/Answers.h"

struct Answers::Slots {
#define API(family, name, slot, twice) Shared<webif::family::name::Response> slot;
#include "net/Apis.inc"
};
Answers::Answers() : m_Slots(std::make_shared<Slots>()) {}

#define API(family, name, slot, twice) \
    Shared<webif::family::name::Response>& Answers::slot() const { return m_Slots->slot; }
#include "net/Apis.inc"

// The last answer of each operation: none before the first one. Only the request code writes here.
#pragma once
#include <memory>

#include "engine/Values.h"

#define API(family, name, slot, twice) \
    namespace webif::family::name {    \
    struct Request;                    \
    struct Response;                   \
    }
#include "net/Apis.inc"

class Answers {
public:
    Answers();
#define API(family, name, slot, twice)                   \
    Shared<webif::family::name::Response>& slot() const; \
    Shared<webif::family::name::Response>& To(const webif::family::name::Request&) const { return slot(); }
#include "net/Apis.inc"

private:
    struct Slots;  // all at once they would cost each including file a second to compile
    std::shared_ptr<Slots> m_Slots;
};

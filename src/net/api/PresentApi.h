// The present box.
#pragma once
// Declares the calls for listing the presents and for fetching some by id.
#define API_FAMILY "net/api/present.inc"
#include "net/api/Family.inc"

class PresentApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestPresentList();
    void RequestGetPresent(const List<u64>& getPresentIdList);

#include "net/api/Answers.inc"
};

// The item bag.
#pragma once
#define API_FAMILY "net/api/item.inc"
#include "net/api/Family.inc"

class ItemApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestItemList();
    void RequestItemUse(u64 item_id);

#include "net/api/Answers.inc"
};

#include "net/api/ItemApi.h"
#include "net/ApiFamily_Send.h"
#include "net/api/item.h"

using namespace webif::item;

void ItemApi::RequestItemList() { Send(item_list::Request()); }

void ItemApi::RequestItemUse(u64 item_id) {
    item_use::Request request;
    request.item_id = item_id;
    request.item_num = 1;
    Send(request, {.codes = {::ResultCode::E9005}});
}

/*
 * Builds the two requests of the present box and hands them to Send.
 */
#include "net/api/PresentApi.h"
#include "net/ApiFamily_Send.h"
#include "net/Records.h"
#include "net/api/present.h"

using namespace webif::present;

void PresentApi::RequestPresentList() { Send(present_list::Request()); }

void PresentApi::RequestGetPresent(const List<u64>& getPresentIdList) {
    using Request = get_present::Request;
    // An empty list goes out only in offline mode; otherwise SendNothing takes its place and no
    // request is built.
    if (getPresentIdList.empty() && !m_Net->IsOfflineMode()) return SendNothing("getPresentIdList==null or getPresentIdList.Count <= 0");
    Request request;
    request.present_get_list = RecordsOf(getPresentIdList, &Request::present_get_list_t::present_id);
    Send(request, {.codes = {::ResultCode::E0301}});
}

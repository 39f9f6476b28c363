// The phase of the service's life, as far as the server's answers have told it. Each start begins in service.
#pragma once
#include "engine/DateTime.h"
#include "engine/Enum.h"

class ServiceEndStatus {
public:
    MEMBER_ENUM(StausIndex, OnService = 0, ServiceEnded, RefundEnded, Num);

    // End of the refund period, in the device's local time: the setting "refund_date".
    static DateTime RefundDate();

    static bool IsOver() { return m_StausIndex != StausIndex::OnService; }
    // One phase only.
    static bool IsServiceEnded() { return m_StausIndex == StausIndex::ServiceEnded; }
    static bool IsRefundEnded() { return m_StausIndex == StausIndex::RefundEnded; }

    static void SetStatus(StausIndex idx);  // other values than the three phases are ignored

private:
    static inline StausIndex m_StausIndex = StausIndex::OnService;
};

#include "core/ServiceEndStatus.h"

#include "core/SerializableDateTime.h"
#include "core/Settings.h"
#include "engine/Log.h"
#include "engine/World.h"

static const engine::ResetHook reset([] { ServiceEndStatus::SetStatus(ServiceEndStatus::StausIndex::OnService); });

DateTime ServiceEndStatus::RefundDate() {
    constexpr const char* standard = "2021/08/31 12:00:00";
    SerializableDateTime date;
    std::string text = Settings::Get("refund_date", standard);
    if (!SerializableDateTime::TryParse(text, date)) {
        Log::Warning("refund_date is no date: ", text);
        SerializableDateTime::TryParse(standard, date);
    }
    return date.DateTime();
}

void ServiceEndStatus::SetStatus(StausIndex idx) {
    if (idx >= StausIndex::OnService && idx < StausIndex::Num) m_StausIndex = idx;
}

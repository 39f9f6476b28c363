// The player's own account: name, profile, led steps and notices.
#pragma once
#include "engine/OrderedMap.h"
#include "masterdata/enums/TutorialStep.h"
#include "net/api/enums.h"
#define API_FAMILY "net/api/account.inc"
#include "net/api/Family.inc"

class AccountApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestUserInfo();
    void RequestNameEdit(const std::string& userName);
    void RequestProfileEdit(const std::string& userProfile);
    void RequestTutorialStep(TutorialStep step, u64 targetCount = 0);
    void RequestPushNoticeSetting(const OrderedMap<PushSettingNo, bool>& settingList);
    void RequestWarningBrowsing();

#include "net/api/Answers.inc"
};

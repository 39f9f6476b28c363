// Saved dioramas and their parts. Once the service has ended they live on the device.
#pragma once
#define API_FAMILY "net/api/diorama.inc"
#include "net/api/Family.inc"

namespace User {
class UserDioramaData;
}

class DioramaApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestDioramaHome();
    void RequestDioramaItemList();
    void RequestDioramaGetDetail(u64 saveNo);
    void RequestDioramaSave(u64 saveNo, const Shared<User::UserDioramaData>& userDioramaData);
    void RequestDioramaCopy(u64 fromSaveNo, u64 toSaveNo);
    void RequestDioramaNameEdit(u64 saveNo, const std::string& dioramaName);
    void RequestDioramaDioramaLock(bool isRegister, u64 saveNo);
    void RequestDioramaRemove(u64 saveNo);

#include "net/api/Answers.inc"
};

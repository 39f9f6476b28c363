// Saved dioramas and their parts. Once the service has ended they live on the device.
#include "core/ServiceEndStatus.h"
#include "masterdata/DBDiorama.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/diorama.h"
#include "player/UserDiorama.h"
#include "player/UserParam.h"
#include "player/localsave/LocalDiorama.h"

using User::UserDioramaData;

namespace {

// The requests below ask this before they look at offline mode, so once either end is reached the
// device's data is used even offline.
bool IsOnDevice() { return ServiceEndStatus::IsServiceEnded() || ServiceEndStatus::IsRefundEnded(); }

}  // namespace

void GameNetworkMgr::RequestDioramaHome() {
    if (IsOnDevice()) m_ResDioramaHome = LocalDiorama().HomeLoad();
    else if (IsOfflineMode()) DebugDioramaHome();
    else Send(webif::diorama::home::Request(), m_ResDioramaHome);
}

void GameNetworkMgr::RequestDioramaItemList() {
    if (IsOnDevice()) m_ResDioramaItemList = LocalDiorama().ItemListLoad();
    else if (IsOfflineMode()) DebugDioramaItemList();
    else Send(webif::diorama::item_list::Request(), m_ResDioramaItemList);
}

// On the device and on the server saveNo picks the diorama. Offline it is not used, and any number
// gives the same test layout.
void GameNetworkMgr::RequestDioramaGetDetail(u64 saveNo) {
    if (IsOnDevice()) {
        m_ResDioramaGetDetail = LocalDiorama().DetailLoad(saveNo);
        return;
    }
    if (IsOfflineMode()) return DebugDioramaGetDetail();
    webif::diorama::get_detail::Request request;
    request.save_data_no = saveNo;
    Send(request, m_ResDioramaGetDetail);
}

void GameNetworkMgr::RequestDioramaSave(u64 saveNo, const Shared<UserDioramaData>& userDioramaData) {
    // Missing data is logged and dropped before any of the three ways of saving is chosen, since
    // each of them needs it.
    if (!userDioramaData) return Log::Error("useDioramaData=null");
    // The lambda holds the shared pointer, so the data outlives this call. It is not a deep copy:
    // if the diorama is edited before the lambda runs, the edited state is what gets saved.
    auto keep = [saveNo, userDioramaData] { LocalDiorama().Save(saveNo, *userDioramaData); };
    if (IsOnDevice()) return keep();
    if (IsOfflineMode()) return User::UserParam::I()->SetDebugUserDioramaData(userDioramaData);
    webif::diorama::save::Request request;
    request.save_data_no = saveNo;
    request.base_diorama_item_id = userDioramaData->GetBaseId();
    // The base item is sent in any case, but cameras go along only when there is an arrangement
    // list. A list that exists but is empty still passes this test.
    if (!userDioramaData->m_ArrangementDataList.IsNone()) {
        request.arrangements = decltype(request.arrangements)::Empty();
        for (auto& a : userDioramaData->m_ArrangementDataList) AddRecord(request.arrangements) = ToRecord(*a);
        request.cameras = decltype(request.cameras)::Empty();
        for (auto& c : userDioramaData->m_CameraDataList) AddRecord(request.cameras) = ToRecord(*c);
    }
    Send(request, m_ResDioramaSave);
    // The local version of the edit is left here after sending. Copy, rename, lock and remove
    // assign the same member, so it holds the edit of the last of these requests, not a queue of
    // them.
    m_OnRefundEnd = keep;
}

void GameNetworkMgr::RequestDioramaCopy(u64 fromSaveNo, u64 toSaveNo) {
    // Everything is captured by value, because the lambda may run long after the arguments are
    // gone.
    auto keep = [=] { LocalDiorama().Copy(fromSaveNo, toSaveNo); };
    if (IsOnDevice()) return keep();
    if (IsOfflineMode()) return;
    webif::diorama::copy::Request request;
    request.from_save_data_no = fromSaveNo;
    request.to_save_data_no = toSaveNo;
    Send(request, m_ResDioramaCopy);
    m_OnRefundEnd = keep;
}

void GameNetworkMgr::RequestDioramaNameEdit(u64 saveNo, const std::string& dioramaName) {
    // Capturing by value also copies the name, although the parameter is a reference, so the
    // caller's string need not live on.
    auto keep = [=] { LocalDiorama().NameEdit(saveNo, dioramaName); };
    if (IsOnDevice()) return keep();
    if (IsOfflineMode()) return;
    webif::diorama::name_edit::Request request;
    request.save_data_no = saveNo;
    request.diorama_name = dioramaName;
    Send(request, m_ResDioramaNameEdit, {::ResultCode::E9003});
    m_OnRefundEnd = keep;
}

// The flag comes before the save number here, but LocalDiorama::Lock takes them the other way
// round.
void GameNetworkMgr::RequestDioramaDioramaLock(bool isRegister, u64 saveNo) {
    auto keep = [=] { LocalDiorama().Lock(saveNo, isRegister); };
    if (IsOnDevice()) return keep();
    if (IsOfflineMode()) return;
    webif::diorama::diorama_lock::Request request;
    request.is_register = isRegister;
    request.save_data_no = saveNo;
    Send(request, m_ResDioramaDioramaLock);
    m_OnRefundEnd = keep;
}

void GameNetworkMgr::RequestDioramaRemove(u64 saveNo) {
    auto keep = [=] { LocalDiorama().Remove(saveNo); };
    if (IsOnDevice()) return keep();
    if (IsOfflineMode()) {
        // Offline the diorama is taken out of the home list in memory. Without that list the call
        // ends with no answer made. With it an answer follows even when no entry has this number.
        if (!m_ResDioramaHome) return;
        auto& list = m_ResDioramaHome->result->diorama_info;
        auto it = std::find_if(list.begin(), list.end(), [saveNo](auto& d) { return d->diorama_save_no == saveNo; });
        if (it != list.end()) list.erase(it);
        return NewRecord(m_ResDioramaRemove);
    }
    webif::diorama::remove::Request request;
    request.save_data_no = saveNo;
    Send(request, m_ResDioramaRemove);
    m_OnRefundEnd = keep;
}

// ---- Offline: made once, then kept

void GameNetworkMgr::DebugDioramaHome() {
    // Keeping the first list lets a removal last: made anew, it would bring the removed diorama
    // back.
    if (m_ResDioramaHome) return;
    auto& list = NewAnswer(m_ResDioramaHome).diorama_info;
    // Four saves are made, numbered 2 to 5. Number 2 shows item 10000002, and number 4 is the only
    // locked one.
    for (u64 no = 2; no <= 5; ++no) {
        auto& info = AddRecord(list);
        info.diorama_save_no = no;
        AddRecord(info.display_diorama_item) = {10000000 + no};
        info.diorama_name = Str("セーブデータ_", no);
        info.created_date = GetDateTimeNow().ToNumber();
        info.is_locked = no == 4;
    }
}

void GameNetworkMgr::DebugDioramaItemList() {
    if (m_ResDioramaItemList) return;
    auto& list = NewAnswer(m_ResDioramaItemList).item_list;
    for (auto item : GameDataMgr::I()->GetDBDioramaItemList()) {
        // Bases and poses are owned once, and every other type five times.
        bool isSingle = item->m_Type == DioramaItemType::Base || item->m_Type == DioramaItemType::Pose;
        AddRecord(list) = {item->m_Id, isSingle ? 1u : 5u};
    }
}

// Builds a layout from whatever the master data offers: for each type in the list, the first item
// of that type. A type named twice gives the same item twice, and a type without items adds
// nothing, so there are at most seven arrangements.
Shared<UserDioramaData> GameNetworkMgr::GetTestDioramaData() const {
    using enum DioramaItemType;
    auto diorama = Shared<UserDioramaData>::Make();
    diorama->m_ArrangementDataList = decltype(diorama->m_ArrangementDataList)::Empty();
    for (auto type : {Base, Character, Character, Object, Object, Effect, Effect})
        for (auto item : GameDataMgr::I()->GetDBDioramaItemList()) {
            if (item->m_Type != type) continue;
            // Only characters have poses. The first pose is used, or 0 when the item has none or
            // is of another type.
            auto poses = type == Character ? GameDataMgr::I()->GetPoseDioramaItemList(item->m_Id) : List<Row<DB::DBDioramaItem>>();
            u64 pose = poses.empty() ? 0 : poses[0]->m_Id;
            AddRecord(diorama->m_ArrangementDataList) = {item->m_Id, pose, 1, 2, 3, -4, -5, -6, 1, 8, 9, 10, 11, 1};
            // This ends the search through the items, not the walk over the types.
            break;
        }
    AddRecord(diorama->m_CameraDataList) = {1, 125, 20, 20, 0, 45, 0, 1, 1, 0, {}};
    return diorama;
}

void GameNetworkMgr::DebugDioramaGetDetail() {
    if (m_ResDioramaGetDetail) return;
    auto test = GetTestDioramaData();
    auto& detail = AddRecord(NewAnswer(m_ResDioramaGetDetail).diorama_details);
    // ToRecord is the same conversion that RequestDioramaSave uses, so the test layout arrives in
    // the form in which a diorama is sent.
    for (auto& a : test->m_ArrangementDataList) AddRecord(detail.arrangements) = ToRecord(*a);
    for (auto& c : test->m_CameraDataList) AddRecord(detail.cameras) = ToRecord(*c);
}

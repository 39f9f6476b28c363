// Owned diorama parts and the diorama that is being viewed.
#include "engine/Convert.h"
#include "engine/Log.h"
#include "masterdata/DBDiorama.h"
#include "masterdata/GameDataMgr.h"
#include "net/api/diorama.h"
#include "player/UserDiorama.h"
#include "player/UserParam.h"
#include "player/localsave/LocalDiorama.h"

namespace User {

int UserParam::GetDioramaItemNum(u64 itemId) const {
    auto item = m_UserDioramaItemList.Get(itemId);
    return item ? item->ItemNum : 0;
}
std::vector<Shared<UserDioramaItem>> UserParam::GetPoseDioramaItem(u64 charaDioramaId) const {
    std::vector<Shared<UserDioramaItem>> poses;
    for (auto& [id, item] : m_UserDioramaItemList) {
        auto& row = *item->DioramaItem;
        if (row.m_Type == DioramaItemType::Pose && row.m_ConditionDioramaItemId == charaDioramaId && item->ItemNum > 0)
            poses.push_back(item);
    }
    return poses;
}
u64 UserParam::GetDefaultBaseid() const {
    for (auto& [id, item] : m_UserDioramaItemList)
        if (item->DioramaItem->m_Type == DioramaItemType::Base) return id;
    return 0;
}

void UserParam::SetUserDioramaItem(const Shared<webif::diorama::item_list::Response>& response) {
    if (!response || !response->result || response->result->item_list.IsNone()) return Log::Error("resItemList=null");
    m_UserDioramaItemList.Clear();
    for (auto& entry : response->result->item_list) {
        auto row = GameDataMgr::I()->GetDBDioramaItem(entry->diorama_item_id);
        if (!row) {
            Log::Error("dioramaItem=null");
            continue;
        }
        auto item = Shared<UserDioramaItem>::Make();
        item->DioramaItem = row;
        item->ItemNum = LowInt(entry->item_num);
        if (!m_UserDioramaItemList.Add(row->m_Id, item)) Log::Error("すでに存在しているUID:", row->m_Id);
    }
    if (LocalDiorama::FollowsServer()) LocalDiorama().ItemListSave(m_UserDioramaItemList);
}

void UserParam::ResetUserDioramaData() { m_UserDioramaData = Shared<User::UserDioramaData>::Make(); }

void UserParam::SetUserDioramaData(const Shared<webif::diorama::get_detail::Response>& response) {
    ResetUserDioramaData();
    auto& data = *m_UserDioramaData;
    data.m_ArrangementDataList = List<Shared<User::UserDioramaData::ArrangementData>>::Empty();
    data.m_CameraDataList = List<Shared<User::UserDioramaData::CameraData>>::Empty();
    if (!response || !response->result) return;
    if (response->result->diorama_details.size() == 1) {
        auto& detail = *response->result->diorama_details[0];
        if (detail.diorama_info.size() == 1) {
            data.m_DioramaSaveNo = detail.diorama_info[0]->diorama_save_no;
            data.m_DioramaName = detail.diorama_info[0]->diorama_name;
        }
        for (auto& a : detail.arrangements)
            data.m_ArrangementDataList.push_back(Shared<User::UserDioramaData::ArrangementData>::Make(FromRecord(*a)));
        for (auto& c : detail.cameras) data.m_CameraDataList.push_back(Shared<User::UserDioramaData::CameraData>::Make(FromRecord(*c)));
    }
    if (LocalDiorama::FollowsServer()) LocalDiorama().DetailSave(*response);
}

}  // namespace User

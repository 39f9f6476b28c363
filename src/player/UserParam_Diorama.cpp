// Owned diorama parts and the diorama that is being viewed.
#include "core/ServiceEndStatus.h"
#include "engine/Convert.h"
#include "engine/Log.h"
#include "masterdata/DBDiorama.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"
#include "net/api/diorama.h"
#include "player/UserDiorama.h"
#include "player/UserParam.h"
#include "player/localsave/LocalSave.h"

namespace User {

u64 UserDioramaData::GetBaseId() const {
    for (auto& part : m_ArrangementDataList) {
        auto item = GameDataMgr::I()->GetDBDioramaItem(part->m_DioramaItemId);
        if (item && item->m_Type == DioramaItemType::Base) return item->m_Id;
    }
    return 0;
}
int UserDioramaData::GetArrangementItemNum(u64 itemId) const {
    return static_cast<int>(std::count_if(m_ArrangementDataList.begin(), m_ArrangementDataList.end(), [&](auto& part) { return part->m_DioramaItemId == itemId; }));
}

int UserParam::GetDioramaItemNum(u64 itemId) const {
    auto item = m_UserDioramaItemList.Get(itemId);
    return item ? item->ItemNum : 0;
}
std::vector<Shared<UserDioramaItem>> UserParam::GetPoseDioramaItem(u64 charaDioramaId) const {
    std::vector<Shared<UserDioramaItem>> poses;
    for (auto& [id, item] : m_UserDioramaItemList) {
        auto& row = *item->DioramaItem;
        if (row.m_Type == DioramaItemType::Pose && row.m_ConditionDioramaItemId == charaDioramaId && item->ItemNum > 0) poses.push_back(item);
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
    // What is owned stays usable when the service has ended.
    bool isRunning = !ServiceEndStatus::IsServiceEnded() && !ServiceEndStatus::IsRefundEnded();
    if (isRunning && !GameNetworkMgr::I()->IsOfflineMode()) LocalSave::I()->LocalDioramaItemListSave(m_UserDioramaItemList);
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
        for (auto& a : detail.arrangements) {
            data.m_ArrangementDataList.push_back(Shared<User::UserDioramaData::ArrangementData>::Make(User::UserDioramaData::ArrangementData{
                a->diorama_item_id, a->pose_diorama_item_id, a->coordinate_x, a->coordinate_y, a->coordinate_z, a->rotation_x, a->rotation_y,
                a->rotation_z, a->rotation_w, a->neck_rotation_x, a->neck_rotation_y, a->neck_rotation_z, a->neck_rotation_w, a->scale}));
        }
        for (auto& c : detail.cameras) {
            auto camera = Shared<User::UserDioramaData::CameraData>::Make(User::UserDioramaData::CameraData{
                c->camera_no, c->coordinate_x, c->coordinate_y, c->coordinate_z, c->rotation_x, c->rotation_y, c->rotation_z, c->rotation_w, c->angle,
                c->post_effect_type, {}});
            if (!c->post_effect_param_list.IsNone()) camera->m_PostEffectParamList = List<int>::Empty();
            for (auto& p : c->post_effect_param_list) camera->m_PostEffectParamList.push_back(p->post_effect_param);
            data.m_CameraDataList.push_back(camera);
        }
    }
    if (!GameNetworkMgr::I()->IsOfflineMode()) LocalSave::I()->LocalDioramaDetailSave(*response);
}

}  // namespace User

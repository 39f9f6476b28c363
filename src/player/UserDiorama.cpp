#include "player/UserDiorama.h"

#include "masterdata/DBDiorama.h"
#include "masterdata/GameDataMgr.h"
#include "net/Records.h"
#include "net/api/diorama.h"

namespace User {

u64 UserDioramaData::GetBaseId() const {
    for (auto& part : m_ArrangementDataList) {
        auto item = GameDataMgr::I()->GetDBDioramaItem(part->m_DioramaItemId);
        if (item && item->m_Type == DioramaItemType::Base) return item->m_Id;
    }
    return 0;
}
int UserDioramaData::GetArrangementItemNum(u64 itemId) const {
    return static_cast<int>(std::count_if(m_ArrangementDataList.begin(), m_ArrangementDataList.end(),
                                          [&](auto& part) { return part->m_DioramaItemId == itemId; }));
}

webif::diorama::arrangements_t ToRecord(const UserDioramaData::ArrangementData& a) {
    return {a.m_DioramaItemId, a.m_PoseDioramaItemId, a.m_CoodinateX,    a.m_CoodinateY, a.m_CoodinateZ,
            a.m_RotationX,     a.m_RotationY,         a.m_RotationZ,     a.m_RotationW,  a.m_NeckRotationX,
            a.m_NeckRotationY, a.m_NeckRotationZ,     a.m_NeckRotationW, a.m_Scale};
}
UserDioramaData::ArrangementData FromRecord(const webif::diorama::arrangements_t& a) {
    return {a.diorama_item_id, a.pose_diorama_item_id, a.coordinate_x,    a.coordinate_y, a.coordinate_z,
            a.rotation_x,      a.rotation_y,           a.rotation_z,      a.rotation_w,   a.neck_rotation_x,
            a.neck_rotation_y, a.neck_rotation_z,      a.neck_rotation_w, a.scale};
}

webif::diorama::cameras_t ToRecord(const UserDioramaData::CameraData& c) {
    webif::diorama::cameras_t to{c.m_CameraNo,
                                 c.m_CoodinateX,
                                 c.m_CoodinateY,
                                 c.m_CoodinateZ,
                                 c.m_RotationX,
                                 c.m_RotationY,
                                 c.m_RotationZ,
                                 c.m_RotationW,
                                 c.m_Angle,
                                 c.m_PostEffectType,
                                 {},
                                 0};
    to.post_effect_param_list = decltype(to.post_effect_param_list)::Empty();
    for (int value : c.m_PostEffectParamList) AddRecord(to.post_effect_param_list) = {value};
    return to;
}
UserDioramaData::CameraData FromRecord(const webif::diorama::cameras_t& c) {
    UserDioramaData::CameraData to{c.camera_no,
                                   c.coordinate_x,
                                   c.coordinate_y,
                                   c.coordinate_z,
                                   c.rotation_x,
                                   c.rotation_y,
                                   c.rotation_z,
                                   c.rotation_w,
                                   c.angle,
                                   c.post_effect_type,
                                   {}};
    if (!c.post_effect_param_list.IsNone()) to.m_PostEffectParamList = List<int>::Empty();
    for (auto& p : c.post_effect_param_list) to.m_PostEffectParamList.push_back(p->post_effect_param);
    return to;
}

}  // namespace User

// Owned diorama parts, and one saved diorama in detail.
#pragma once
#include "engine/Values.h"

namespace DB {
struct DBDioramaItem;
}
namespace webif::diorama {
struct arrangements_t;
struct cameras_t;
}  // namespace webif::diorama

namespace User {

class UserDioramaItem {
public:
    Row<DB::DBDioramaItem> DioramaItem;
    int ItemNum = 0;
};

// Numbers are the editor's values times 10000, cut toward zero.
class UserDioramaData {
public:
    struct ArrangementData {
        u64 m_DioramaItemId = 0, m_PoseDioramaItemId = 0;  // a figure's pose, 0 for none
        int m_CoodinateX = 0, m_CoodinateY = 0, m_CoodinateZ = 0;
        int m_RotationX = 0, m_RotationY = 0, m_RotationZ = 0, m_RotationW = 0;
        int m_NeckRotationX = 0, m_NeckRotationY = 0, m_NeckRotationZ = 0, m_NeckRotationW = 0;
        int m_Scale = 0;
    };
    struct CameraData {
        u64 m_CameraNo = 0;
        int m_CoodinateX = 0, m_CoodinateY = 0, m_CoodinateZ = 0;
        int m_RotationX = 0, m_RotationY = 0, m_RotationZ = 0, m_RotationW = 0;
        int m_Angle = 0;
        u64 m_PostEffectType = 0;
        List<int> m_PostEffectParamList;
    };

    u64 GetBaseId() const;                        // of the ground it stands on; 0 without one
    int GetArrangementItemNum(u64 itemId) const;  // how often a part is placed

    u64 m_DioramaSaveNo = 1;
    std::string m_DioramaName;
    List<Shared<ArrangementData>> m_ArrangementDataList;
    List<Shared<CameraData>> m_CameraDataList;
};

// Between the editor's records and the server's.
webif::diorama::arrangements_t ToRecord(const UserDioramaData::ArrangementData& a);
webif::diorama::cameras_t ToRecord(const UserDioramaData::CameraData& c);
UserDioramaData::ArrangementData FromRecord(const webif::diorama::arrangements_t& a);
UserDioramaData::CameraData FromRecord(const webif::diorama::cameras_t& c);

}  // namespace User

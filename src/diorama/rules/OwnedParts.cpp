#include "diorama/rules/OwnedParts.h"

#include "core/Global.h"
#include "masterdata/GameDataMgr.h"
#include "player/UserParam.h"

namespace Diorama {

int PlacedNum(const User::UserDioramaData& diorama, DioramaItemType type) {
    return static_cast<int>(std::ranges::count_if(diorama.m_ArrangementDataList, [type](auto& part) {
        auto item = GameDataMgr::I()->GetDBDioramaItem(part->m_DioramaItemId);
        return item && item->m_Type == type;
    }));
}

List<Shared<OutGame::DioramaItemCellData>> OwnedParts(DioramaItemType type, const User::UserDioramaData* placed) {
    auto* player = User::UserParam::I();
    // A stage replaces the one before, so there is always place for it.
    bool isPutMax =
        placed && type != DioramaItemType::Base && static_cast<u64>(PlacedNum(*placed, type)) >= Global::GetDioramaItmePutNumMax(type);
    auto cells = List<Shared<OutGame::DioramaItemCellData>>::Empty();
    for (auto& [id, owned] : player->UserDioramaItemList()) {
        if (owned->DioramaItem->m_Type != type || owned->ItemNum <= 0) continue;
        auto cell = Shared<OutGame::DioramaItemCellData>::Make();
        cell->m_DioramaItem = owned->DioramaItem;
        cell->m_ItemNum = owned->ItemNum;
        if (type == DioramaItemType::Character)
            for (auto& pose : player->GetPoseDioramaItem(id)) cell->m_PoseItemList.push_back(pose->DioramaItem);
        cell->m_IsEdit = placed;
        cell->m_PutNum = placed ? placed->GetArrangementItemNum(id) : 0;
        cell->m_IsPutMax = isPutMax;
        cells.push_back(cell);
    }
    return cells;
}

}  // namespace Diorama

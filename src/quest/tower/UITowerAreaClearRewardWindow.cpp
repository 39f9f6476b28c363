#include "quest/tower/UITowerAreaClearRewardWindow.h"

#include "masterdata/DBReward.h"
#include "masterdata/DBTower.h"
#include "masterdata/GameDataMgr.h"
#include "ui/widgets/UIIconPreset.h"

namespace OutGame {

static constexpr size_t DETAIL_MAX = 5;

DESCRIBE(UITowerAreaClearRewardWindow) {
    FIELD(ref_BtnList).Entries<BTN_KIND>();
    FIELD(tmpl_IconPreset);
    FIELD(ref_AttachPos).Count(DETAIL_MAX);
    FIELD(ref_Text).Text("初回クリア報酬を獲得しました。");
}

void UITowerAreaClearRewardWindow::Init(bool is_disp_get) {
    if (!is_disp_get && ref_Text) ref_Text->SetText("上記アイテムは初回クリア時にのみ獲得できます。");
}
void UITowerAreaClearRewardWindow::SetupByAreaId(u64 areaId) {
    if (auto area = GameDataMgr::I()->GetDBTowerArea(areaId)) SetupByRewardId(area->m_RewardId);
    else Log::Error("タワーエリア情報取得失敗");
}
void UITowerAreaClearRewardWindow::SetupByRewardId(u64 rewardId) {
    if (std::exchange(m_RewardId, rewardId) == rewardId) return;
    auto details = GameDataMgr::I()->GetDBRewardDetailListFromRewardId(rewardId);
    m_RewardIcons.resize(ref_AttachPos.size());
    for (size_t i = 0; i < ref_AttachPos.size(); ++i) {
        m_RewardIcons[i].Clear();
        auto& place = ref_AttachPos[i];
        if (!place) continue;
        place->SetActive(i < details.size());
        if (i >= details.size()) continue;
        auto& reward = *details[i];
        auto icon = tmpl_IconPreset ? tmpl_IconPreset->Make({.m_RewardType = reward.m_RewardType,
                                                             .m_VariableId = reward.m_VariableId,
                                                             .m_Value = reward.m_RewardNum,
                                                             .m_IsRectRayCastEnabled = false},
                                                            place)
                                    : engine::Ref<engine::SceneObject>();
        m_RewardIcons[i].Put(icon, reward.m_RewardType);
    }
}

}  // namespace OutGame

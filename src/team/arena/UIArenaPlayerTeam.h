// A row of the arena: an opponent with what a victory over him brings, or a ranked player with his points.
#pragma once
#include "engine/Animator.h"
#include "team/widgets/UIPlayerTeam.h"

namespace OutGame {

class UIArenaPlayerTeam : public UIPlayerTeam {
    COMPONENT(UIArenaPlayerTeam, UIPlayerTeam)
    void Update_Disp() override;
    void Update_DispRanking() override;

    List<engine::Ref<engine::SceneObject>> ref_RankObjs;                      // by rank; the first for those without a badge
    List<engine::Ref<engine::SceneObject>> ref_NewArenaObj, ref_OldArenaObj;  // with and without points
    engine::Ref<engine::Animator> ref_OrderAnim;
    engine::Ref<UICommon::UITextCtrl> ref_WinPoint, ref_RankingPoint, ref_OrderText;
};

// A rank has its badge or, beyond those, its number.
void ShowRank(const List<engine::Ref<engine::SceneObject>>& badges, const engine::Ref<UICommon::UITextCtrl>& number, u64 rank);

}  // namespace OutGame

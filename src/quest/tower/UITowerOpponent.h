// The panel of the chosen area: what it is, who waits there, and what it pays.
#pragma once
#include "engine/ScrollView.h"
#include "quest/tower/Slide.h"
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UITextCtrl.h"

namespace DB {
struct DBTowerArea;
}

namespace OutGame {

class UITowerQuestEnemy;

class UITowerOpponent : public UICommon::UIOutGameBase {
    COMPONENT(UITowerOpponent, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, REWARD_DETAIL, FIELD_SKILL_DETAIL, ENEMY_DISP_BTN, NUM)
    void AreaOpponentIn(const DB::DBTowerArea& area);
    void AreaOpponentOut() { m_MainAnim.Out(); }
    void ReturnFriendSelect(bool isIn);  // the screen is uncovered
    const engine::Ref<UITowerQuestEnemy>& GetQuestEnemy() const { return ref_QuestEnemy; }
    void SetClickBtn(int index) override;
    void OnCreate() override;
    void OnFrame() override;

    engine::Ref<engine::Animator> ref_MainAnim;
    engine::Ref<UITowerQuestEnemy> ref_QuestEnemy;
    engine::Ref<engine::ScrollView> ref_ScrollRect;
    engine::Ref<UICommon::UITextCtrl> ref_Title, ref_AreaInfo;

private:
    Slide m_MainAnim;
};

}  // namespace OutGame

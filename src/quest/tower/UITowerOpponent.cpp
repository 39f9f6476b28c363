#include "quest/tower/UITowerOpponent.h"

#include "core/CommonUtil.h"
#include "masterdata/DBTower.h"
#include "outgame/OutGameCtrl.h"
#include "quest/tower/UITowerQuestEnemy.h"

namespace OutGame {

DESCRIBE(UITowerOpponent) {
    FIELD(ref_MainAnim).On(".");
    FIELD(ref_Title).Title();
    FIELD(ref_ScrollRect);
    FIELD(ref_AreaInfo).Inside("ref_ScrollRect");
    FIELD(ref_QuestEnemy);
    FIELD(ref_BtnList).Entries<BTN_KIND>().With<UICommon::UITextFraction>({"ENEMY_DISP_BTN"});
}

void UITowerOpponent::OnCreate() {
    Base::OnCreate();
    SetupButton();
}
void UITowerOpponent::OnFrame() {
    Base::OnFrame();
    m_MainAnim.Update();
}

void UITowerOpponent::SetClickBtn(int index) {
    Base::SetClickBtn(index);
    if (index == Idx(BTN_KIND::ENEMY_DISP_BTN)) ref_QuestEnemy->ChangeEnemyPage();
}

// The panel starts hidden: its animator is there from the first call on.
void UITowerOpponent::AreaOpponentIn(const DB::DBTowerArea& area) {
    m_MainAnim.Attach(ref_MainAnim);
    m_MainAnim.In();
    ref_QuestEnemy->CreateQuestData(area.m_QuestId);
    Write(ref_AreaInfo, CommonUtil::ReplaceLineBreak(area.m_AreaInfo, true));
    Write(ref_Title, OutGameCtrl::GetTowerAreaName(area.m_Id));
    if (!ref_ScrollRect) return;
    ref_ScrollRect->NormalizedPosition({0, 1});
    ref_ScrollRect->StopMovement();
}
void UITowerOpponent::ReturnFriendSelect(bool isIn) {
    m_MainAnim.Attach(ref_MainAnim);
    m_MainAnim.Stand(isIn);
}

}  // namespace OutGame

#include "team/arena/ArenaWindows.h"

#include "ui/base/Show.h"
#include "ui/widgets/UISpriteNumber.h"

namespace OutGame {

DESCRIBE(UIArenaDefenseSuccessWindow) { FIELD(ref_Count); }
void UIArenaDefenseSuccessWindow::SetDispData(const Shared<DispData>& dispData) {
    SetWindowStencil(3);
    Base::SetDispData(dispData);
    if (dispData) Write(ref_Count, dispData->m_DispCellList.size());
}

DESCRIBE(UIArenaDefenceSuccessPointWindow) {
    FIELD(ref_Point);
    FIELD(ref_BtnList).Entries<UIArenaDefenceSuccessPointWindow::BTN_KIND>();
}
void UIArenaDefenceSuccessPointWindow::SetDispData(u64 point) { Write(ref_Point, point); }

DESCRIBE(UIArenaNewRecordWindow) {
    FIELD(ref_NewRank);
    FIELD(ref_OldRank);
    FIELD(ref_BtnList).Entries<UIArenaNewRecordWindow::BTN_KIND>();
}
engine::Routine UIArenaNewRecordWindow::Load() {
    for (auto& number : {ref_NewRank, ref_OldRank})
        if (number) co_await number->LoadSprite("UI/Arena/Materials/img_ui_Arena_Rank_num_00");
}
void UIArenaNewRecordWindow::SetRecord(u64 newRank, u64 oldRank) {
    if (ref_NewRank) ref_NewRank->SetUpNum(newRank);
    if (ref_OldRank) ref_OldRank->SetUpNum(oldRank);
}

}  // namespace OutGame

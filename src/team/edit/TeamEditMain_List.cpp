#include "outgame/Busy.h"
#include "player/UserParam.h"
#include "team/edit/TeamEditMain.h"

namespace OutGame {

engine::Routine TeamEditMain::EditMember(int page, int slot) {
    auto& team = m_TeamDataTable[static_cast<size_t>(page)];
    DispOverview(false);
    Say("sv_Navi_TeamEditCharaSelect");
    auto chosen = co_await m_Picker.Choose({.m_Title = "怪獣選択",
                                            .m_Scene = SortScene::TeamEdit,
                                            .m_Row = [&team, slot](auto& kaiju) { return MemberRow(team, slot, kaiju); },
                                            .m_DispMode = UIMainUICtrl::DISP_MODE::SORT_ONLY,
                                            .m_OnFill =
                                                [this](KaijuRows& rows) {
                                                    for (auto& row : rows) {
                                                        row->m_IsArena = IsArena();
                                                        row->m_IsFacterDisp = m_ScreenMode == SCREEN_MODE::FACTOR;
                                                    }
                                                }});
    if (!chosen) co_return;
    UpdateMembersIfNeeded(team, slot, User::UserParam::I()->GetUserCharaData(chosen->Kaiju()));
    m_IsEdit = true;
    Busy busy(*this);
    static_cast<void>(co_await TeamEdit(SCREEN_KIND::NONE));
}
engine::Routine TeamEditMain::EditGeldaSp(int page) {
    auto& team = m_TeamDataTable[static_cast<size_t>(page)];
    DispOverview(false);
    auto chosen = co_await m_Picker.Choose({.m_Title = "ゲルダ必殺技一覧",
                                            .m_Scene = SortScene::TeamEdit,
                                            .m_Row = [&team](auto& kaiju) { return GeldaSpRow(team, kaiju); },
                                            .m_HasGeldaSp = true,
                                            .m_Tab = 1,
                                            .m_IsTabFixed = true,
                                            .m_SecondDispMode = UIMainUICtrl::DISP_MODE::TEAM_SELECT});
    if (!chosen) co_return;
    UpdateGeldaSpIfNeeded(team, User::UserParam::I()->GetUserCharaData(chosen->Kaiju()));
    m_IsEdit = true;
}

}  // namespace OutGame

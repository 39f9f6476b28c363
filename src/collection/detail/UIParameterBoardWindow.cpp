#include "collection/detail/UIParameterBoardWindow.h"

#include "core/SystemSE.h"
#include "labo/board/UILaboBoardPanel.h"
#include "labo/rules/Board.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "outgame/menu/UISwitchButton.h"

namespace UIDetail {

DESCRIBE(UIBoardTabs) { FIELD(ref_BtnList).Entries<BoardTab>().Only<OutGame::UISwitchButton>(); }
DESCRIBE(UIParameterBoardWindow) {
    FIELD(ref_UIPageBtns);
    FIELD(ref_UIBoardAttach);
    FIELD(ref_BtnList).Entries({"Close"});
}

engine::Routine UIParameterBoardWindow::Load() {
    if (m_Board) co_return;
    m_Board = SimpleComponent<OutGame::UILaboBoardPanel>::Make();
    co_await m_Board->LoadAsyncWait("UI/Labo/ParameterBoard/pfb_ui_Labo_ParameterBoard_pos", ref_UIBoardAttach);
}
void UIParameterBoardWindow::Open(const Shared<CharaData>& charaData) {
    if (!charaData) return Log::Error("null:userCharaData");
    m_CharaData = charaData;
    for (auto& board : GameDataMgr::I()->GetDBParameterBoardList_GroupId(charaData->BaseParam()->m_ParameterBoardGroupId))
        ref_UIPageBtns->SetTabName(Labo::BoardName(*charaData, *board), static_cast<int>(board->m_BoardNo) - 1);
    ref_UIPageBtns->SetSeletTab(BoardTab::Board_1);
    ShowBoard();
}
void UIParameterBoardWindow::ShowBoard() {
    if (!m_Board || !m_Board->Ctrl()) return;
    m_Board->SetActive(true);
    m_Board->Ctrl()->InitPanel(m_CharaData, Idx(ref_UIPageBtns->GetSeletTab()) + 1, false);
}
void UIParameterBoardWindow::OnFrame() {
    Base::OnFrame();
    if (!m_CharaData || !ref_UIPageBtns->IsClick()) return;
    PlaySE(SYSTEM_SE::SELECT);
    ShowBoard();
}
void UIParameterBoardWindow::OnDestroy() {
    if (m_Board) m_Board->Dispose();
    Base::OnDestroy();
}

}  // namespace UIDetail

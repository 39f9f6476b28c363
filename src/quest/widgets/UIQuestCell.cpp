#include "quest/widgets/UIQuestCell.h"

#include "core/CommonUtil.h"
#include "core/TimeText.h"
#include "net/Server.h"
#include "ui/base/Show.h"
#include "ui/widgets/UIIcon.h"

namespace OutGame {

DESCRIBE(UIQuestCell) {
    FIELD(ref_BtnList).Entries<CELL_BTN_KIND>();
    FIELD(m_Badge).Each<engine::Label>().Text("NEW").Hidden().Inside("BUTTON");
    FIELD(m_Title).Inside("BUTTON");
    FIELD(m_Banner).Inside("BUTTON");
    FIELD(m_TimeLimit);
    FIELD(ref_Balloon).Hidden();
    FIELD(m_BalloonTitle).Inside("ref_Balloon");
    FIELD(m_BalloonText).Inside("ref_Balloon");
}

DESCRIBE(UIQuestDailyScrollListView) { FIELD(temp_CellPrefabList).Each<UIQuestCell>(); }

void UIQuestCell::SetUpCell(const Shared<QuestCellData>& data) {
    Base::SetUpCell(data);
    if (!m_CellData) return;
    Write(m_Title, CommonUtil::ReplaceLineBreak(m_CellData->m_Title, false));
    Show(ref_Balloon, m_CellData->m_IsDispBallon);
    Write(m_BalloonTitle, m_CellData->m_BalloonTitle);
    Write(m_BalloonText, m_CellData->m_BalloonText);
    Show(m_Badge, m_CellData->m_IsNew);
    if (m_Banner) m_Banner->Load(m_CellData->m_BannerPath, "<color=red>指定されたクエストの画像パスのデータがありません：</color>");
    m_CellData->DispUpdate(true);
    Update_Disp();
}

// The record goes on asking: the time runs while the list is open.
void UIQuestCell::Update_Disp() {
    auto left = m_CellData->m_LimitTime - Server::Now();
    Write(m_TimeLimit, m_CellData->m_IsPeriodDisplay ? "残り" + LargestUnit(left) : "期間なし");
}

}  // namespace OutGame

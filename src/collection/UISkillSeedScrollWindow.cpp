#include "collection/UISkillSeedScrollWindow.h"

#include "collection/UIItemScrollCell.h"
#include "collection/egg/EggRules.h"
#include "net/GameNetworkMgr.h"
#include "net/api/HatchApi.h"

namespace UICommon {

static constexpr int s_StencilIdx = 12;

DESCRIBE(UISkillSeedScrollWindow) {
    FIELD(ref_BtnList).Entries({"CLOSE"});
    FIELD(m_ScrollView);
}

void UISkillSeedScrollWindow::OnCreate() {
    Base::OnCreate();
    if (m_ScrollView) m_ScrollView->SetStencil(s_StencilIdx);
}

void UISkillSeedScrollWindow::InWindow() {
    Base::InWindow();
    CreateDataList();
    m_ScrollView->MakeItemDataList(m_DataList);
}

void UISkillSeedScrollWindow::CreateDataList() {
    m_DataList = m_DataList.Empty();
    auto& answer = GameNetworkMgr::I()->Hatch()->ResHatchSkillSeedList();
    if (!answer || !answer->result) return Log::Info("<color=yellow>リザルト情報なし</color>");
    m_DataList = OutGame::HeldSeeds(*answer->result);
    for (auto& row : m_DataList) row->StencilIndex(s_StencilIdx);
}

}  // namespace UICommon

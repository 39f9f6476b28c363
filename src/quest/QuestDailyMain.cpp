#include "quest/QuestDailyMain.h"

#include "masterdata/DBQuestHeadline.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"
#include "net/api/CommonApi.h"
#include "net/api/QuestApi.h"
#include "player/UserParam.h"
#include "player/localsave/LocalSave.h"
#include "quest/rules/Lists.h"
#include "quest/rules/Progress.h"
#include "system/TutorialMgr.h"

namespace OutGame {

DESCRIBE(QuestDailyMain) {}

QuestDailyMain::QuestDailyMain() : Base("素材クエスト", "UI/Quest/pfb_ui_Quest_DailyScrollView", OutGameDef::QUEST_KIND::MATERIAL) {}

engine::Wait<bool> QuestDailyMain::Prepare() {
    auto net = GameNetworkMgr::I();
    auto line = co_await net->HoldLine();
    if (net->IsDateLineChange()) {
        net->Common()->RequestDateLineUpdate();
        if (!co_await net->WaitReply()) co_return false;
    }
    net->Quest()->RequestQuestProgress(static_cast<u64>(QuestKind::Material));
    if (!co_await net->WaitReply()) co_return false;
    User::UserParam::I()->MaterialQuestListGetTime = net->GetDateTimeNow();
    m_DataTable = Quest::DailyCells(GameDataMgr::I()->GetDBQuestHeadlineList(), Quest::Progress::Last(), net->GetDateTimeNow());
    m_List.SetBadge(Quest::HasNew(m_DataTable));
    LocalSave::I()->DeleteBadge_QuestTop(LocalSave::Item::Badge_QuestTop_Material);
    co_return true;
}

void QuestDailyMain::OnLoaded() {
    Base::OnLoaded();
    TutorialMgr::I()->PlayWindowStep(TutorialMgr::WINDOW_STEP::Quest_Material);
}
void QuestDailyMain::OnUncovered() {
    Base::OnUncovered();
    if (User::UserParam::I()->IsMaterialQuestDateChange()) Run(QuestBannerState::BUSY, ReloadQuest(), QuestBannerState::MAIN);
}

engine::Routine QuestDailyMain::ReloadQuest() {
    m_UIMain.SetActive(false);
    if (!co_await Prepare()) co_return;
    m_UIMain.SetActive(true);
    m_UIMain->MakeItemDataList(m_DataTable);
}

}  // namespace OutGame

#include "labo/limit/LaboLevelLimitUpMain.h"

#include "masterdata/DBCharaParam.h"
#include "outgame/Details.h"

using engine::Routine;

namespace OutGame {

DESCRIBE(LaboLevelLimitUpMain) {}

void LaboLevelLimitUpMain::ShowChart() {
    m_UIChart->SetupBaseChara(BaseKaiju());
    m_UIChart->SetCostMoney({});
    m_UIChart->ADD_SELECT->Init();
    for (auto& panel : {m_UIChart->BEFORE_STATUS, m_UIChart->AFTER_STATUS}) panel->ApplyDataToDisp();
    Allow(false);
}
void LaboLevelLimitUpMain::TapChart() {
    using BTN_KIND = UILaboLevelLimitUpChart::BTN_KIND;
    auto button = m_UIChart->ClickBtn<BTN_KIND>();
    if (button == BTN_KIND::BASE_SELECT) Start(ChooseKaiju());
    else if (button == BTN_KIND::DETAIL && BaseKaiju()) Look(ShowOwned(m_ref_MainUnitHdl, m_BaseId, DisplayType::Normal));
}
Routine LaboLevelLimitUpMain::ChooseKaiju() {
    constexpr u64 FirstOther = 10000;  // kinds from here on are no kaiju to raise
    auto rule = [this](auto& kaiju) {
        if (kaiju.BaseParam()->m_CharaKind >= FirstOther) return RowState::Hidden();
        return RowState{.m_Status = kaiju.UserCharaId() == m_BaseId ? KaijuCellStatus::TARGET : KaijuCellStatus::NORMAL};
    };
    std::ignore = co_await ChooseBase({.m_Title = "ベースキャラ選択", .m_Scene = SortScene::LaboLevelLimitBreak, .m_Row = rule});
}
Routine LaboLevelLimitUpMain::Decide() {
    m_Result.SetActive(true);
    m_Result->SetTitle("レベル上限\nアップ");
    m_Result->Init({}, {});
    co_await UntilClick<UILaboLevelLimitUpResult>(m_Result);
}

}  // namespace OutGame

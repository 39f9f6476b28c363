#include "labo/limit/LaboLevelLimitUpMain.h"

#include "outgame/Details.h"

namespace OutGame {

DESCRIBE(UILaboLevelLimitUpChart) { FIELD(ref_BtnList).Entries<BTN_KIND>(); }
DESCRIBE(LaboLevelLimitUpMain) {}

void LaboLevelLimitUpMain::TapChart() {
    using BTN_KIND = UILaboLevelLimitUpChart::BTN_KIND;
    auto button = m_UIChart->ClickBtn<BTN_KIND>();
    if (button == BTN_KIND::BASE_SELECT) Start(ChooseKaiju());
    else if (button == BTN_KIND::DETAIL && BaseKaiju()) Look(ShowOwned(m_ref_MainUnitHdl, m_BaseId, DisplayType::Normal));
}
engine::Routine LaboLevelLimitUpMain::ChooseKaiju() {
    auto rule = [this](auto& kaiju) -> RowState {
        return {.m_Status = kaiju.UserCharaId() == m_BaseId ? KaijuCellStatus::TARGET : KaijuCellStatus::NORMAL};
    };
    std::ignore = co_await ChooseBase({.m_Title = "ベースキャラ選択", .m_Scene = SortScene::LaboLevelLimitBreak, .m_Row = rule});
}

}  // namespace OutGame

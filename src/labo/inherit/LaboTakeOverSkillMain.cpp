#include "labo/inherit/LaboTakeOverSkillMain.h"
#include "net/GameNetworkMgr.h"
#include "net/api/CharaApi.h"

#include "core/GameUtil.h"
#include "core/SoundMgr.h"
#include "masterdata/GameDataMgr.h"
#include "net/api/chara.h"
#include "outgame/Details.h"
#include "player/TakeOver.h"
#include "system/TutorialMgr.h"

using engine::Routine;
using Labo::SlotUse;
using Sound::SoundMgr;
using User::UserCharaData;
using User::UserParam;
using DISABLE_TYPE = OutGame::KaijuCellData::DISABLE_TYPE;

namespace OutGame {

DESCRIBE(LaboTakeOverSkillMain) {}

LaboTakeOverSkillMain::LaboTakeOverSkillMain() {
    m_ScreenName = "スキル継承";
    m_DispMode = DISP_MODE::LABO;
}
Shared<UserCharaData> LaboTakeOverSkillMain::SelectSlotData::Owned() const {
    return m_UserCharaId ? UserParam::I()->GetUserCharaData(m_UserCharaId) : nullptr;
}
void LaboTakeOverSkillMain::OnLoaded() {
    m_ImportChart->BASE_SLOT->SetCameraPos({-100, 0, 0});
    m_ExportChart->BASE_SLOT->SetCameraPos({100, 0, 0});
    Base::OnLoaded();
}

// ---- The chart

void LaboTakeOverSkillMain::ShowChart() {
    auto to = m_Import.Owned(), from = m_Export.Owned();
    if (from && ProtectedBy(*from) != DISABLE_TYPE::Default) from = nullptr;
    if (!to) m_Import = {};
    if (!from) m_Export = {};
    m_Plan = Labo::PlanInherit(to, m_Import.m_Slot, from, m_Export.m_Slot);

    m_ImportChart->Init(to, SlotUse::Import, m_Import.m_Slot, false);
    m_ExportChart->Init(from, SlotUse::Export, m_Export.m_Slot, !to && !from);
    auto skill = from && m_Export.m_Slot > 0 ? Labo::SkillIn(*from, m_Export.m_Slot) : nullptr;
    m_Indicator->Init(skill ? GameDataMgr::I()->GetDBSkillName(skill->m_ID) : "", m_Plan);
    m_Caution.SetActive(m_Plan.caution != Labo::CautionType::None);
    m_Caution->SetCautionText(m_Plan.caution);
    Allow(m_Plan.IsPayable());
}
void LaboTakeOverSkillMain::DispChart(bool isShown) {
    m_ImportChart.SetActive(isShown);
    m_ExportChart.SetActive(isShown);
    m_Indicator.SetActive(isShown);
    if (!isShown) m_Caution.SetActive(false);
}
void LaboTakeOverSkillMain::Greet() {
    if (TutorialMgr::I()->PlayWindowStep(TutorialMgr::WINDOW_STEP::Labo_SkillTakeOver)) return;
    bool isRefused = m_Plan.caution != Labo::CautionType::None;
    if (m_Export.m_UserCharaId) SoundMgr::I()->PlayVoice(isRefused ? "sv_Navi_LaboInheritError" : "sv_Navi_LaboInheritTop3");
    else SoundMgr::I()->PlayVoice(m_Import.m_UserCharaId ? "sv_Navi_LaboInheritTop2" : "sv_Navi_LaboInheritTop");
}

void LaboTakeOverSkillMain::TapChart() {
    if (!MightInputReaction(TARGET_SLOT::IMPORT)) MightInputReaction(TARGET_SLOT::EXPORT);
}
bool LaboTakeOverSkillMain::MightInputReaction(TARGET_SLOT target) {
    using BTN_KIND = UILaboTakeOverSkillSlot::BTN_KIND;
    auto& chart = ChartOf(target).Ctrl();
    auto kaiju = At(target).Owned();
    auto button = chart->ClickBtn<BTN_KIND>();
    if (button == BTN_KIND::SELECT) {
        PlaySE(SYSTEM_SE::SELECT);
        Start(ChooseKaiju(target));
        return true;
    }
    if (!kaiju) return false;
    if (button == BTN_KIND::DETAIL) {
        Look(ShowOwned(m_ref_MainUnitHdl, At(target).m_UserCharaId, DisplayType::Normal));
        return true;
    }
    auto press = chart->SKILL_SLOT->GetPress();
    if (!press) return false;
    auto state = Labo::StateOfSlot(kaiju, press->m_Slot, target == TARGET_SLOT::IMPORT ? SlotUse::Import : SlotUse::Export);
    if (press->IsHold()) {
        if (Labo::SkillIn(*kaiju, press->m_Slot)->m_ID != 0)
            Look(ShowSkill(m_ref_MainUnitHdl, kaiju, Labo::TypeOf(press->m_Slot), press->m_Slot - 1));
    } else if (state.CanChoose()) {
        PlaySE(SYSTEM_SE::SELECT);
        At(target).m_Slot = press->m_Slot;
        ShowChart();
    }
    return true;
}

// ---- Choosing

RowState LaboTakeOverSkillMain::ImportRow(const UserCharaData& kaiju) const {
    u64 id = kaiju.UserCharaId();
    if (kaiju.IsSkillInheritChara() || id == m_Export.m_UserCharaId) return RowState::Disabled(DISABLE_TYPE::Default);
    if (id == m_Import.m_UserCharaId) return {.m_Status = KaijuCellStatus::TARGET};
    return Labo::CanInherit(UserParam::I()->GetUserCharaData(id), SlotUse::Import) ? RowState() : RowState::Disabled(DISABLE_TYPE::Default);
}
RowState LaboTakeOverSkillMain::ExportRow(const UserCharaData& kaiju) const {
    u64 id = kaiju.UserCharaId();
    auto owned = UserParam::I()->GetUserCharaData(id);
    if (id == m_Import.m_UserCharaId) return RowState::Hidden();
    if (auto why = ProtectedBy(kaiju); why != DISABLE_TYPE::Default) return RowState::Disabled(why);
    if (!GameUtil::I()->IsCommonSkillPossession(owned)) return RowState::Disabled(DISABLE_TYPE::NotCommonSkill);
    if (id == m_Export.m_UserCharaId) return {.m_Status = KaijuCellStatus::TARGET};
    return Labo::CanInherit(owned, SlotUse::Export) ? RowState() : RowState::Disabled(DISABLE_TYPE::Default);
}

Routine LaboTakeOverSkillMain::ChooseKaiju(TARGET_SLOT target) {
    bool isImport = target == TARGET_SLOT::IMPORT;
    SoundMgr::I()->PlayVoice(isImport ? "sv_Navi_LaboInheritCharaSelect" : "sv_Navi_LaboInheritMaterialSelect");
    auto chosen = co_await Choose({.m_Title = isImport ? "継承先選択" : "継承元選択",
                                   .m_Scene = isImport ? SortScene::LaboSkillInherit_Base : SortScene::LaboSkillInherit_Material,
                                   .m_Row = [this, isImport](auto& kaiju) { return isImport ? ImportRow(kaiju) : ExportRow(kaiju); },
                                   .m_DispMode = DISP_MODE::SORT_ONLY});
    if (chosen && chosen->Kaiju() != At(target).m_UserCharaId) At(target) = {.m_UserCharaId = chosen->Kaiju()};
}

// ---- Handing on

void LaboTakeOverSkillMain::ClearGiven() {
    m_ExportChart->Init({}, SlotUse::Export, Labo::NoSlot, false);
    m_Indicator->Init("", {});
}

Routine LaboTakeOverSkillMain::Decide() {
    auto to = m_Import.Owned(), from = m_Export.Owned();
    if (!to || !from) co_return;
    m_Question.SetActive(true);
    m_Question->SetDispSkillData(to, m_Import.m_Slot, from, m_Export.m_Slot);
    bool isSure = co_await m_Question.Ask() == UILaboTakeOverSkillDialog::BTN_KIND::YES;
    PlaySE(isSure ? SYSTEM_SE::SELECT : SYSTEM_SE::CANCEL);
    if (!isSure) co_return;

    auto now = [importing = m_Import, exporting = m_Export]() -> Plan {
        return Labo::PlanInherit(importing.Owned(), importing.m_Slot, exporting.Owned(), exporting.m_Slot);
    };
    Deal deal;
    deal.m_Send = [importing = m_Import, skill = Labo::UserSkillId(from, m_Export.m_Slot)] {
        GameNetworkMgr::I()->Chara()->RequestSkillInherit(importing.m_UserCharaId, skill, static_cast<u32>(importing.m_Slot));
    };
    deal.m_Take = [] { TakeOver(GameNetworkMgr::I()->Chara()->ResSkillInherit()); };
    deal.m_Changed = {Stock::Charas};
    auto performance = m_Performance->Perform({.m_Base = m_ImportChart->GetRefSlotPosBase()});
    if (!co_await Work(m_Plan, now, deal, std::move(performance))) co_return;

    m_Result.SetActive(true);
    Write(m_Result->ref_Title, "スキル継承完了");
    m_Result->m_ref_UILaboTakeOverSkillParam->Init(*from, m_Export.m_Slot);
    m_Import.m_Slot = Labo::NoSlot;
    m_Export = {};
    ShowChart();
    co_await UntilClick<UILaboTakeOverSkillResult>(m_Result);
}

}  // namespace OutGame

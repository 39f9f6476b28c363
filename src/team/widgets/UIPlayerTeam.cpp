#include "team/widgets/UIPlayerTeam.h"

#include <utility>

#include "core/SystemSE.h"
#include "engine/AltText.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/enums/Skill.h"
#include "outgame/UIMainUICtrl.h"
#include "outgame/UIOutGameUnitCtrl.h"
#include "system/SystemScreen.h"
#include "ui/widgets/UIIcon.h"
#include "ui/widgets/UISwitchObjButton.h"

namespace OutGame {

using UITeam::TeamBtn;

DESCRIBE(UIPlayerTeam) {
    FIELD(ref_BtnList).Entries({"", "", "", "", "", "", "", "TEAM_TOGETHER"});
    FIELD(m_TeamNumber);
    FIELD(ref_UserName);
    FIELD(ref_Favorite);
    FIELD(ref_Ranking);
    FIELD(ref_TotalPower);
    FIELD(ref_LeaderInfo);
    FIELD(ref_GeldaInfo);
    FIELD(ref_PosList).Count(Global::TeamMemberMax - 1);
    FIELD(ref_SubMarkLeaderList);
    FIELD(tmpl_UnitCell).Each<UITeamUnitCell>();
    METHOD(OnClickClose).Button();
}

void UIPlayerTeam::SetUpCell(const Shared<TeamCellData>& data) {
    Base::SetUpCell(data);
    if (!m_CellData) return;
    m_IsClose = false;
    m_CellData->DispUpdate(true);
    Update_Disp();
}
void UIPlayerTeam::Update_Disp() {
    m_CellData->DispUpdate(false);
    ShowTeam(m_CellData->m_TeamData);
    SwitchInputOne(m_CellData->m_IsBtnInputTogether);
    Write(m_TeamNumber, m_CellData->m_TeamNo);
    Write(ref_UserName, m_CellData->m_UserName);
    Update_DispRanking();
    auto& favorite = m_CellData->m_FavoriteCharaData;
    bool hasFavorite = favorite && favorite->CurrentParam();
    Show(ref_Favorite, hasFavorite);
    if (ref_Favorite && hasFavorite) ref_Favorite->Init(favorite->CurrentParam()->m_Id, UICommon::UIKaijuIcon::ICON_SIDE::LEFT);
    for (size_t i = 0; i < ref_SubMarkLeaderList.size(); ++i)
        Show(ref_SubMarkLeaderList[i], static_cast<int>(i) == m_CellData->m_TeamData.m_LeaderIndex);
    ChangeStencil(m_CellData->StencilIndex(), true);
}
// Either the whole panel is a button, or what is in it.
void UIPlayerTeam::SwitchInputOne(bool is_one) {
    auto isOpen = [&](TeamBtn btn) { return !is_one && m_CellData->m_TeamData.KaijuOf(btn); };  // there is something to look at
    for (size_t i = 0; i < m_MemberObjList.size(); ++i) {
        auto& member = m_MemberObjList[i];
        member->SetEnable(isOpen(static_cast<TeamBtn>(i)));
        // Only the team's own screen changes the leader. Here the button is his badge.
        auto cell = member->Get<UITeamUnitCell>();
        auto button = cell ? cell->GetBtnObj(Idx(UITeamUnitCell::CELL_BTN_KIND::LEADER)) : nullptr;
        if (auto leader = button ? button->Get<UICommon::UISwitchObjButton>() : nullptr) {
            leader->SetEnableInput(false);
            Show(leader, leader->IsOn());
            engine::AltText::SetState(*button, "");
        }
    }
    if (ref_LeaderInfo) ref_LeaderInfo->SetEnableInput(isOpen(TeamBtn::LEADER_SKILL));
    if (ref_GeldaInfo) ref_GeldaInfo->SetEnableInput(isOpen(TeamBtn::GELDA_SKILL));
    Show(GetBtnObj(Idx(TeamBtn::TEAM_TOGETHER)), is_one);
}
void UIPlayerTeam::Update_DispRanking() { Write(ref_Ranking, Global::GetDispRankingMaxIfExceed(m_CellData->m_Ranking)); }
void UIPlayerTeam::OnLateFrame() {
    Base::OnLateFrame();
    m_IsClose = false;
}

engine::Routine UIPlayerTeam::ShowPart(Unit unit, UITeam::TeamPress press) {
    bool isGeldaSp = press.m_Btn == TeamBtn::GELDA_SKILL, isLeaderSkill = press.m_Btn == TeamBtn::LEADER_SKILL;
    auto kaiju = m_CellData->m_TeamData.KaijuOf(press.m_Btn);
    if (!kaiju || (isGeldaSp && press.m_IsHold)) co_return;
    PlaySE(SYSTEM_SE::SELECT);
    if (isLeaderSkill) co_await ShowSkill(unit, kaiju, Skill::Type::Leader, 0);
    else co_await ShowKaiju(unit, kaiju, isGeldaSp ? DisplayType::NoIcon : DisplayType::Normal, false, m_CellData->m_PlayerSide);
}
engine::Routine UIPlayerTeam::LookAt(Unit unit, Shared<TeamCellData> team) {
    auto shown = Shared<TeamCellData>::Make(*team);
    shown->m_IsBtnInputTogether = false;
    shown->StencilIndex(3);
    Owner().SetActive(true);
    SetUpCell(shown);
    InWindow();
    // The back key that closes a detail does not close the panel too.
    bool wasOpen = false;
    for (;;) {
        co_await engine::NextFrame();
        bool isBehind = std::exchange(wasOpen, unit->prop_MainUI()->IsOpenDetails());
        if (m_IsClose || (!isBehind && SystemScreen::I()->IsBackKeyWithoutTutorial())) break;
        if (auto press = GetPress()) co_await ShowPart(unit, press);
    }
    PlaySE(SYSTEM_SE::CANCEL);
    Owner().SetActive(false);
}

}  // namespace OutGame

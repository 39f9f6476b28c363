// A whole team: its members, and what the leader and the hero add. Its owner asks once a frame what was pressed:
//
//     if (auto press = panel->GetPress()) Open(press.m_Btn, press.m_IsHold);
#pragma once
#include "collection/UIKaijuListCell.h"
#include "engine/Template.h"
#include "team/rules/Members.h"
#include "team/widgets/TeamInfoBtns.h"
#include "team/widgets/UITeamUnitCell.h"
#include "ui/base/Show.h"
#include "ui/widgets/UITextCtrl.h"

namespace UITeam {

// Part is the widget's base: a screen part, or a list's cell. Members are cells of their own, or mere icons.
template <class Part>
class TeamPanel : public Part {
public:
    TeamPress GetPress() {
        constexpr auto HOLD = UICommon::UIOutGameBtnBase::STATUS::HOLD;
        for (size_t i = 0; i < m_MemberObjList.size(); ++i) {
            auto& cell = m_MemberObjList[i];
            if (!cell->IsClick()) continue;
            int btn = cell->GetClickBtnIndex();
            bool isLeader = btn == Idx(OutGame::UITeamUnitCell::CELL_BTN_KIND::LEADER) && cell->template Get<OutGame::UITeamUnitCell>();
            return {static_cast<TeamBtn>(i), cell->GetBtnStatus(btn) == HOLD, isLeader};
        }
        auto btn = static_cast<TeamBtn>(this->GetClickBtnIndex());
        if (btn != TeamBtn::LEADER_SKILL && btn != TeamBtn::GELDA_SKILL) return {};
        auto info = this->GetBtnObj(Idx(btn))->template Get<UICommon::UIOutGameBtnBase>();
        bool isHold = info->GetStatus() == HOLD;
        if (isHold) info->InitTrigger();
        return {btn, isHold};
    }
    engine::Ref<engine::SceneObject> GetBtnObj(int btn) override {
        if (btn >= 0 && static_cast<size_t>(btn) < m_MemberObjList.size()) return &m_MemberObjList[static_cast<size_t>(btn)]->Owner();
        if (btn == Idx(TeamBtn::LEADER_SKILL) && ref_LeaderInfo) return &ref_LeaderInfo->Owner();
        if (btn == Idx(TeamBtn::GELDA_SKILL) && ref_GeldaInfo) return &ref_GeldaInfo->Owner();
        return Part::GetBtnObj(btn);
    }
    void OnCreate() override {
        Part::OnCreate();
        this->SetupButton();
        if (ref_LeaderInfo) ref_LeaderInfo->SetIndex(Idx(TeamBtn::LEADER_SKILL));
        if (ref_GeldaInfo) ref_GeldaInfo->SetIndex(Idx(TeamBtn::GELDA_SKILL));
        for (auto& place : ref_PosList)
            if (tmpl_UnitCell && place)
                m_MemberObjList.push_back(engine::Instantiate(tmpl_UnitCell, place)->template Get<UICommon::UIScrollListCell>());
    }

    engine::Ref<engine::SceneObject> tmpl_UnitCell;
    List<engine::Ref<engine::SceneObject>> ref_PosList;  // by member
    engine::Ref<UICommon::UITextCtrl> m_TeamNumber, ref_TotalPower;
    engine::Ref<UITeamLeaderSkillInfoBtn> ref_LeaderInfo;
    engine::Ref<UITeamGeldaSpInfoBtn> ref_GeldaInfo;

protected:
    void ShowTeam(const TeamSelectData& team) {
        for (size_t i = 0; i < std::min(m_MemberObjList.size(), team.m_MemberList.size()); ++i) {
            auto& cell = m_MemberObjList[i];
            auto& member = team.m_MemberList[i];
            auto icon = cell->template Get<OutGame::UIKaijuListCell>();
            Show(cell, member && (!icon || member->m_UserCharaData));
            if (!member) continue;
            if (icon) OutGame::ShowKaijuIcon(icon, {}, {}, member->m_UserCharaData, member->m_PlayerSide);
            else cell->template Get<OutGame::UITeamUnitCell>()->SetUpCell(member);
        }
        Write(ref_TotalPower, OutGame::TotalPower(team, m_MemberObjList.size()));
        if (ref_LeaderInfo) ref_LeaderInfo->SetDispData(team.GetLeaderCharaData());
        if (ref_GeldaInfo) ref_GeldaInfo->SetDispData(team.m_GeldaSpCharaData, team.m_IsLock);
    }
    std::vector<engine::Ref<UICommon::UIScrollListCell>> m_MemberObjList;
};

}  // namespace UITeam

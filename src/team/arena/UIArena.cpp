#include "team/arena/UIArena.h"

#include <algorithm>

#include "core/ByName.h"
#include "core/TimeText.h"
#include "engine/TextUtil.h"
#include "masterdata/DBCharaParam.h"
#include "player/UserParam.h"
#include "team/arena/UIArenaPlayerTeam.h"
#include "team/arena/UIArenaRankingScrollListView.h"
#include "ui/widgets/UIIcon.h"

namespace OutGame {
namespace {

constexpr ByName<UIArena::MODE, const char*> MODE_COUTION_TEXT_ARY = {
    {UIArena::MODE::OPEN, ""},
    {UIArena::MODE::CLOSE, "アリーナの開催は終了しました。\n次回開催をお待ちください。"},
    {UIArena::MODE::AGGREGATE, "AM3:30～AM4:00の間は\nランキング集計中のため対戦はできません。\nアリーナの再開はAM4:00からとなります。"}};

}  // namespace

DESCRIBE(UIArena) {
    FIELD(ref_BtnList).Entries<UIArena::BTN_KIND>();
    FIELD(ref_ScrollView);
    FIELD(ref_TimeOverInform);
    FIELD(m_RankObjs).Count(4);
    FIELD(m_RankText);
    FIELD(m_DailyRankText);
    FIELD(m_DailyAggregate);
    FIELD(m_BestRankObj);
    FIELD(m_UserNameText);
    FIELD(m_TotalPoint);
    FIELD(m_FavoriteChara);
    FIELD(m_TotalPowerText);
    FIELD(m_DefenseTeam);
    FIELD(m_ChallengeObj);
    FIELD(m_ChallengeNum).Inside("m_ChallengeObj");
    FIELD(m_ChallengeMax).Inside("m_ChallengeObj");
    FIELD(m_LimitChallengeObj);
    FIELD(m_LimitChallengeNum).Inside("m_LimitChallengeObj");
    FIELD(m_LimitChallengeMax).Inside("m_LimitChallengeObj");
    FIELD(m_LimitCoolTime).Inside("m_LimitChallengeObj");
    FIELD(m_LimitRecoveryObj).Inside("m_LimitChallengeObj");
    FIELD(m_AutoUpdateTime);
    FIELD(m_OpponentSelectLabel);
    FIELD(m_ArenaCloseObjList);
}

UIArena::STATUS UIArena::GetSelectStatus() const { return ref_ScrollView ? ref_ScrollView->GetSelectBtnStatus() : STATUS::NONE; }
Shared<TeamCellData> UIArena::GetSelectOpponent() const {
    if (!ref_ScrollView || !ref_ScrollView->IsSelectedItem()) return {};
    int index = ref_ScrollView->GetSelectItemIndex();
    auto it = std::ranges::find_if(m_OpponentList, [&](auto& opponent) { return opponent->Index() == index; });
    return it == m_OpponentList.end() ? nullptr : *it;
}
void UIArena::MakeItemDataList(const List<Shared<TeamCellData>>& opponents) {
    m_OpponentList = opponents;
    if (!ref_ScrollView) return;
    ref_ScrollView->MakeItemDataList(opponents);
    ref_ScrollView->SetStencil(1);
}

void UIArena::SetMode(MODE mode) {
    m_Mode = mode;
    bool isOpen = mode == MODE::OPEN;
    Write(ref_TimeOverInform, MODE_COUTION_TEXT_ARY[mode]);
    Show(ref_TimeOverInform, !isOpen);
    Show(ref_ScrollView, isOpen);
    Show(m_OpponentSelectLabel, isOpen);
    Show(GetBtnObj(Idx(BTN_KIND::OPPONENT_RELOAD)), isOpen);
}
void UIArena::UpdatePlayerInfo(const ArenaUserData& arena) {
    bool isOpen = arena.IsOpen(ArenaUserData::Now()), hasPoints = isOpen && arena.m_IsNewArena;
    UpdateSelfRanking(arena);
    Write(m_UserNameText, arena.m_UserName);
    Write(m_TotalPoint, arena.m_SelfPoint);
    Show(m_UserNameText, !hasPoints);
    Show(m_TotalPoint, hasPoints);
    auto& favorite = arena.m_FavoritChara;
    Show(m_FavoriteChara, favorite && favorite->CurrentParam());
    if (m_FavoriteChara && favorite && favorite->CurrentParam())
        m_FavoriteChara->Init(favorite->CurrentParam()->m_Id, UICommon::UIKaijuIcon::ICON_SIDE::LEFT);
    Write(m_TotalPowerText, User::UserParam::I()->TeamSet().GetArenaOffenseTeam().GetTeamTotalPower());
    for (auto& part : m_ArenaCloseObjList) Show(part, isOpen);
}
void UIArena::UpdateSelfRanking(const ArenaUserData& arena) {
    bool isOpen = arena.IsOpen(ArenaUserData::Now()), isInPeriod = arena.IsInPeriod(ArenaUserData::Now());
    ShowRank(m_RankObjs, m_RankText, Global::GetDispRankingMaxIfExceed(arena.m_SelfRanking));
    Show(m_BestRankObj, arena.m_BestRanking == arena.m_SelfRanking);
    Write(m_DailyRankText, arena.m_DailyRanking == 0 ? "-" : Str(Global::GetDispRankingMaxIfExceed(arena.m_DailyRanking)));
    Show(m_DailyRankText, isOpen && isInPeriod);
    Show(m_DailyAggregate, isOpen && !isInPeriod);
}
void UIArena::UpdateDefenseTeam(const Shared<TeamCellData>& team) {
    if (m_DefenseTeam) m_DefenseTeam->SetUpCell(team);
}
void UIArena::UpdateTimes(const ArenaUserData& arena, const DateTime& reload, const DateTime& now) {
    bool isOpen = arena.IsOpen(now), isLimit = arena.IsLimit(now), isUsedUp = arena.m_RemanChallengeNum == 0;
    Show(m_ChallengeObj, isOpen && !isLimit);
    Show(m_LimitChallengeObj, isOpen && isLimit);
    Show(m_LimitRecoveryObj, isOpen && isUsedUp);
    Show(m_LimitCoolTime, isOpen && isLimit && !isUsedUp);
    for (auto& text : {m_ChallengeNum, m_LimitChallengeNum}) Write(text, arena.m_RemanChallengeNum);
    for (auto& text : {m_ChallengeMax, m_LimitChallengeMax})
        if (text) text->SetText(engine::ReplaceAll(text->DefaultMainText(), "[n]", Str(arena.m_MaxChallengeNum)));
    Write(m_LimitCoolTime, MinuteText(arena.m_CoolTime - now));
    Write(m_AutoUpdateTime, m_Mode == MODE::OPEN ? MinuteText(reload - now) : "--:--");
}

}  // namespace OutGame

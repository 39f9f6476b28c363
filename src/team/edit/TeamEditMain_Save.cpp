#include <algorithm>
#include <utility>

#include "engine/Phrase.h"
#include "net/GameNetworkMgr.h"
#include "net/api/ArenaApi.h"
#include "net/api/CharaApi.h"
#include "outgame/Busy.h"
#include "outgame/Closed.h"
#include "player/UserParam.h"
#include "quest/start/QuestParamLoader.h"
#include "system/LoadingScreen.h"
#include "team/Informs.h"
#include "team/arena/ArenaUserData.h"
#include "team/edit/TeamEditMain.h"

namespace OutGame {
namespace {

using OutGameDef::INFORM_KIND;

// Factors go to kaiju of the highest level alone.
INFORM_KIND CheckCanBattle(const User::TeamData& team) {
    if (!team.IsExistLv90()) return INFORM_KIND::LACK_OF_LEVEL_90;
    return team.IsExistLv90Less() ? INFORM_KIND::CONTAINS_NONE_LEVEL_90 : INFORM_KIND::NONE;
}

engine::Routine UntilStarted() {
    while (QuestParamLoader::I()->IsStarting()) co_await engine::NextFrame();
}

}  // namespace

int& TeamEditMain::TeamNo(User::TeamSet& teams) const {
    if (m_ScreenMode == SCREEN_MODE::ARENA_ATTACK) return teams.m_ArenaOffenseTeamNo;
    return m_ScreenMode == SCREEN_MODE::ARENA_DEFENSE ? teams.m_ArenaDefenseTeamNo : teams.m_CurrentTeamNo;
}
engine::Wait<bool> TeamEditMain::TeamEdit(SCREEN_KIND next) {
    auto* player = User::UserParam::I();
    auto teams = ToTeamSet(m_TeamDataTable, player->TeamSet());
    int number = m_UITeamSelect->GetSelectIndex() + 1;
    if (std::exchange(TeamNo(teams), number) != number) m_IsEdit = true;
    if (!m_IsEdit) co_return true;
    bool isBattle = next == SCREEN_KIND::TO_BATTLE || next == SCREEN_KIND::TO_ARENA_BATTLE;
    if (!isBattle && next != SCREEN_KIND::NONE && OutGameCtrl::I()->prop_PostKind() == SCREEN_KIND::NONE) Say("sv_Navi_TeamEditDecision");
    GameNetworkMgr::I()->Chara()->RequestTeamEdit(teams);
    if (!co_await GameNetworkMgr::I()->WaitReply()) co_return false;
    player->TeamSet(teams);
    co_return true;
}
// Members are saved at once; the rest waits until he leaves the screen.
std::string TeamEditMain::Loss() const {
    constexpr engine::Phrase Lost{"the leader or hero special attack that you chose will be lost",
                                  "選んだリーダーやゲルダ必殺技は保存されません"};
    auto& saved = User::UserParam::I()->TeamSet();
    auto chosen = ToTeamSet(m_TeamDataTable, saved);
    bool isSaved = std::ranges::equal(chosen.m_TeamData, saved.m_TeamData, [](auto& a, auto& b) {
        return a.m_LeaderIdx == b.m_LeaderIdx && a.GeldaSpAttackUserId() == b.GeldaSpAttackUserId();
    });
    return isSaved ? "" : Lost();
}
engine::Routine TeamEditMain::Leave(SCREEN_KIND kind) {
    Busy busy(*this);
    if (!co_await TeamEdit(kind)) co_return;
    if (IsArena() && kind == SCREEN_KIND::TO_HOME) {
        m_State.Set(TeamEditState::NONE);
        CommonUtil::ChangeScene(OutGameDef::SCENE__OUT_GAME, LoadingScreen::DISP_MODE::TIPS_NORMAL);
    } else {
        ChangeScreen(kind);
    }
}
void TeamEditMain::ToOpponents() {
    OutGameCtrl::I()->prop_ArenaUserData().m_IsUpdateOpponent = true;
    ChangeScreen(SCREEN_KIND::RETURN);
}

engine::Routine TeamEditMain::StartQuest() {
    auto* player = User::UserParam::I();
    m_IsEdit = true;
    Busy saving(*this);
    if (!co_await TeamEdit(SCREEN_KIND::TO_BATTLE)) co_return;
    saving.End();
    auto why = m_ScreenMode == SCREEN_MODE::FACTOR ? CheckCanBattle(player->TeamSet().GetCrntTeam()) : INFORM_KIND::NONE;
    if (why != INFORM_KIND::NONE && (!co_await TellInform(CanvasCtrl(), why) || why == INFORM_KIND::LACK_OF_LEVEL_90)) co_return;

    Busy starting(*this);
    Say("sv_Navi_QuestStartBtn");
    QuestParamLoader::I()->ChangeSceneByID(player->SelectQuestId, OutGameCtrl::I()->prop_QuestOptions());
    co_await UntilStarted();
}
engine::Routine TeamEditMain::StartArena(Shared<TeamCellData> opponent) {
    if (m_UIStart->IsEditLimitTime()) {
        static_cast<void>(co_await TellInform(CanvasCtrl(), INFORM_KIND::EDIT_TIME_OVER));
        Busy busy(*this);
        if (co_await TeamEdit(SCREEN_KIND::NONE)) ToOpponents();
        co_return;
    }
    m_IsEdit = true;
    auto* net = GameNetworkMgr::I();
    auto& arena = OutGameCtrl::I()->prop_ArenaUserData();
    Busy busy(*this);
    if (!co_await TeamEdit(SCREEN_KIND::TO_ARENA_BATTLE)) co_return;
    if (!opponent->m_IsTrainingMode) {
        net->Arena()->RequestArenaCheckMatching(opponent->m_UserId, opponent->m_MatchNo);
        if (!co_await net->WaitReply()) {
            busy.End();
            m_State.Set(TeamEditState::NONE);
            co_await LeaveClosed(CanvasCtrl(), ResultCode::E1404);
            co_return;
        }
        bool isInPeriod = arena.IsInPeriod(ArenaUserData::Now()),
             isInBattle = net->Arena()->ResArenaCheckMatching()->result->battle_status == 1;
        if (!isInPeriod || isInBattle) {
            busy.End();
            if (!isInPeriod) static_cast<void>(co_await TellInform(CanvasCtrl(), INFORM_KIND::TIME_OVER));
            if (isInBattle) static_cast<void>(co_await TellInform(CanvasCtrl(), INFORM_KIND::IN_BATTLE));
            ToOpponents();
            co_return;
        }
    }
    Say("sv_Navi_QuestStartBtn");
    // The arena has no hero special attacks; the player's own team keeps its.
    auto own = Shared<User::TeamData>::Make(User::UserParam::I()->TeamSet().GetArenaOffenseTeam());
    own->m_GeldaSpCharaData = nullptr;
    QuestParamLoader::I()->ChangeSceneArena({.m_MatchingUserId = opponent->m_UserId,
                                             .m_PlayerTeamData = own,
                                             .m_EnemyTeamData = Shared<User::TeamData>::Make(opponent->GetUserTeamSet()),
                                             .m_MatchNo = opponent->m_MatchNo,
                                             .m_IsTraining = opponent->m_IsTrainingMode},
                                            arena.m_IsNewArena);
    co_await UntilStarted();
}

}  // namespace OutGame

#include "outgame/home/HomeTutorial.h"

#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "net/GameNetworkMgr.h"
#include "player/TeamSet.h"
#include "player/UserCharaData.h"
#include "system/TutorialMgr.h"

using User::UserParam;

namespace OutGame {
namespace {

using OUT = TutorialMgr::OUTGAME_STEP;
using BATTLE = TutorialMgr::BATTLE_STEP;
using MARKET = TutorialMgr::MARKET_STEP;
using HERO = TutorialMgr::GELDA_SP_STEP;
using Button = UIMainHome::BTN_KIND;
using Screen = OutGameDef::SCREEN_KIND;

// There are pieces enough for a hero's special attack that the player doesn't have yet.
bool IsGeldaSpCreatable() {
    u64 need = GameDataMgr::I()->GetDBConstVlaue(ConstCategory::DnaGeldaSpRestore_Star1);
    for (auto& [id, count] : UserParam::I()->UserPieceList()) {
        if (count < need) continue;
        bool isOwned = false;
        for (auto& [userId, unit] : UserParam::I()->UserGeldaSpDicList()) isOwned |= unit->BaseParam() && unit->BaseParam()->m_Id == id;
        if (!isOwned) return true;
    }
    return false;
}
// There is one, and it is in no team.
bool IsGeldaSpIdle() {
    if (UserParam::I()->UserGeldaSpDicList().Count() == 0) return false;
    for (auto& team : UserParam::I()->TeamSet().m_TeamData)
        if (team.m_GeldaSpCharaData) return false;
    return true;
}

std::optional<HomeTutorial> BeginGeldaSpTutorial(const std::function<void()>& slideIn) {
    auto* tutorial = TutorialMgr::I();
    auto isDue = [&](HERO step, OUT start) {
        return !tutorial->IsGeldaSpTutorialFinished(step) && !tutorial->IsDoneOutGameStep(start) && !tutorial->IsPlaying();
    };
    if (isDue(HERO::Create, OUT::GeldaSpCreate_Start)) {
        slideIn();
        if (IsGeldaSpCreatable() && tutorial->PlayOutGameStep(OUT::GeldaSpCreate_Start))
            return HomeTutorial{"BtnPosGeldaSpCreate", Button::LABO, Screen::LABO};
    }
    if (isDue(HERO::SpTeamEdit, OUT::GeldaSpTeamEdit_Start)) {
        slideIn();
        if (IsGeldaSpIdle() && tutorial->PlayOutGameStep(OUT::GeldaSpTeamEdit_Start))
            return HomeTutorial{"MoveBtnPosGeldaSp", Button::KAIJU, Screen::KAIJU};
    }
    return {};
}

std::optional<HomeTutorial> BeginTutorial(UIMainHome& panel, const std::function<void()>& slideIn) {
    auto* tutorial = TutorialMgr::I();
    bool isBonusSeen = GameNetworkMgr::I()->IsOneDayFlag(OneDayFlagKind::LoginBonus);
    if (tutorial->IsDoneBattleStep(BATTLE::FirstBattleMain) && tutorial->PlayMarketStep(MARKET::Start))
        return HomeTutorial{"MoveMarketBtn", Button::MARKET, Screen::MARKET};
    if (tutorial->IsDoneMarketStep(MARKET::Register) && tutorial->PlayOutGameStep(OUT::TeamEdit_Start))
        return HomeTutorial{"MovePosWMChara", Button::KAIJU, Screen::KAIJU};
    if (isBonusSeen && tutorial->IsDoneOutGameStep(OUT::TeamEdit_End) && tutorial->PlayOutGameStep(OUT::QuestButton)) {
        panel.SetActiveAllBtn(false);
        for (auto kind : {Button::QUEST, Button::PRESENT, Button::MENU}) panel.SetActiveBtn(kind);
        return HomeTutorial{"MovePosButton", Button::QUEST, Screen::QUEST};
    }
    if (tutorial->IsDoneBattleStep(BATTLE::SecondBattleMain) && tutorial->PlayOutGameStep(OUT::LaboStart))
        return HomeTutorial{"MoveLaboBtn", Button::LABO, Screen::LABO, true, true};
    if (panel.GetBtnObj(Idx(Button::BEGINER_MISSION))->ActiveSelf() && tutorial->IsDoneOutGameStep(OUT::LaboEvolution) &&
        tutorial->PlayOutGameStep(OUT::BeginnerMissionStart))
        return HomeTutorial{"MissionBtn", Button::BEGINER_MISSION, Screen::MISSION_LIST, true};
    return isBonusSeen ? BeginGeldaSpTutorial(slideIn) : std::nullopt;
}

}  // namespace

std::optional<HomeTutorial> BeginHomeTutorial(UIMainHome& panel, const std::function<void()>& slideIn) {
    auto begun = BeginTutorial(panel, slideIn);
    if (!begun) return begun;
    slideIn();
    TutorialMgr::I()->AddCursorPos(begun->m_Cursor, panel.GetBtnObj(Idx(begun->m_Button)));
    return begun;
}

}  // namespace OutGame

// Loads what a battle needs, behind the versus screen.
#include "assets/SimpleComponent.h"
#include "battle/flow/BattleArrivals.h"
#include "battle/flow/BattleOpening.h"
#include "core/CommonSound.h"
#include "core/SoundMgr.h"
#include "engine/Clock.h"
#include "engine/Resources.h"
#include "masterdata/DBCharaParam.h"
#include "quest/start/QuestParamPfb.h"
#include "system/LoadingScreen.h"
#include "ui/widgets/UITouchEffect.h"
#include "units/BattleRoster.h"
#include "units/StageParam.h"

engine::Routine BattleOpening::LoadingOnVsScreen() {
    double start = engine::Time::RealtimeSinceStartup();
    bool hasTurnLimit = m_Field.IsArenaMode() || (m_Field.m_QuestParam && m_Field.m_QuestParam->GetElem(0).m_WinConditionTurn > 0);
    co_await m_Hud.LoadUI(hasTurnLimit);
    auto effect = engine::Resources::Load<engine::ObjectTemplate>("Effect/_Prefabs/UI/pfb_eff_UI_CMN_touch");
    if (effect && m_Hud.m_Canvas) m_Hud.m_Canvas->Add<UICommon::UITouchEffect>()->m_TouchEffectRes = effect->Root;
    co_await LoadModel();
    co_await LoadSound();
    co_await m_Stage.m_CutSceneCtrl.LoadCommon();
    co_await m_Effects.LoadAsync(static_cast<int>(m_Field.m_KaijuList.size()));
    if (m_Field.m_QuestParam) co_await LoadStartScene(m_Field.m_QuestParam->GetElem(0).m_StartScenePath);
    if (m_Hud.m_Canvas) m_Hud.m_Canvas->SetActive(true);
    LoadingScreen::SetLoadEnd();
    Log::Info("Finished loading in ", engine::Time::RealtimeSinceStartup() - start, " seconds");
}

engine::Routine BattleOpening::LoadModel() {
    co_await KaijuModel::CommonResource::LoadAsync();
    co_await LoadTeam(0, PlayerSide::Player);
    if (!m_Field.m_QuestParam) {
        co_await LoadTeam(BattleRoster::EnemySlot, PlayerSide::Enemy);
    } else {
        // The enemies, then whoever else is there from the start; the others stay in the list.
        auto pops = m_Field.m_QuestPopListCopy;
        for (auto& pop : pops)
            if (pop.m_PlayerSide == PlayerSide::Enemy) co_await LoadPop(pop);
        auto isInitialNPC = [](const QuestPop& pop) {
            return pop.m_PlayerSide != PlayerSide::Enemy && pop.m_PopCondition == PopConditionKind::None && pop.m_Turn == 0;
        };
        std::erase_if(m_Field.m_QuestPopListCopy, isInitialNPC);
        for (auto& pop : pops)
            if (isInitialNPC(pop)) co_await LoadPop(pop);
        m_Field.SortKaijuListByPlayerSide();
    }
    auto popup = KaijuModel::CommonResource::Get(KaijuModel::CommonResource::KIND::PopupUI);
    for (auto& obj : m_Field.m_StageObjectList) obj->InitPopupUI(popup, m_Hud.m_Canvas);
}

// From the roster, each to the next start cell of its side.
engine::Routine BattleOpening::LoadTeam(int firstSlot, PlayerSide side) {
    if (!m_Stage.Param()) {
        Log::Error("StartPos is not exist.");
        co_return;
    }
    for (int i = 0; i < SystemSetting::m_ModelCount; ++i)
        if (auto unit = SystemSetting::GetCharaData(firstSlot + i))
            co_await m_Arrivals.LoadKaijuAsync(unit, m_Stage.Param()->GetStartPos(*m_Field.m_GridMap, side, i).Pos, side);
}
engine::Routine BattleOpening::LoadPop(QuestPop pop) {
    if (auto spec = m_Field.m_QuestParam->GetChara(pop.m_SpecID))
        co_await m_Arrivals.LoadKaijuAsync(Shared<CharaData>::Make(*spec, pop.m_PopID), m_Field.m_GridMap->GetPosFromPoint(pop.m_Pos),
                                           pop.m_PlayerSide);
    else Log::Error("invalid pop chara [", pop.m_SpecID);
}

// ---- Sounds and the first scene ------------------------------------------------------------------

engine::Routine BattleOpening::LoadSound() {
    auto& sound = m_CommonSound = SimpleComponent<CommonSound>::Make();
    co_await sound->LoadAsyncWait("Sound/SE/Common/pfb_snd_CommonSE");
    if (sound->Ctrl()) m_SoundID = Sound::SoundMgr::I()->RegistOuterData(nullptr, sound->Ctrl());
    co_await Sound::SoundMgr::I()->LoadGroup(Sound::GROUP::BATTLE);
    sound->SetActive(true);
}

void BattleOpening::Unload() {
    if (!Sound::SoundMgr::Exists()) return;
    Sound::SoundMgr::I()->UnloadGroup(Sound::GROUP::BATTLE);
    Sound::SoundMgr::I()->UnregistOuterData(m_SoundID);
}

namespace {

// "[E2]..." names the second enemy's own scene, "[P1]..." one of the player's.
struct SceneTag {
    PlayerSide side;
    int number;
};
std::optional<SceneTag> TagOf(const std::string& path) {
    auto open = path.find('['), close = path.find(']', open == path.npos ? 0 : open);
    if (open == path.npos || close == path.npos || close < open + 3) return {};
    auto number = ParseNumber<int>(path.substr(open + 2, close - open - 2));
    char half = path[open + 1];
    if (!number || (half != 'E' && half != 'P')) return {};
    return SceneTag{half == 'E' ? PlayerSide::Enemy : PlayerSide::Player, *number};
}

}  // namespace

engine::Routine BattleOpening::LoadStartScene(std::string path) {
    if (!HasScene(path)) co_return;
    // The panels have no entries yet: the units of a half count in their order.
    auto member = [&](PlayerSide side, int number) {
        for (auto& kj : m_Field.m_KaijuList)
            if (kj->GetPlayerSideForUI() == side && --number == 0) return kj;
        return KaijuRef();
    };
    if (auto tag = TagOf(path)) {
        auto actor = member(tag->side, tag->number);
        path = actor && actor->Stat().Param ? actor->Stat().Param->m_StartScenePath : "0";
        m_Stage.CutSceneSetActor(actor, {});
    } else {
        m_Stage.CutSceneSetActor(member(PlayerSide::Player, 1), member(PlayerSide::Enemy, 1));
    }
    if (!HasScene(path)) co_return;
    m_Hud.SetVisibleOptions(false);
    co_await m_Stage.LoadScene({path}, SceneType::Other);
}

#include "outgame/OutGameCtrl.h"

#include "assets/SimpleComponent.h"
#include "core/CommonUtil.h"
#include "core/Global.h"
#include "core/SoundMgr.h"
#include "engine/Input.h"
#include "engine/Scene3D.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/QuestKind.h"
#include "net/GameNetworkMgr.h"
#include "outgame/Busy.h"
#include "outgame/OutGameBase.h"
#include "outgame/OutGameDetailUnits.h"
#include "outgame/UIMainUICtrl.h"
#include "outgame/UIOutGameUnitCtrl.h"
#include "player/TeamSet.h"
#include "player/UserParam.h"
#include "system/LoadingScreen.h"
#include "team/TeamTypes.h"
#include "team/arena/ArenaUserData.h"
#include "ui/base/CanvasCtrl.h"
#include "units/BattleRoster.h"

using engine::NextFrame;
using engine::Routine;

namespace OutGame {

// ---- The scene's controller

DESCRIBE(OutGameMain) { FIELD(ref_StartScreen); }

void OutGameMain::OnStart() {
    m_MainUnitCtrl = std::make_shared<UIOutGameUnitCtrl>();
    m_MainUnitCtrl->Init();
    StartRoutine(m_MainUnitCtrl->ObjectLoad());
    OutGameCtrl::I()->SetNextScreenKind(ref_StartScreen);
    OutGameCtrl::I()->Init(m_MainUnitCtrl);
}
void OutGameMain::OnDestroy() {
    engine::Input::MultiTouch = true;
    OutGameCtrl::I()->Destroy();
    if (m_MainUnitCtrl) m_MainUnitCtrl->Destroy();
}

OutGameCtrl::OutGameCtrl() : m_ArenaUserData(std::make_unique<ArenaUserData>()) {}
OutGameCtrl::~OutGameCtrl() = default;

void OutGameCtrl::Init(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) {
    using enum SCREEN_KIND;
    if (unit_ctrl) m_ref_MainUnitCtrl = unit_ctrl;
    prop_IsEntered1stMainHome(true);
    for (auto& list : m_QuestLists) list.IsUpdateBadge = true;
    if (m_NextKind == SCREEN_KIND::NONE) m_NextKind = HOME;
    if (m_NextKind != KAIJU__EDIT_EGG) prop_PlayedQuest({});
    m_PrevKind.clear();
    m_OutGameCtrlList.clear();
    BattleRoster::Current() = {};
    prop_Quest({});
    prop_QuestOptions({});
    prop_PostKind(SCREEN_KIND::NONE);
    m_AddPoint = ADD_OBJECT_POINT::LAST;

    auto canvas = engine::SceneObject::Find("Canvas");
    ref_Canvas = canvas ? canvas->Get<UICommon::CanvasCtrl>() : engine::Ref<UICommon::CanvasCtrl>();
    if (!canvas) Log::Error("Not Found Object with Canvas ");
    else if (!ref_Canvas) Log::Error("Not Found Canvascompornent");
    ref_MainCamera = engine::Camera::Main();
    if (!ref_MainCamera) Log::Error("Not Found MainCamera");

    GameDataMgr::I()->Init();
    m_CrntKind = SCREEN_KIND::NONE;
    LoadOrder();
    Sound::SoundMgr::I()->PlayBGM(m_NextKind == TOWER__TOP ? "BGM_tower_menu_loop"
                                  : m_NextKind == ARENA    ? "bgm_arena_loop"
                                  : m_NextKind == DIORAMA  ? "BGM_diorama01_loop"
                                                           : "BGM_OutGameDefault",
                                  true);
    m_State = STATE::INIT;
}

void OutGameCtrl::Update() {
    if (m_State == STATE::INIT) {
        if (m_IEnumerator.IsNone()) return;
        Routine load = m_IEnumerator;  // it may be replaced while it runs
        load.Step();
    } else if (m_State == STATE::UPDATE && m_NextKind != SCREEN_KIND::NONE && m_NextKind != m_CrntKind) NextScreen(false);
}

void OutGameCtrl::Destroy() {
    if (m_TempScreen) m_TempScreen->Dispose();
    m_TempScreen = nullptr;
    m_IEnumerator = {};
    Remove(m_NewScreen);
    for (auto& screen : m_OutGameCtrlList) Remove(screen);
    m_OutGameCtrlList.clear();
    m_LoadLock = nullptr;
    m_CrntKind = SCREEN_KIND::NONE;
    m_ref_MainUnitCtrl = nullptr;
    prop_IsRequestItemDetail(false);
    prop_IsRequestDnaDetail(false);
}

void OutGameCtrl::ForgetPlayer() {
    *m_ArenaUserData = {};
    m_QuestLists = {};
    prop_IsOpens({});
    prop_StoryPlace({});
    prop_PrevTowerAreaId(0);
}

bool OutGameCtrl::IsTop(const OutGameBase& screen) const {
    bool isStill = m_State == STATE::UPDATE && (m_NextKind == SCREEN_KIND::NONE || m_NextKind == m_CrntKind);
    return isStill && !m_OutGameCtrlList.empty() && m_OutGameCtrlList.back()->Ctrl().Get() == &screen;
}
bool OutGameCtrl::IsInUse(const OutGameBase& screen) const { return IsTop(screen) && !GameNetworkMgr::I()->LeadsToTitle(); }
bool OutGameCtrl::IsLocked() const { return ref_Canvas && ref_Canvas->IsLocked(); }
void OutGameCtrl::SetActivateCamera(bool is_active) {
    if (ref_MainCamera) ref_MainCamera->SetEnabled(is_active);
}
engine::Ref<OutGameBase> OutGameCtrl::GetPrevScreenObj(SCREEN_KIND screen) const {
    for (size_t i = 0; i < m_PrevKind.size() && i < m_OutGameCtrlList.size(); ++i)
        if (m_PrevKind[i] == screen) return m_OutGameCtrlList[i]->Ctrl();
    return {};
}

// ---- Requests

void OutGameCtrl::ChangeScreen(SCREEN_KIND screen, bool is_disp) {
    if (!IsScreen(screen)) return;
    m_NextKind = screen;
    NextScreen(is_disp);
}
void OutGameCtrl::ChangeTurnOffScreen(SCREEN_KIND screen, bool is_prev_clear) {
    if (!IsScreen(screen)) return;
    m_NextKind = screen;
    TurnOffScreen(screen, is_prev_clear);
}
void OutGameCtrl::SetNextScreenKind(SCREEN_KIND kind) {
    if (IsScreen(kind)) m_NextKind = kind;
}
void OutGameCtrl::SetNextScreenKind(SCREEN_KIND kind, u64 quest_id, int boost_count) {
    if (!IsScreen(kind)) return;
    m_NextKind = kind;
    bool isTower = Global::GetQuestKindFromQuestId(quest_id) == QuestKind::Tower;
    prop_PlayedQuest(isTower ? PlayedQuest() : PlayedQuest{quest_id, boost_count});
}

void OutGameCtrl::NextScreen(bool is_disp) {
    using enum SCREEN_KIND;
    switch (m_NextKind) {
        case TO_TITLE: return ChangeScene(OutGameDef::SCENE__TITLE);
        case TO_DIORAMA_EDIT: return ChangeScene(OutGameDef::SCENE__DIORAMA_EDIT);
        case ARENA: return ChangeScene(OutGameDef::SCENE__ARENA);
        case MARKET: return ChangeScene(OutGameDef::SCENE__KAIJU_MARKET);
        case RETURN: return ReturnScreen();
        case TO_HOME:
            if (m_ref_MainUnitCtrl) m_ref_MainUnitCtrl->CharaDatail()->CloseCharaDetail();
            m_NextKind = HOME;
            return TurnOffScreen(HOME, true);
        default:
            m_IsLeavePrevScreen = is_disp;
            LoadOrder();
            m_State = STATE::INIT;
    }
}

// The scene's own list of scenes tells which have been built.
void OutGameCtrl::ChangeScene(const std::string& sceen_name) {
    if (!CommonUtil::IsSceneExistInBuildSettings(sceen_name)) {
        Log::Error("there is no scene ", sceen_name, " yet");
        return StayOnScreen();
    }
    m_LoadLock = std::make_unique<Busy>(ref_Canvas);
    if (m_NextKind != SCREEN_KIND::TO_DIORAMA_EDIT) Sound::SoundMgr::I()->StopBGM(1);
    CommonUtil::ChangeScene(sceen_name,
                            sceen_name == OutGameDef::SCENE__QUIT ? LoadingScreen::DISP_MODE::NONE : LoadingScreen::DISP_MODE::TIPS_NORMAL);
    m_State = STATE::INIT;
    m_IEnumerator = {};
}

void OutGameCtrl::GiveUp(const OutGameBase& loading) {
    bool isStill = m_NewScreen && m_NewScreen->Ctrl().Get() == &loading;  // it may have led on by itself
    if (isStill && !GameNetworkMgr::I()->LeadsToTitle()) StayOnScreen();
}
// Where the player wanted to go is not there: the screen in use takes input again, or the home screen when none is left.
void OutGameCtrl::StayOnScreen() {
    Remove(m_NewScreen);
    EndLoad();
    bool isHome = std::exchange(m_NextKind, SCREEN_KIND::NONE) == SCREEN_KIND::HOME;
    m_AddPoint = ADD_OBJECT_POINT::LAST;
    m_IsLeavePrevScreen = false;
    if (m_OutGameCtrlList.empty()) {
        if (!isHome) m_NextKind = SCREEN_KIND::HOME;
        return;
    }
    Remove(m_TempScreen);
    Uncover();
}

// ---- Loading a screen

void OutGameCtrl::LoadOrder() {
    Remove(m_NewScreen);  // of a load that this one replaces
    m_IEnumerator = ObjectLoad();
    m_LoadLock = std::make_unique<Busy>(ref_Canvas);
}

// Stepped by hand, once a frame: it only ever waits for the next one.
Routine OutGameCtrl::ObjectLoad() {
    auto& progress = LoadingScreen::Progress();
    int steps[3];
    for (int& step : steps) step = progress.AddCapacity(0.5f / 3);
    std::string path = OutGameDef::ScreenTemplate(m_NextKind);
    if (path.empty()) {
        Log::Error("<color=yellow>Not Found Path</color>", m_NextKind);
        path = OutGameDef::ScreenTemplate(SCREEN_KIND::HOME);
    }
    progress.SetProgress(steps[0], 0.9f);
    while (m_ref_MainUnitCtrl && !m_ref_MainUnitCtrl->prop_IsLoaded()) co_await NextFrame();
    progress.SetProgress(steps[0], 1);
    if (m_ref_MainUnitCtrl)
        if (auto header = m_ref_MainUnitCtrl->prop_MainUI()) header->DispParamUpdate(true);

    Screen holder = m_NewScreen = SimpleComponent<OutGameBase>::Make();
    progress.SetProgress(steps[1], 0.9f);
    if (PrefabLoader::Exists(path)) co_await holder->LoadAsyncWait(path);
    progress.SetProgress(steps[1], 1);
    bool isPushed = false;
    if (auto screen = holder->Ctrl()) {
        holder->SetActive(true);
        screen->MakeScreen(m_ref_MainUnitCtrl);
        progress.SetProgress(steps[2], 0.9f);
        while (screen && !screen->prop_IsLoaded()) co_await NextFrame();
        Push(std::exchange(m_NewScreen, nullptr));
        isPushed = true;
    } else {
        Log::Error("there is no screen ", m_NextKind, " yet");
        Remove(m_NewScreen);
    }
    progress.SetProgress(steps[2], 1);
    Remove(m_TempScreen);
    LoadingScreen::FadeOut();
    if (!isPushed) co_return StayOnScreen();  // the kinds go with the screens
    KindRecord();
    EndLoad();
    if (auto screen = holder->Ctrl()) screen->Begin();
}
void OutGameCtrl::EndLoad() {
    m_LoadLock = nullptr;
    m_State = STATE::UPDATE;
    m_IEnumerator = {};
}

void OutGameCtrl::Push(const Screen& screen) {
    if (std::exchange(m_AddPoint, ADD_OBJECT_POINT::LAST) == ADD_OBJECT_POINT::FRONT) {
        m_OutGameCtrlList.insert(m_OutGameCtrlList.begin(), screen);
        screen->Ctrl()->SetAsFirstSibling();
        m_CrntKind = SCREEN_KIND::NONE;  // it takes the place of the one that leaves
        if (m_OutGameCtrlList.size() < 2) return;
        Remove(m_OutGameCtrlList.back());
        m_OutGameCtrlList.pop_back();
        return;
    }
    bool isLeft = std::exchange(m_IsLeavePrevScreen, false);
    if (!m_OutGameCtrlList.empty()) {
        m_OutGameCtrlList.back()->SetActive(isLeft);
        m_OutGameCtrlList.back()->Ctrl()->SetEnable(isLeft);
    }
    m_OutGameCtrlList.push_back(screen);
}

void OutGameCtrl::KindRecord() {
    if (m_CrntKind != SCREEN_KIND::NONE) m_PrevKind.push_back(m_CrntKind);
    m_CrntKind = m_NextKind;
    m_NextKind = SCREEN_KIND::NONE;
}

// The caller may be the screen itself: its object goes at the end of the frame, and does nothing more until then.
void OutGameCtrl::Remove(Screen& screen) {
    if (!screen) return;
    screen->SetActive(false);
    if (auto ctrl = screen->Ctrl()) ctrl->Destroy();
    screen->Dispose();
    screen = nullptr;
}

// ---- Going back

void OutGameCtrl::ReturnScreen() {
    if (IsLoading()) return StayOnScreen();  // what was to come turned round
    if (m_PrevKind.empty() && m_CrntKind == SCREEN_KIND::HOME) return ChangeScene(OutGameDef::SCENE__QUIT);
    if (!m_PrevKind.empty() && m_OutGameCtrlList.size() >= 2) {
        DestroyScreen(m_OutGameCtrlList.size() - 1);
        return Uncover();
    }
    if (m_CrntKind == SCREEN_KIND::NONE) return Log::Error("戻る画面が異常値です。");
    // Nothing below: the screen that usually is takes its place.
    if (m_PrevKind.empty()) m_AddPoint = ADD_OBJECT_POINT::FRONT;
    m_NextKind = OutGameDef::DefaultPrevScreenKind(m_CrntKind);
    m_State = STATE::UPDATE;
}

// The last screen on the stack is in use again.
void OutGameCtrl::Uncover() {
    m_NextKind = SCREEN_KIND::NONE;
    m_State = STATE::UPDATE;
    m_OutGameCtrlList.back()->SetActive(true);
    m_OutGameCtrlList.back()->Ctrl()->SetEnable(true);
}

void OutGameCtrl::DestroyScreen(size_t destroy_index) {
    if (destroy_index == 0 || destroy_index >= m_OutGameCtrlList.size()) return;
    Remove(m_OutGameCtrlList[destroy_index]);
    m_OutGameCtrlList.erase(m_OutGameCtrlList.begin() + static_cast<std::ptrdiff_t>(destroy_index));
    if (destroy_index - 1 >= m_PrevKind.size()) return;
    auto kind = m_PrevKind.begin() + static_cast<std::ptrdiff_t>(destroy_index - 1);
    m_CrntKind = *kind;
    m_PrevKind.erase(kind);
}

void OutGameCtrl::TurnOffScreen(SCREEN_KIND screen_kind, bool is_prev_clear) {
    if (m_OutGameCtrlList.empty()) return Log::Warning("画面がありません");
    size_t keep = 0;
    for (size_t i = m_PrevKind.size(); i-- > 0;)
        if (m_PrevKind[i] == SCREEN_KIND::HOME || m_PrevKind[i] == screen_kind) {
            keep = i;
            break;
        }
    m_TempScreen = m_OutGameCtrlList.back();
    m_OutGameCtrlList.pop_back();
    m_TempScreen->SetActive(true);
    m_TempScreen->Ctrl()->Leave();
    m_CrntKind = GetPrevScreenKind();
    if (!m_PrevKind.empty()) m_PrevKind.pop_back();
    for (size_t i = m_OutGameCtrlList.size(); i-- > keep + 1;) DestroyScreen(i);
    if (keep > 0) {
        Remove(m_TempScreen);
        return Uncover();
    }
    if (is_prev_clear) {
        for (auto& screen : m_OutGameCtrlList) Remove(screen);
        m_OutGameCtrlList.clear();
        m_PrevKind.clear();
        m_CrntKind = SCREEN_KIND::NONE;
    }
    m_NextKind = screen_kind;
    NextScreen(false);
}

}  // namespace OutGame

// What the settings change while a battle runs.
#include "battle/flow/BattleGameMain.h"
#include "core/CommonUtil.h"
#include "debug/TestBattle.h"
#include "engine/Clock.h"
#include "engine/Graphics.h"
#include "engine/Scene3D.h"
#include "player/localsave/BattleRestore.h"
#include "system/SoundMgr.h"
#include "units/GridMapCtrl.h"
#include "units/QuestParamPfb.h"
#include "units/StageParam.h"

void BattleGameMain::OnCloseSystemSetting() {
    PauseEnd();
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->controlable(true);
}
void BattleGameMain::SetGameMode(SystemSetting::GameMode) { OnRestartButton(); }
void BattleGameMain::SetAutoPlay(bool isOn) {
    for (auto& kj : m_Field.m_KaijuList)
        if (kj->PlayerSide() == PlayerSide::Player) kj->IsAutoMove(isOn);
}
void BattleGameMain::SetGrid(bool isOn, bool) {
    if (m_Stage.m_GridNode) m_Stage.m_GridNode->DestroyNow();
    m_Field.m_GridMap = nullptr;
    if (!isOn) return;
    if (!m_Stage.m_StageParam) return Log::Error("StageParam is not initialized.");
    m_Field.m_GridMap = Shared<GridMap::Cells>::Make(m_Stage.m_StageParam->MakeCells());
    m_Stage.m_GridNode = engine::SceneObject::Make("Grid");
    m_Stage.m_GridNode->Add<GridMap::Ctrl>()->Init(m_Field.m_GridMap);
}
void BattleGameMain::SetPopupUI(bool isOn) {
    for (auto& kj : m_Field.m_KaijuList)
        if (!kj->IsDead()) kj->SetPopupUIVisible(isOn);
}
void BattleGameMain::SetMarkerVisible(bool isOn) {
    for (auto& kj : m_Field.m_KaijuList)
        if (!kj->IsDead()) kj->SetMarkerVisible(isOn);
}
void BattleGameMain::SetAdditionalLight(bool isOn) { SystemSetting::SetAdditionalLight(LightSet(), isOn); }
BattleGameMain::SceneRef BattleGameMain::LightSet() const {
    return m_Stage.m_LightRoot ? m_Stage.m_LightRoot->FindChild("LightSet1") : SceneRef();
}
void BattleGameMain::UpdateQualitySetting(bool applyFPS) {
    auto [shadows, hasAdditionalLight] = SystemSetting::ApplyQuality(applyFPS);
    SetShadowSetting(shadows);
    SetAdditionalLight(hasAdditionalLight);
}
// The lights follow the stored setting.
void BattleGameMain::SetShadowSetting(SystemSetting::ShadowFlag flag) {
    for (auto& kj : m_Field.m_KaijuList) kj->SetShadowSetting(flag);
    SystemSetting::SetupLights(LightSet());
}
void BattleGameMain::SetResolution3D(SystemSetting::Resolution3D resolution) {
    using enum SystemSetting::Resolution3D;
    auto& camera = m_Stage.m_CameraControll;
    if (!camera) return;
    auto screen = Canvas() ? Canvas()->FindChild("RenderedScreen") : nullptr;
    camera->ChangeRenderTarget({}, 0, 0);
    m_Stage.m_CutSceneCtrl.SetRenderTarget({});
    for (auto [size, name] : {std::pair{_1024x1024, "1024x1024"}, {_512x512, "512x512"}}) {
        auto child = screen ? screen->FindChild(name) : nullptr;
        if (!child) continue;
        auto image = size == resolution ? child->Get<engine::RawImage>() : nullptr;
        auto texture = image ? std::dynamic_pointer_cast<engine::RenderTexture>(image->Texture) : nullptr;
        child->SetActive(texture != nullptr);
        if (!texture) continue;
        camera->ChangeRenderTarget(texture, 1920, 1080);
        m_Stage.m_CutSceneCtrl.SetRenderTarget(texture);
    }
}
void BattleGameMain::OnBGMChange(bool isOn) { PlayBGM(isOn); }
void BattleGameMain::ChangeStage(const std::string& path) { StageParamLoader::I()->ChangeSceneFromParam(path, m_Field.IsArenaMode()); }

void BattleGameMain::OnReturnButton() {
    if (m_Field.m_QuestParam) BattleRestore().Delete();
    CommonUtil::ChangeScene(Test::ReturnScene(), LoadingScreen::DISP_MODE::NONE);
}

// ---- Once more, from the versus screen -----------------------------------------------------------------

void BattleGameMain::OnRestartButton() { StartRoutine(seq_WaitRestart()); }
engine::Routine BattleGameMain::seq_WaitRestart() {
    // Whatever is being shown ends first, quickly.
    engine::Time::TimeScale(100);
    while (m_Playing.IsRunning() || m_Flow.m_SeqSkillBootWait.IsRunning() || GetState() == State::BOOT_SKILL) co_await engine::NextFrame();
    for (auto* list : {&m_Field.m_KaijuList, &m_Assets.m_ExtraCharList}) {
        for (auto& kj : *list)
            if (kj) kj->DestroyAll();
        list->clear();
    }
    m_Field.m_DispDangerRangeEnemyList.clear();
    m_Field.m_SummonedList.clear();
    m_Stage.m_CutSceneCtrl.DestroyMainScene();
    if (m_Field.m_QuestParam) {
        m_Field.m_QuestParam->Init(m_Setup.m_IsBootFromRestore);
        m_Field.m_QuestPopListCopy = m_Field.m_QuestParam->GetQuestPopList();
    }
    m_Skills.ForgetFieldSkill();
    SystemSetting::m_IsAutoPlay = false;
    m_Setup.m_GameSpeedMode = GameSpeedMode::Default;
    engine::Time::TimeScale(1);
    ChangeGridMapState(State::VS_SCREEN_IN);
    if (m_Stage.m_StageCamera) m_Stage.m_StageCamera->SetEnabled(true);
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->OnRestartButtonDown();
    Sound::SoundMgr::I()->StopJingle();
}

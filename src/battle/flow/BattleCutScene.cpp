#include "battle/flow/BattleCutScene.h"

#include "battle/ui/UIBattleMsg.h"
#include "battle/ui/UIDamage.h"
#include "core/CommonSound.h"
#include "engine/Animator.h"
#include "engine/Clock.h"
#include "engine/Graphics.h"
#include "engine/Scene3D.h"
#include "engine/Template.h"
#include "masterdata/DBCharaParam.h"
#include "script/CommandScriptCtrl.h"
#include "units/KaijuModel.h"

using engine::Routine;
using engine::SceneObject;
using Type = AttackResult::Type;

static constexpr float START_WAITSEC = 0.5f, FADEOUT_WAITSEC = 0.5f, END_FADEIN_WAITSEC = 0.5f, PREVIEW_1ST_CUT_WAITSEC = 2,
                       PREVIEW_1ST_CUT_WAITSEC_LIBRARY = 1;
static constexpr const char* FadePath = "UI/Common/FadeA/pfb_ui_FadeA_BattleCutScene";

BattleCutScene::BattleCutScene()
    : m_Defense(std::make_shared<SimpleComponent<CommandScript::CommandScriptCtrl>>()),
      m_Avoid(std::make_shared<SimpleComponent<CommandScript::CommandScriptCtrl>>()),
      m_UIAttackMsg(std::make_shared<SimpleComponent<UIBattle::UIBattleMsgAttackCtrl>>()),
      m_UIDamage(std::make_shared<SimpleComponent<UIBattle::UIDamage>>()),
      m_CommonSound(std::make_shared<SimpleComponent<CommonSound>>()) {}
BattleCutScene::~BattleCutScene() { DestroyMainScene(); }

// ---- Set-up ----------------------------------------------------------------------------------------

void BattleCutScene::Init(const engine::Ref<ICutSceneField>& field, const SceneRef& canvas, const SceneRef& lightRoot) {
    m_Field = field;
    m_Canvas = canvas;
    SetDefaultLight(lightRoot);
}
Routine BattleCutScene::LoadFade(SceneRef canvas) {
    if (m_FadeObj || !canvas) co_return;
    PrefabLoader loader;
    loader.LoadAsync(FadePath);
    co_await loader.WaitAsync();
    auto prefab = loader.GetPrefabObject();
    m_FadeObj = prefab ? engine::Instantiate(prefab->Root, canvas.Get()) : nullptr;
    if (!m_FadeObj) co_return;
    m_FadeObj->SetActive(false);
    m_FadeObj->SetSiblingIndex(0);
}
Routine BattleCutScene::LoadCommon() {
    co_await m_Defense->LoadAsyncWait("Character/BONE_TA_00_AA/Scn/DEF00/pfb_scn_BONE_TA_00_AA_DEF00");
    co_await m_Avoid->LoadAsyncWait("Character/BONE_TA_00_AA/Scn/AVD00/pfb_scn_BONE_TA_00_AA_AVD00");
    co_await m_UIAttackMsg->LoadAsyncWait("UI/Battle/BattleMsg/pfb_ui_BattleMsg_AttackCtrl", m_Canvas);
    co_await m_UIDamage->LoadAsyncWait("UI/Battle/Damage/pfb_ui_Damage", m_Canvas);
    if (m_UIAttackMsg->Ctrl()) co_await m_UIAttackMsg->Ctrl()->InitAsync();
    for (auto& script : {m_Defense, m_Avoid})
        if (script->Ctrl()) co_await script->Ctrl()->PreloadAsync();
    co_await LoadFade(m_Canvas);
}
Routine BattleCutScene::InitPreviewMode(std::shared_ptr<engine::RenderTexture> rt, SceneRef parent, PreviewType previewType) {
    m_PreviewType = previewType;
    auto canvas = SimpleComponent<SceneObject>::Make(), light = SimpleComponent<SceneObject>::Make(),
         area = SimpleComponent<SceneObject>::Make();
    co_await canvas->LoadAsyncWait("Prefab/pfb_ui_Canvas", parent);
    co_await light->LoadAsyncWait("Prefab/pfb_lgt_DefaultSceneLight", parent);
    co_await area->LoadAsyncWait(
        previewType == PreviewType::CharaGet ? "Stage/ATTACK/GT000/pfb_stg_ATT_GT000_00" : "Stage/ATTACK/AR000/pfb_stg_ATT_AR000_00",
        parent);
    co_await m_CommonSound->LoadAsyncWait("Sound/SE/Common/pfb_snd_CommonSE", parent);
    for (auto& part : {canvas, light, area}) part->SetActive(true);
    m_CommonSound->SetActive(true);
    canvas->SetAsLastSibling();
    m_Stage = area->Inst();
    Init({}, canvas->Inst(), light->Inst());
    co_await LoadFade(m_Canvas);
    if (previewType != PreviewType::Sp) co_return;
    m_RenderTarget = rt;
    if (auto camera = m_Canvas ? m_Canvas->GetBelow<engine::Camera>(true) : nullptr) camera->TargetTexture = rt;
}
Routine BattleCutScene::InitStoryDemoMode() {
    Init({}, {}, {});
    co_return;
}

// ---- Starting --------------------------------------------------------------------------------------

void BattleCutScene::SetActor(const KaijuRef& player, const KaijuRef& enemy) {
    m_Player = player;
    m_Enemy = enemy;
}
void BattleCutScene::StartList(const std::vector<std::string>& prefabPathList, const AttackResult& attackResult, SceneType sceneType,
                               bool isAutoStart, bool isAutoEnd) {
    for (auto& scene : m_Scenes)
        if (scene->Ctrl()) scene->Ctrl()->End();
    if (!prefabPathList.empty()) {
        DestroyMainScene();
        for (auto& path : prefabPathList) {
            m_Scenes.push_back(std::make_shared<SimpleComponent<CommandScript::CommandScriptCtrl>>());
            m_Scenes.back()->LoadAsync(path);
        }
    }
    m_Index = 0;
    m_UpdateStep = Step::Loading;
    m_AttackResult = attackResult;
    m_SceneType = sceneType;
    m_IsAutoStart = isAutoStart;
    m_IsAutoEnd = isAutoEnd;
    if (m_PreviewType != PreviewType::None) Fade(true, true);
    m_Reaction = nullptr;
    m_WaitTimer = 0;
    m_IsDamageShown = m_IsPlaying = m_IsScriptEnd = m_IsSkip = false;
    m_IsActive = m_MayTurnLights = true;
    for (auto& script : {m_Defense, m_Avoid}) script->SetActive(false);
    m_UIDamage->SetActive(false);
    DispStartMsg();
}
void BattleCutScene::LoadPreview(const std::vector<std::string>& prefabPaths) {
    std::vector<std::string> paths;
    for (auto& path : prefabPaths)
        if (!path.empty() && path != "0") paths.push_back(path);
    StartList(paths, {}, m_PreviewType == PreviewType::Sp ? SceneType::Preview : SceneType::Other, false, true);
    m_IsPreview1stCutEnd = false;
}
void BattleCutScene::StartPreview(const std::vector<std::string>& prefabPaths) {
    LoadPreview(prefabPaths);
    m_IsAutoStart = true;
}
void BattleCutScene::StartStoryDemo(const std::string& prefabPath, const std::string& funcName, bool isAutoStart, bool disableSceneCamera) {
    m_FuncName = funcName;
    m_IsSceneCameraOff = disableSceneCamera;
    StartList({prefabPath}, {}, SceneType::Other, isAutoStart, true);
}
void BattleCutScene::PlayLoadedScene(const std::string& funcName) {
    m_FuncName = funcName;
    m_IsAutoStart = true;
    m_WaitTimer = START_WAITSEC;
}

// ---- Each frame ------------------------------------------------------------------------------------

BattleCutScene::Script BattleCutScene::Current() const {
    return m_Reaction ? m_Reaction : m_Index < m_Scenes.size() ? m_Scenes[m_Index] : nullptr;
}

// Whatever could not be loaded drops out. False when nothing is left.
bool BattleCutScene::StepLoading() {
    for (auto& scene : m_Scenes)
        if (!scene->IsDone()) return true;
    std::erase_if(m_Scenes, [](auto& scene) {
        if (scene->IsLoaded()) return false;
        Log::Error("a scene could not be loaded");
        return true;
    });
    for (auto& scene : m_Scenes) {
        scene->SetAsFirstSibling();
        scene->Ctrl()->PreloadStart();
    }
    m_UpdateStep = Step::PreWait1;
    return !m_Scenes.empty();
}

bool BattleCutScene::UpdateScene(UpdateMode mode, bool isLibrary) {
    float seconds = engine::Time::DeltaTime();
    if (m_IsSkip && m_UpdateStep >= Step::Loading && m_UpdateStep <= Step::Playing) return End(mode);
    switch (m_UpdateStep) {
        case Step::Idle:
        case Step::ViewerEnd: return false;
        case Step::Skipped: return true;
        case Step::Loading: return !StepLoading() && End(mode);
        case Step::PreWait1:
            if (std::any_of(m_Scenes.begin(), m_Scenes.end(), [](auto& scene) { return scene->Ctrl() && !scene->Ctrl()->IsReady(); }))
                return false;
            m_WaitTimer = 0;
            m_UpdateStep = Step::PreWait2;
            return false;
        case Step::PreWait2:
            m_WaitTimer += seconds;
            if (m_WaitTimer < START_WAITSEC || !m_IsAutoStart) return false;
            PlayMainScene();
            if (m_PreviewType != PreviewType::None) Fade(false, false);
            m_WaitTimer = 0;
            m_UpdateStep = Step::Playing;
            return false;
        case Step::Playing: StepPlaying(seconds, isLibrary); return false;
        case Step::FadeOut:
            m_WaitTimer += seconds;
            if (mode == UpdateMode::Viewer) {
                if (m_WaitTimer >= FADEOUT_WAITSEC) m_UpdateStep = Step::ViewerEnd;
                return m_SceneType == SceneType::Other;
            }
            if (m_WaitTimer < FADEOUT_WAITSEC) return false;
            OnEnd();
            m_WaitTimer = m_SceneType == SceneType::Preview ? END_FADEIN_WAITSEC : 0;
            if (m_SceneType != SceneType::Preview) Fade(false, false);
            m_UpdateStep = Step::End;
            return false;
        case Step::End:
            m_WaitTimer += seconds;
            if (m_WaitTimer < END_FADEIN_WAITSEC) return false;
            if (m_FadeObj) m_FadeObj->SetActive(false);
            m_UpdateStep = Step::Idle;
            return true;
    }
    return false;
}
// At once.
bool BattleCutScene::End(UpdateMode mode) {
    if (mode == UpdateMode::Normal) OnEnd();
    if (m_FadeObj) m_FadeObj->SetActive(false);
    m_UpdateStep = Step::Skipped;
    return true;
}

void BattleCutScene::StepPlaying(float seconds, bool isLibrary) {
    CheckDamage();
    auto scene = Current();
    if (scene && scene->Ctrl() && !scene->Ctrl()->IsEnd()) return CheckBranch();
    if (m_SceneType == SceneType::Preview && m_Scenes.size() > 1 && m_Index == 0) {
        m_WaitTimer += seconds;
        m_IsPreview1stCutEnd = true;
        if (m_WaitTimer < (isLibrary ? PREVIEW_1ST_CUT_WAITSEC_LIBRARY : PREVIEW_1ST_CUT_WAITSEC)) return;
    }
    if (scene) scene->SetActive(false);
    m_Reaction = nullptr;
    if (m_Index < m_Scenes.size() && ++m_Index < m_Scenes.size()) {
        PlayMainScene();
        return DispStartMsg();
    }
    m_IsScriptEnd = true;
    if (!m_IsAutoEnd) return;
    m_WaitTimer = 0;
    Fade(true, false);
    m_UpdateStep = Step::FadeOut;
}

// ---- One script ------------------------------------------------------------------------------------

void BattleCutScene::Begin(const Script& script, bool isFirst) {
    auto& ctrl = script->Ctrl();
    for (auto& unit : {m_Player, m_Enemy})
        if (unit) unit->SetVisible(false);
    script->SetActive(true);
    ctrl->GameMainObj = m_Field;
    ctrl->SetRenderTarget(m_RenderTarget);
    if (m_IsSceneCameraOff) ctrl->EnableSceneCamera(false);
    ctrl->SetActor(m_Player ? m_Player->GetModel() : SceneRef(), m_Enemy ? m_Enemy->GetModel() : SceneRef(), m_Stage);
    if (m_Player) ctrl->SetPlayerSide(m_Player->GetPlayerSideForUI() == PlayerSide::Player);
    if (isFirst)
        for (auto& unit : {m_Player, m_Enemy})
            if (unit) unit->EnterCutScene();
    ctrl->Play(m_FuncName, false);
}
void BattleCutScene::PlayMainScene() {
    auto& scene = m_Scenes[m_Index];
    if (!scene->Ctrl()) return;
    m_IsPlaying = true;
    if (m_Index == 0 && m_Field) m_Field->CutSceneOnPlay();
    Begin(scene, m_Index == 0);
    auto& ctrl = scene->Ctrl();
    int branch = ctrl->GetCommandFrame(CommandScript::CommandType::AttackBranchTiming);
    int damage = ctrl->GetCommandFrame(CommandScript::CommandType::DamageDispTiming);
    bool isHit = m_AttackResult.m_Type == Type::DAMAGE;
    m_BranchFrame = isHit ? (branch >= 1 ? branch : -1) : branch >= 1 ? branch - 2 : 45;
    // A reaction scene shows the number itself.
    m_DamageFrame = !isHit ? INT32_MAX : damage >= 0 ? damage : ctrl->GetEndFrame() - (m_SceneType == SceneType::SpAttack ? 60 : 30);
    SetLightDir(true);
}

// Where the blow meets: a guarded or missed one goes on as the target's reaction.
void BattleCutScene::CheckBranch() {
    size_t attack = m_SceneType == SceneType::GeldaSpAttack && m_Scenes.size() > 1 ? 1 : 0;
    if (m_Reaction || m_Index != attack || m_BranchFrame <= 0 || m_Scenes[m_Index]->Ctrl()->GetCurrentFrame() < m_BranchFrame) return;
    m_BranchFrame = -1;
    if (m_AttackResult.m_Type != Type::DAMAGE) PlayReaction(m_AttackResult.m_Type == Type::DEFENSE ? m_Defense : m_Avoid);
    SetLightDir(false);
}
void BattleCutScene::PlayReaction(const Script& reaction) {
    if (!reaction->Ctrl()) return;
    m_Scenes[m_Index]->Ctrl()->Stop();
    m_Scenes[m_Index]->SetActive(false);
    m_Reaction = reaction;
    m_IsDamageShown = false;
    Begin(reaction, false);
}

// ---- What lies over it -------------------------------------------------------------------------------

// Of several scripts one shows the attack itself.
bool BattleCutScene::IsDamageDispScene() const {
    if (m_SceneType == SceneType::GeldaSpAttack) return m_Scenes.size() < 2 || m_Index == 1;
    return IsAttackScene() && m_Index == 0;
}
void BattleCutScene::CheckDamage() {
    if (!IsDamageDispScene()) return m_UIDamage->SetActive(false);
    auto scene = Current();
    if (m_IsDamageShown || !scene || !scene->Ctrl() || scene->Ctrl()->GetCurrentFrame() < (m_Reaction ? 0 : m_DamageFrame)) return;
    m_IsDamageShown = true;
    int damage = m_AttackResult.m_Damage;
    if (auto& ui = m_UIDamage->Ctrl()) {
        m_UIDamage->SetActive(true);
        ui->SetOffsetPos(0, 64, 0);
        ui->SetScale(2);
        ui->Play(damage, m_AttackResult.m_Type, m_AttackResult.m_IsCritical);
    }
    if (m_Field) m_Field->CutSceneOnDamageDisp(damage);
}
void BattleCutScene::DispStartMsg() {
    bool isShown = IsAttackScene() && IsDamageDispScene();
    m_UIAttackMsg->SetActive(isShown);
    auto& ui = m_UIAttackMsg->Ctrl();
    if (!isShown || !ui) return;
    auto half = m_Player ? m_Player->GetPlayerSideForUI() : PlayerSide::Player;
    if (m_SceneType == SceneType::NormalAttack) return ui->PlayAttackMsg(half, m_AttackResult.m_Counter == AttackResult::Counter::APPLY);
    auto param = m_Player ? m_Player->Stat().Param : KaijuStatus::CharaParam();
    ui->PlaySpAttackMsg(half, param ? param->m_SpAttackName : m_SceneType == SceneType::SpAttack ? "必殺技" : "ゲルダ必殺技");
}
// Black around normal attacks; the others end in white.
void BattleCutScene::Fade(bool isOut, bool isEntering) {
    if (!m_FadeObj) return;
    if (m_SceneType == SceneType::Other) return m_FadeObj->SetActive(false);
    if (isOut)
        if (auto image = m_FadeObj->Get<engine::Image>())
            image->Color = m_SceneType == SceneType::NormalAttack || isEntering ? engine::Color(0, 0, 0) : engine::Color(1, 1, 1);
    m_FadeObj->SetActive(true);
    if (auto animator = m_FadeObj->Get<engine::Animator>()) animator->Play(isOut ? "in" : "out");
}

// ---- The end -----------------------------------------------------------------------------------------

void BattleCutScene::OnEnd() {
    if (!m_IsActive) return;
    if (m_IsPlaying)
        for (auto& unit : {m_Player, m_Enemy})
            if (unit) unit->ExitCutScene();
    m_IsPlaying = m_IsActive = m_IsScriptEnd = m_IsSkip = false;
    m_MayTurnLights = true;
    DestroyMainScene();
    ResetFieldLight();
    for (auto& script : {m_Defense, m_Avoid}) script->SetActive(false);
    m_UIAttackMsg->SetActive(false);
    m_UIDamage->SetActive(false);
    if (m_Field) m_Field->CutSceneOnEnd();
}
void BattleCutScene::Stop() {
    auto stop = [](const Script& script) {
        if (script->Ctrl()) script->Ctrl()->Stop();
        script->SetActive(false);
    };
    for (auto& scene : m_Scenes) stop(scene);
    stop(m_Defense);
    stop(m_Avoid);
}
void BattleCutScene::DestroyMainScene() {
    for (auto& scene : m_Scenes) {
        if (scene->Ctrl()) scene->Ctrl()->Stop();  // nothing in it moves its actors once more
        scene->Dispose();
    }
    m_Scenes.clear();
    m_Index = 0;
    m_Reaction = nullptr;
}

// ---- Lights ------------------------------------------------------------------------------------------

static engine::Ref<SceneObject> OnlyChild(const char* name, const char* otherwise) {
    auto object = SceneObject::Find(name);
    if (!object) {
        Log::Warning("cannot found [", name, "]");
        return {};
    }
    auto& children = object->Children();
    if (children.size() != 1) Log::Warning(otherwise);
    return children.empty() ? nullptr : children.front().get();
}
BattleCutScene::SceneRef BattleCutScene::FindDefaultStage() { return OnlyChild("Attack", "invalid AttackArea setting."); }
BattleCutScene::SceneRef BattleCutScene::FindDefaultLight() { return OnlyChild("Light", "invalid Light setting."); }

void BattleCutScene::SetDefaultLight(const SceneRef& lightRoot) {
    m_LightRoot = lightRoot;
    m_Lights.clear();
    auto set = lightRoot ? lightRoot->FindChild("LightSet1") : nullptr;
    if (!set) return;
    for (auto& light : set->GetAllBelow<engine::Light>(true)) m_Lights.push_back({light, light->Place().Rotation(), light->CullingMask});
    if (m_Lights.size() != 2) Log::Error("Invalid Light Setting.");
}
void BattleCutScene::SetLightDir(bool isToPlayer) {
    if (!m_MayTurnLights || m_Lights.size() != 2) return;
    for (size_t i = 0; i < 2; ++i)
        if (m_Lights[i].light) m_Lights[i].light->Place().SetRotation(engine::Quaternion::Euler(45, (i == 0) == isToPlayer ? 180 : 0, 0));
}
void BattleCutScene::ResetFieldLight() {
    for (auto& [light, rotation, mask] : m_Lights) {
        if (!light) continue;
        light->Place().SetRotation(rotation);
        light->CullingMask = mask;
    }
    if (m_LightRoot) m_LightRoot->SetActive(true);
}
void BattleCutScene::ReleaseLights() {
    ResetFieldLight();
    m_MayTurnLights = false;
}
void BattleCutScene::AddLightLayer(const std::string& layerName) {
    int layer = engine::LayerIndex(layerName);
    for (auto& param : m_Lights)
        if (param.light && layer >= 0) param.light->CullingMask |= 1 << (layer % 32);
}

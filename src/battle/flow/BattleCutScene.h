// Plays the scenes of a battle, and those that other screens show as previews and stories: one or several scripts after another,
// with the attack's name and damage over them. A guarded or missed blow leads into a shared reaction scene.
//
//     scene.SetActor(attacker, target);
//     scene.StartList({path}, result, SceneType::NormalAttack, true, true);
//     if (scene.UpdateScene()) ... it is over
//
// A scene that is missing or can't be loaded is passed over: whoever waits goes on.
#pragma once
#include <map>

#include "assets/SimpleComponent.h"
#include "battle/BattleTypes.h"
#include "battle/flow/ICutSceneField.h"
#include "engine/Routine.h"

class CommonSound;
namespace CommandScript {
class CommandScriptCtrl;
}
namespace UIBattle {
class UIBattleMsgAttackCtrl;
class UIDamage;
}  // namespace UIBattle
namespace engine {
class Light;
class RenderTexture;
}  // namespace engine

class BattleCutScene {
public:
    using SceneRef = engine::Ref<engine::SceneObject>;
    using KaijuRef = engine::Ref<KaijuModel>;
    MEMBER_ENUM(SceneType, NormalAttack = 0, SpAttack, GeldaSpAttack, Preview, Other)
    MEMBER_ENUM(PreviewType, None = 0, Sp, CharaGet)  // a special attack's, a new kaiju's
    MEMBER_ENUM(UpdateMode, Normal = 0, Viewer)       // a viewer's scene stays as it ends

    BattleCutScene();
    ~BattleCutScene();
    void Init(const engine::Ref<ICutSceneField>& field, const SceneRef& canvas, const SceneRef& lightRoot);
    engine::Routine LoadCommon();
    engine::Routine InitPreviewMode(std::shared_ptr<engine::RenderTexture> rt, SceneRef parent, PreviewType previewType);
    engine::Routine InitStoryDemoMode();

    // ---- Playing
    void SetActor(const KaijuRef& player, const KaijuRef& enemy);
    void SetStage(const SceneRef& stage) { m_Stage = stage; }
    void SetRenderTarget(const std::shared_ptr<engine::RenderTexture>& rt) { m_RenderTarget = rt; }
    void StartList(const std::vector<std::string>& prefabPathList, const AttackResult& attackResult, SceneType sceneType, bool isAutoStart,
                   bool isAutoEnd);
    void LoadPreview(const std::vector<std::string>& prefabPaths);  // at most three; begun later by PlayLoadedScene
    void StartPreview(const std::vector<std::string>& prefabPaths);
    void StartStoryDemo(const std::string& prefabPath, const std::string& funcName, bool isAutoStart, bool disableSceneCamera);
    void PlayLoadedScene(const std::string& funcName);
    // Once a frame; true: it has ended. isLibrary: a shorter pause between two parts of a preview.
    bool UpdateScene(UpdateMode mode = UpdateMode::Normal, bool isLibrary = false);
    void Skip() { m_IsSkip = true; }
    void Stop();
    void DestroyMainScene();

    bool IsIdle() const { return m_UpdateStep == Step::Idle; }
    bool IsActive() const { return m_IsActive; }    // started, and not over
    bool IsPlaying() const { return m_IsPlaying; }  // a script has begun
    bool IsLoaded() const { return m_UpdateStep > Step::PreWait1; }
    bool IsScriptEnd() const { return m_IsScriptEnd; }
    bool IsPreview1stCutEnd() const { return m_IsPreview1stCutEnd; }
    SceneType GetSceneType() const { return m_SceneType; }
    bool IsAttackScene() const { return m_SceneType <= SceneType::GeldaSpAttack; }
    const AttackResult& Shown() const { return m_AttackResult; }  // by an attack's scene

    // ---- The field's lights: turned to whoever acts, and back at the end
    void AddLightLayer(const std::string& layerName);
    void ReleaseLights();                // back now, and left alone until the next scene
    static SceneRef FindDefaultStage();  // what stands in the scene for attacks, and its light
    static SceneRef FindDefaultLight();

private:
    enum class Step { Idle, Loading, PreWait1, PreWait2, Playing, FadeOut, End, Skipped, ViewerEnd };
    using Script = std::shared_ptr<SimpleComponent<CommandScript::CommandScriptCtrl>>;
    struct LightParam {
        engine::Ref<engine::Light> light;
        engine::Quaternion rotation;
        int cullingMask;
    };
    engine::Routine LoadFade(SceneRef canvas);
    bool IsDamageDispScene() const;
    bool StepLoading();
    void StepPlaying(float seconds, bool isLibrary);
    bool End(UpdateMode mode);
    void PlayMainScene();
    void PlayReaction(const Script& reaction);
    void Begin(const Script& script, bool isFirst);
    void CheckBranch();
    void CheckDamage();
    void DispStartMsg();
    void Fade(bool isOut, bool isEntering);
    void OnEnd();
    void SetDefaultLight(const SceneRef& lightRoot);
    void SetLightDir(bool isToPlayer);
    void ResetFieldLight();
    Script Current() const;

    engine::Ref<ICutSceneField> m_Field;  // none outside a battle
    SceneRef m_Canvas, m_Stage, m_LightRoot, m_FadeObj;
    KaijuRef m_Player, m_Enemy;
    AttackResult m_AttackResult;
    SceneType m_SceneType = SceneType::Other;
    PreviewType m_PreviewType = PreviewType::None;
    std::vector<Script> m_Scenes;
    size_t m_Index = 0;  // the one that plays
    Script m_Defense, m_Avoid, m_Reaction;
    std::shared_ptr<SimpleComponent<UIBattle::UIBattleMsgAttackCtrl>> m_UIAttackMsg;
    std::shared_ptr<SimpleComponent<UIBattle::UIDamage>> m_UIDamage;
    std::shared_ptr<SimpleComponent<CommonSound>> m_CommonSound;  // of previews
    std::shared_ptr<engine::RenderTexture> m_RenderTarget;
    std::string m_FuncName = "Main";
    Step m_UpdateStep = Step::Idle;
    float m_WaitTimer = 0;
    int m_BranchFrame = -1, m_DamageFrame = 0;
    bool m_IsDamageShown = false, m_IsPlaying = false, m_IsActive = false, m_IsScriptEnd = false, m_IsSkip = false, m_IsAutoStart = false,
         m_IsAutoEnd = false, m_IsPreview1stCutEnd = false, m_IsSceneCameraOff = false, m_MayTurnLights = true;
    std::vector<LightParam> m_Lights;
};

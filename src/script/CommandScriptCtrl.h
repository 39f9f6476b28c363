// Plays a script: a cut-scene, a story, a piece of the tutorial, a pose. It sits on the root of a template that names the file,
// in words or in the stored form.
//
//     co_await script->PreloadAsync();         // its resources; the script may still be hidden
//     script->SetActor(attacker, target, stage);
//     script->Play("Main", true);              // what is due at frame 0 has run when it returns
//     ... until IsEnd(); then End() leaves its objects as they are, Stop() hides them
//
// A script can't hold up whoever waits for it: what can't be loaded is left out, and one that is hidden, stopped or was never
// begun has ended.
#pragma once
#include <array>
#include <optional>

#include "battle/flow/ICutSceneField.h"
#include "engine/Assets.h"
#include "engine/Describe.h"
#include "engine/OrderedMap.h"
#include "masterdata/DBTextList.h"
#include "script/ICommandScriptObjBase.h"

class PartialGlow;
class PrefabLoader;
namespace engine {
class Camera;
}
namespace Misc {
class MayaCameraConverter;
class ShakeParam;
}  // namespace Misc

namespace CommandScript {

class CommandScriptCopyModelObj;

class CommandScriptCtrl : public engine::Component {
    COMPONENT(CommandScriptCtrl, engine::Component)
    using SceneRef = engine::Ref<engine::SceneObject>;
    MEMBER_ENUM(Phase, Ready, Preloading, Playing, End)

    // ---- Playing
    void PreloadStart();
    engine::Routine PreloadAsync();
    void Play(const std::string& funcName, bool stopOtherFunc);  // beside the others, which begin anew, or alone
    void End() { m_Phase = Phase::Ready; }
    void Stop();
    bool IsReady() const { return m_Phase == Phase::Ready; }  // also before anything was loaded
    bool IsPlaying() const { return m_Phase == Phase::Playing && IsActiveAndEnabled(); }
    bool IsEnd() const { return !IsPlaying(); }
    int GetCurrentFrame() const { return m_Frame; }
    int GetCommandFrame(CommandType type) const;  // of the first such command, or -1
    int GetEndFrame() const { return m_EndFrame; }
    Prop<bool> SkipRequest;  // ends it in the next frame

    // ---- What it plays with; before Play, the owner before the preload
    void SetActor(const SceneRef& player, const SceneRef& enemy, const SceneRef& stage);
    void SetActorInfo(ActorType actorType, const SceneRef& go);
    void SetOwner(const SceneRef& owner) { m_Owner = owner; }
    void SetPlayerSide(bool is1P) { m_Is1P = is1P; }
    void SetRenderTarget(const std::shared_ptr<engine::RenderTexture>& rt) { m_RenderTarget = rt; }
    engine::Ref<ICutSceneField> GameMainObj;  // the battle around it, if any

    // ---- For its objects
    ICommandScriptObjBase* FindObject(ObjectId id) const;
    bool IsToCome(CommandType type, const ICommandScriptObjBase& object) const;  // in a function that was begun
    SceneRef FindGameObject(ObjectId id) const;
    Text GetString(TextAt at) const { return m_File ? m_File->GetString(at) : nullptr; }
    const DB::DBTextList* TextList() const { return &m_TextList; }
    const SceneRef& Canvas() const { return m_Canvas; }
    const std::shared_ptr<engine::AnimatorController>& PlayerAnim() const { return m_PlayerAnim; }
    const std::shared_ptr<engine::RenderTexture>& GetRenderTarget() const { return m_RenderTarget; }

    // ---- _Camera
    void EnableSceneCamera(bool isEnable);
    void ShakeCamera(const std::string& name, bool isInfinite);        // by a curve of the scene camera
    void ShakeCameraUnique(const std::string& name, bool isInfinite);  // ... of the script itself
    void StopShakeCamera();
    // A second camera for one layer, whose picture glows.
    void CreateCloneSceneCamera(const std::shared_ptr<engine::RenderTexture>& rt, const std::string& layerName,
                                const std::shared_ptr<engine::Material>& material);
    const SceneRef& SceneCameraClone() const { return m_SceneCameraClone; }
    const engine::Ref<PartialGlow>& GetPartialGlow() const { return m_PartialGlow; }

    void OnCreate() override { m_IsShown = true; }
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;
    ~CommandScriptCtrl() override;

    std::shared_ptr<engine::BinaryAsset> m_ScriptFile;
    int m_EndFrame = -1;                                                         // below 0: it ends by a skip alone
    std::shared_ptr<engine::AnimatorController> m_CameraAnim1P, m_CameraAnim2P;  // for each half; the second may be missing
    std::shared_ptr<engine::AnimatorController> m_PlayerAnim;
    DB::DBTextList m_TextList;

private:
    struct ResObject {
        SceneRef m_GameObject;  // may be none
        ObjectType m_Type;      // the kind that it acts as
        std::shared_ptr<ICommandScriptObjBase> m_Content;
    };
    struct Running {  // a function that was begun
        const ScriptFile::Function* function;
        size_t next = 0;
        bool IsOver() const { return next >= function->commands.size(); }
    };
    struct ActorModelInfo {
        int m_ResIdx = -1;
        SceneRef m_GameObject;
        std::shared_ptr<ICommandScriptObjBase> m_Actor;
        std::shared_ptr<CommandScriptCopyModelObj> m_Copy;
    };
    struct Kind;

    bool LoadScript();
    void Begin();
    void Step(float seconds);
    void Run(Running& running);
    bool CheckEnd() const;

    // ---- _Loading
    static const Kind* KindOf(int type);
    void ParseResource();
    void Register(int id, ObjectType type, const SceneRef& object, std::shared_ptr<ICommandScriptObjBase> content);
    void BindActor(int id, ObjectType type, ActorType actor, bool isCopy);
    void AddAsyncLoad(int id, engine::Routine load) { m_AsyncLoadList.Set(id, std::move(load)); }
    engine::Routine StepLoads();
    SceneRef Instantiate(const std::string& path, const PrefabLoader& loader, bool isOnCanvas);
    SceneRef MakeHolder(const std::string& name);
    engine::Routine LoadTemplate(int id, const Kind* kind, std::string path);
    engine::Routine LoadNested(SceneRef instance);
    engine::Routine LoadCharaModel(int id, std::string code);
    engine::Routine LoadSound(int id, std::string path);
    engine::Routine LoadSprite(int id, std::string path);
    int GetUIResourceIndex(const SceneRef& obj) const;
    void OrderCanvas();

    // ---- _Camera
    void BuildRig();
    void PointCameras();
    void ForwardShake();

    std::optional<ScriptFile> m_File;
    Phase m_Phase = Phase::Ready;
    float m_Time = 0;  // seconds; stands while a command waits
    int m_Frame = 0;
    bool m_IsWaitCommand = false, m_IsStepping = false, m_Is1P = true;
    bool m_EndsWithFunctions = false, m_IsShown = false;
    std::vector<std::string> m_ExecFunctions;  // what the next start begins
    std::vector<Running> m_Running;
    OrderedMap<int, ResObject> m_ResObjectAll;  // by their places in the script
    std::vector<SceneRef> m_ResLoadObjList;     // made here
    OrderedMap<int, engine::Routine> m_AsyncLoadList;
    SceneRef m_Loader;  // runs them
    std::array<ActorModelInfo, static_cast<size_t>(Idx(ActorType::NUM))> m_ActorModelInfo;
    SceneRef m_Owner;
    engine::Ref<CommandScriptCtrl> m_Parent;  // whose resource it is

    SceneRef m_CameraBase, m_SceneCamera, m_SceneCameraClone, m_OrthoCamera, m_Canvas;
    std::shared_ptr<engine::RenderTexture> m_RenderTarget;
    engine::Ref<Misc::ShakeParam> m_CameraShakeParam;  // the last one that was used
    engine::Ref<PartialGlow> m_PartialGlow;
};

}  // namespace CommandScript

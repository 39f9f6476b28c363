// Plays the cut-scenes of a battle, and those that other screens show as previews and stories. A scene that is missing, can't be
// loaded or never gets ready ends at once: whoever waits for it goes on.
//
//     scene.SetActor(attacker, target);
//     scene.StartMainScene(path, result, SceneType::NormalAttack, true, true);
//     if (scene.UpdateScene()) ... it is over
#pragma once
#include "battle/BattleTypes.h"
#include "battle/flow/ICutSceneField.h"
#include "engine/Routine.h"

namespace engine {
class RenderTexture;
}

class BattleCutScene {
public:
    using SceneRef = engine::Ref<engine::SceneObject>;
    MEMBER_ENUM(SceneType, NormalAttack = 0, SpAttack, GeldaSpAttack, Preview, Other)
    MEMBER_ENUM(PreviewType, None = 0, Sp, CharaGet)
    MEMBER_ENUM(UpdateMode, Normal = 0, Viewer)

    BattleCutScene();
    ~BattleCutScene();
    void Init(const engine::Ref<ICutSceneField>& field, const SceneRef& canvas, const SceneRef& lightRoot);
    engine::Routine LoadCommon();
    engine::Routine InitPreviewMode(std::shared_ptr<engine::RenderTexture> rt, SceneRef parent, PreviewType previewType);
    engine::Routine InitStoryDemoMode();

    // ---- Playing
    void SetActor(const engine::Ref<KaijuModel>& player, const engine::Ref<KaijuModel>& enemy);
    void SetStage(const SceneRef& stage);
    void StartMainScene(const std::string& prefabPath, const AttackResult& attackResult, SceneType sceneType, bool isAutoStart,
                        bool isAutoEnd);
    void StartList(const std::vector<std::string>& prefabPathList, const AttackResult& attackResult, SceneType sceneType, bool isAutoStart,
                   bool isAutoEnd);
    void LoadPreview(const std::vector<std::string>& prefabPaths);  // at most three; begun later by PlayLoadedScene
    void StartPreview(const std::vector<std::string>& prefabPaths);
    void StartStoryDemo(const std::string& prefabPath, const std::string& funcName, bool isAutoStart, bool disableSceneCamera);
    void PlayLoadedScene(const std::string& funcName);
    bool UpdateScene(UpdateMode mode = UpdateMode::Normal, bool isLibrary = false);  // once a frame; true: it has ended
    void Skip();
    void Stop();
    void DestroyMainScene();

    bool IsLoaded() const;
    bool IsPlaying() const;
    bool IsPreview1stCutEnd() const;
    SceneType GetSceneType() const;
    void AddLightLayer(const std::string& layerName);
    static SceneRef FindDefaultStage();  // what stands in the scene for attacks, and its light
    static SceneRef FindDefaultLight();

private:
    struct Impl;
    std::unique_ptr<Impl> m_Impl;
};

// Changes the scene under the loading screen: to one that the program ships with, or to one of an archive.
#pragma once
#include "engine/Describe.h"
#include "engine/Device.h"

namespace AssetBundles::Manager {

class SceneLoader : public engine::Component {
    COMPONENT(SceneLoader, engine::Component)
    static constexpr char kNEXTSCENE[] = "NextScene";
    static inline std::string currentSceneName;

    static void ChangeSceneAsync(const std::string& scenePath);  // returns at once
    static bool IsLoading();                                     // the scene that was asked for last is not there yet
    // Stored on the device, it replaces every other destination.
    static std::string NextScene() { return engine::Device::GetPreference(kNEXTSCENE, currentSceneName); }
    static void NextScene(const std::string& name) { engine::Device::SetPreference(kNEXTSCENE, name); }

    std::string sceneName;
    bool isAdditive = false;
    engine::Ref<engine::SceneObject> loadEventHandler;  // its OnSceneLoaded or OnSceneLoadError is called at the end

    void OnCreate() override;
    void OnStart() override { StartRoutine(Load()); }

private:
    engine::Routine Load();
    engine::Routine InitializeLevelAsync(std::string scenePath);
    engine::Routine LoadFromArchive(std::string place, std::string name);
    engine::Routine TellFailure(std::string error);
    void Tell(std::string_view method);
    bool IsLate() const;  // another scene was asked for since: the way to the title may come at any moment
    std::string m_Error;
    u64 m_SceneNo = 0;
    static inline engine::Ref<SceneLoader> s_Newest;
};

}  // namespace AssetBundles::Manager

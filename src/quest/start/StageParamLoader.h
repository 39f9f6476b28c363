// Loads a stage's parameters and changes to its scene; there the battle takes them over.
#pragma once
#include "core/SingletonMonoBehaviour.h"
#include "units/StageParam.h"

class StageParamLoader : public SingletonMonoBehaviour<StageParamLoader> {
    COMPONENT(StageParamLoader, engine::Component)
    void ChangeSceneFromParam(const std::string& paramFilePath, bool isArenaMode);
    engine::Wait<bool> LoadAsync(std::string paramFilePath);             // false: there is no such stage, and GetParam stays as it was
    void ChangeScene(bool isArenaMode);                                  // to the loaded stage
    bool IsStarting() const { return m_Starting.IsRunning(); }           // ... since ChangeSceneFromParam
    const engine::Ref<StageParam>& GetParam() const { return m_Param; }  // none before the first

private:
    engine::Routine UpdateAsync(std::string paramFilePath, bool isArenaMode);
    engine::RoutineHandle m_Starting;
    engine::Ref<engine::SceneObject> m_Obj;
    engine::Ref<StageParam> m_Param;
};

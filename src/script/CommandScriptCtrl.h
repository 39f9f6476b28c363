// Plays a cut-scene or story script. So far a script is only its length and the points at which it waits for the
// screen that started it.
#pragma once
#include "engine/Describe.h"

namespace CommandScript {

class CommandScriptCtrlBase : public engine::Component {
    COMPONENT(CommandScriptCtrlBase, engine::Component)
    engine::Routine PreloadAsync();
    void Play(const std::string& funcName, bool stopOtherFunc);
    bool IsEnd() const { return m_IsEnd; }

    float Length = 0.5f;  // seconds between its wait points
    int WaitPoints = 0;

private:
    engine::Routine Run();
    bool m_IsEnd = true;
};

class CommandScriptCtrl : public CommandScriptCtrlBase {
    COMPONENT(CommandScriptCtrl, CommandScriptCtrlBase)
    const engine::Ref<engine::SceneObject>& Canvas() const { return m_Canvas; }  // of its UI
    void EnableSceneCamera(bool flag);
    engine::Ref<engine::SceneObject> m_Canvas, m_SceneCamera;
};

}  // namespace CommandScript

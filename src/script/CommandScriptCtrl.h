// Plays a cut-scene or story script. So far a script is only its length and the points at which it waits for the
// screen that started it.
#pragma once
#include "battle/flow/ICutSceneField.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Describe.h"

namespace CommandScript {

enum class CommandType { DamageDispTiming = 52, AttackBranchTiming = 53 };

class CommandScriptCtrlBase : public engine::Component {
    COMPONENT(CommandScriptCtrlBase, engine::Component)
    engine::Routine PreloadAsync();
    void PreloadStart() {}
    bool IsReady() const { return true; }
    void Play(const std::string& funcName, bool stopOtherFunc);
    bool IsEnd() const { return m_IsEnd; }
    void End() { m_Run.Stop(); }
    void Stop() { m_Run.Stop(); }
    int GetCurrentFrame() const { return static_cast<int>((engine::Time::Now() - m_Start) * 30); }
    void SetPlayerSide(bool) {}

    float Length = 0.5f;  // seconds between its wait points
    int WaitPoints = 0;

private:
    engine::Routine Run();
    engine::RoutineHandle m_Run;
    double m_Start = 0;
    bool m_IsEnd = true;
};

class CommandScriptCtrl : public CommandScriptCtrlBase {
    COMPONENT(CommandScriptCtrl, CommandScriptCtrlBase)
    const engine::Ref<engine::SceneObject>& Canvas() const { return m_Canvas; }  // of its UI
    void EnableSceneCamera(bool flag);
    int GetCommandFrame(CommandType) const { return -1; }
    int GetEndFrame() const { return static_cast<int>(Length * 30); }
    using SceneRef = engine::Ref<engine::SceneObject>;
    void SetActor(const SceneRef&, const SceneRef&, const SceneRef&) {}
    void SetRenderTarget(const std::shared_ptr<engine::RenderTexture>&) {}
    engine::Ref<ICutSceneField> GameMainObj;  // the battle around it, if any
    engine::Ref<engine::SceneObject> m_Canvas, m_SceneCamera;
};

}  // namespace CommandScript

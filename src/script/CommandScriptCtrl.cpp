#include "script/CommandScriptCtrl.h"

#include "engine/Canvas.h"
#include "system/TutorialMgr.h"

using engine::NextFrame;
using engine::Routine;

namespace CommandScript {

DESCRIBE(CommandScriptCtrlBase) {
    FIELD(Length);
    FIELD(WaitPoints);
}
DESCRIBE(CommandScriptCtrl) {
    FIELD(m_Canvas).Each<engine::Canvas>();
    FIELD(m_SceneCamera);
}

Routine CommandScriptCtrlBase::PreloadAsync() { co_return; }

void CommandScriptCtrlBase::Play(const std::string&, bool) {
    m_IsEnd = false;
    m_Start = engine::Time::Now();
    m_Run = StartRoutine(Run());
}
Routine CommandScriptCtrlBase::Run() {
    for (int i = 0; i < WaitPoints; ++i) {
        co_await engine::Seconds(Length);
        TutorialMgr::I()->WaitCommandStart();
        while (TutorialMgr::I()->IsWaitCommand()) co_await NextFrame();
    }
    co_await engine::Seconds(Length);
    m_IsEnd = true;
}

void CommandScriptCtrl::EnableSceneCamera(bool flag) {
    if (m_SceneCamera) m_SceneCamera->SetActive(flag);
}

}  // namespace CommandScript

// Commands for the script as a whole: camera, common sounds, and waits for time, a touch or the tutorial.
#pragma once
#include "script/ICommandScriptObjBase.h"

namespace CommandScript {

class CommandScriptSystemObj : public ICommandScriptObjBase {
public:
    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
    void OnStart() override;
    void SetFOV(const Param::SetFOV& param) override;
    void ShakeCamera(const Param::ShakeCamera& param) override;
    void ShakeCameraUnique(const Param::ShakeCameraUnique& param) override;
    void StopShakeCamera(const Param::StopShakeCamera& param) override;
    void PlayCommonSE(const Param::PlayCommonSE& param) override;
    bool WaitKey(const Param::WaitKey& param) override;
    bool WaitSecond(const Param::WaitSecond& param) override;
    bool WaitTutorial(const Param::WaitTutorial& param) override;
    bool WaitTutorialCursorPush(const Param::WaitTutorialCursorPush& param) override;

private:
    bool m_KeyWaitFlag = false, m_TutorialFlag = false, m_WaitSecondFlag = false;  // such a wait is in progress
    float m_WaitSecond = 0;
};

bool IsTouchLifted();  // the first finger, in this frame

}  // namespace CommandScript

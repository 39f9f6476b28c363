#include "script/CommandScriptSystemObj.h"

#include "core/CommonSound.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Scene3D.h"
#include "script/CommandScriptCtrl.h"
#include "system/TutorialMgr.h"

namespace CommandScript {

static constexpr float LongestWait = 600;  // seconds; a damaged file may ask for years

bool IsTouchLifted() {
    auto& touches = engine::Input::Touches();
    bool isLifted = !touches.empty() && touches.front().Phase == engine::TouchPhase::Ended;
    if (!isLifted) engine::Input::AwaitTap();
    return isLifted;
}

void CommandScriptSystemObj::Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) {
    Prepare(ctrl);
    m_Target = obj;  // the script's own object, which its owner shows
}
void CommandScriptSystemObj::OnStart() {
    m_KeyWaitFlag = m_TutorialFlag = m_WaitSecondFlag = false;
    m_WaitSecond = 0;
}

// ---- Camera and sound ------------------------------------------------------------------------------

void CommandScriptSystemObj::SetFOV(const Param::SetFOV& param) {
    if (auto camera = engine::Camera::Main()) camera->FieldOfView = param.FOV;
}
void CommandScriptSystemObj::ShakeCamera(const Param::ShakeCamera& param) {
    if (Idx(param.ParamID) < 0 || param.ParamID >= CameraShake::NUM) return Log::Error("invalid shake camera param:", Idx(param.ParamID));
    m_Ctrl->ShakeCamera(NameOf(param.ParamID), bool(param.IsLoop));
}
void CommandScriptSystemObj::ShakeCameraUnique(const Param::ShakeCameraUnique& param) {
    m_Ctrl->ShakeCameraUnique(GetString(param.ParamName), bool(param.IsLoop));
}
void CommandScriptSystemObj::StopShakeCamera(const Param::StopShakeCamera&) { m_Ctrl->StopShakeCamera(); }
void CommandScriptSystemObj::PlayCommonSE(const Param::PlayCommonSE& param) {
    auto object = engine::SceneObject::Find("pfb_snd_CommonSE(Clone)");
    if (auto sound = object ? object->Get<CommonSound>() : nullptr) sound->PlaySE(static_cast<CommonSound::CommonSE>(param.SoundID));
}

// ---- Waits -----------------------------------------------------------------------------------------

bool CommandScriptSystemObj::WaitKey(const Param::WaitKey&) {
    if (!std::exchange(m_KeyWaitFlag, true) || !IsTouchLifted()) return true;
    Sound::SoundMgr::I()->PlaySystemSE(SYSTEM_SE::SELECT);
    return m_KeyWaitFlag = false;
}
bool CommandScriptSystemObj::WaitSecond(const Param::WaitSecond& param) {
    if (!std::exchange(m_WaitSecondFlag, true)) {
        m_WaitSecond = 0;
        return true;
    }
    m_WaitSecond += engine::Time::DeltaTime();
    return m_WaitSecondFlag = m_WaitSecond < std::min(param.Second, LongestWait);
}
bool CommandScriptSystemObj::WaitTutorial(const Param::WaitTutorial&) {
    if (!std::exchange(m_TutorialFlag, true)) {
        TutorialMgr::I()->WaitCommandStart();
        return true;
    }
    return m_TutorialFlag = TutorialMgr::I()->IsWaitCommand();
}
bool CommandScriptSystemObj::WaitTutorialCursorPush(const Param::WaitTutorialCursorPush&) { return !TutorialMgr::I()->IsButtonPush(); }

}  // namespace CommandScript

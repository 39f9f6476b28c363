#include "script/CommandScriptSoundObjs.h"

#include "script/CommandScriptCtrl.h"
#include "script/CutSceneSound.h"

using Sound::SoundMgr;

namespace CommandScript {

void CommandScriptSoundObj::Silence() {
    if (m_Handle >= 0) SoundMgr::I()->StopHandle(m_Handle);
}
void CommandScriptSoundObj::PlaySE(const Param::PlaySE&) {
    if (!m_Target) return;
    m_Target->SetActive(true);
    Silence();
    m_Handle = SoundMgr::I()->PlaySE(m_Target->Name);
}
void CommandScriptSoundObj::StopSE(const Param::StopSE&) {
    if (!m_Target) return;
    m_Target->SetActive(false);
    Silence();
}

void CommandScriptCutSceneSoundObj::Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) {
    Prepare(ctrl);
    m_Target = obj;
    m_Sound = obj ? obj->Get<CutSceneSound>() : nullptr;
    if (m_Sound) obj->SetActive(true);
    else Log::Error("Invalid CutSceneSound:", obj ? obj->Name : "");
}
void CommandScriptCutSceneSoundObj::PlaySE(const Param::PlaySE&) {
    if (m_Sound) m_Sound->Play(0);
}
void CommandScriptCutSceneSoundObj::StopSE(const Param::StopSE&) {
    if (m_Sound) m_Sound->Stop(0);
}
void CommandScriptCutSceneSoundObj::PlaySoundElement(const Param::PlaySoundElement& param) {
    if (m_Sound) m_Sound->Play(GetString(param.Name));
}
void CommandScriptCutSceneSoundObj::StopSoundElement(const Param::StopSoundElement& param) {
    if (m_Sound) m_Sound->Stop(GetString(param.Name));
}

}  // namespace CommandScript

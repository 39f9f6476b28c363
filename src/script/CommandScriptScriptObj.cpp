#include "script/CommandScriptScriptObj.h"

#include "script/CommandScriptCtrl.h"

namespace CommandScript {

engine::Ref<CommandScriptCtrl> CommandScriptScriptObj::Inner() const { return m_Target ? m_Target->Get<CommandScriptCtrl>() : nullptr; }

void CommandScriptScriptObj::PlayScript(const Param::PlayScript& param) {
    auto script = Inner();
    if (!script) return;
    m_Target->SetActive(true);  // hidden since it was loaded; a hidden script doesn't play
    script->Play(GetString(param.FuncName), false);
    m_IsAwaited = true;
}
void CommandScriptScriptObj::StopScript(const Param::StopScript&) {
    if (auto script = Inner()) script->Stop();
}
bool CommandScriptScriptObj::IsPlaying() const {
    auto script = Inner();
    return script && script->IsPlaying();
}
bool CommandScriptScriptObj::HoldsEnd() const {
    return IsPlaying() || (m_IsAwaited && m_Ctrl->IsToCome(CommandType::WaitEndScript, *this));
}

}  // namespace CommandScript

// A script inside the script. The outer one doesn't end before it, nor before a command that is still to wait for it.
#pragma once
#include "script/ICommandScriptObjBase.h"

namespace CommandScript {

class CommandScriptScriptObj : public ICommandScriptObjBase {
public:
    void OnStart() override { m_IsAwaited = false; }
    void PlayScript(const Param::PlayScript& param) override;
    bool WaitEndScript(const Param::WaitEndScript&) override { return m_IsAwaited = IsPlaying(); }
    void StopScript(const Param::StopScript& param) override;
    bool HoldsEnd() const override;

private:
    engine::Ref<CommandScriptCtrl> Inner() const;
    bool IsPlaying() const;
    bool m_IsAwaited = false;  // it was begun, and no command has seen its end
};

}  // namespace CommandScript

// A script inside the script. The outer one doesn't end before it.
#pragma once
#include "script/ICommandScriptObjBase.h"

namespace CommandScript {

class CommandScriptScriptObj : public ICommandScriptObjBase {
public:
    void PlayScript(const Param::PlayScript& param) override;
    bool WaitEndScript(const Param::WaitEndScript&) override { return HoldsEnd(); }
    void StopScript(const Param::StopScript& param) override;
    bool HoldsEnd() const override;

private:
    engine::Ref<CommandScriptCtrl> Inner() const;
};

}  // namespace CommandScript

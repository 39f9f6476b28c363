// One sound, and the set of sounds that a scene brings along.
#pragma once
#include "script/ICommandScriptObjBase.h"

class CutSceneSound;

namespace CommandScript {

class CommandScriptSoundObj : public ICommandScriptObjBase {  // its object is named after the tone
public:
    void PlaySE(const Param::PlaySE& param) override;
    void StopSE(const Param::StopSE& param) override;

private:
    void Silence();
    int m_Handle = -1;
};

class CommandScriptCutSceneSoundObj : public ICommandScriptObjBase {
public:
    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
    void PlaySE(const Param::PlaySE& param) override;
    void StopSE(const Param::StopSE& param) override;
    void PlaySoundElement(const Param::PlaySoundElement& param) override;
    void StopSoundElement(const Param::StopSoundElement& param) override;

private:
    engine::Ref<CutSceneSound> m_Sound;
};

}  // namespace CommandScript

// The sounds that a scene brings along, played by name or by position. They count as tones as long as it lives.
#pragma once
#include "core/SoundMgr.h"

class CutSceneSound : public Sound::AudioClipSet {
    COMPONENT(CutSceneSound, Sound::AudioClipSet)
    using ClipRef = std::shared_ptr<engine::AudioClip>;
    std::vector<ClipRef> Clips() const override;  // sound effects, then voices
    void Play(int index);
    bool Play(const std::string& soundName);
    void Stop(int index);
    void Stop(const std::string& soundName);  // the last play of that name
    void OnCreate() override;
    void OnDestroy() override;

    std::vector<ClipRef> m_SE, m_Voice;

private:
    ClipRef At(int index) const;
    std::map<std::string, int> m_Handles;
    int m_SoundID = -1;
};

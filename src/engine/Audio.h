// Sound that nobody hears: a source plays for its clip's length, which is what the game asks about.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/Assets.h"
#include "engine/Describe.h"

namespace engine {

// A mixer's exposed parameters, set and read back by name.
class AudioMixer : public Component {
    COMPONENT(AudioMixer, Component)
    bool SetFloat(const std::string& parameter, float value);
    bool GetFloat(const std::string& parameter, float& value) const;  // false for one never set

private:
    std::map<std::string, float> m_Parameters;
};

class AudioSource : public Component {
    COMPONENT(AudioSource, Component)

    std::shared_ptr<AudioClip> Clip;
    float Volume = 1;
    bool Loop = false;
    std::string Group;  // of the mixer

    void Play();
    void Stop();
    void Pause(bool on) { m_Paused = on; }
    bool IsPlaying() const { return m_Playing; }
    float Position() const { return m_Time; }  // seconds into the clip

    void OnAnimate() override;
    void OnDisable() override { Stop(); }

private:
    bool m_Playing = false, m_Paused = false;
    float m_Time = 0;
};

}  // namespace engine

#include "engine/Audio.h"

#include "engine/Clock.h"

namespace engine {

DESCRIBE(AudioMixer) {}

bool AudioMixer::SetFloat(const std::string& parameter, float value) {
    m_Parameters[parameter] = value;
    return true;
}
bool AudioMixer::GetFloat(const std::string& parameter, float& value) const {
    auto it = m_Parameters.find(parameter);
    if (it == m_Parameters.end()) return false;
    value = it->second;
    return true;
}

DESCRIBE(AudioSource) {
    FIELD(Volume);
    FIELD(Loop);
    FIELD(Group);
}

void AudioSource::Play() {
    m_Time = 0;
    m_Paused = false;
    m_Playing = Clip && IsActiveAndEnabled();
}
void AudioSource::Stop() {
    m_Playing = false;
    m_Time = 0;
}
// Sound goes on in real time: a paused game is not silent.
void AudioSource::OnAnimate() {
    if (!m_Playing || m_Paused) return;
    if (!Clip) return Stop();
    m_Time += Time::UnscaledDeltaTime();
    if (m_Time < Clip->Length) return;
    if (Loop && Clip->Length > 0) m_Time = std::fmod(m_Time, Clip->Length);
    else Stop();
}

}  // namespace engine

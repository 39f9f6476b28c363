// A video that nobody sees: it plays for its length and ends, which is what the game waits for.
#pragma once
#include <string>

#include "engine/Describe.h"

namespace engine {

class VideoPlayer : public Component {
    COMPONENT(VideoPlayer, Component)

    std::string Url;   // http, https, file or a path
    float Length = 5;  // seconds of frame time
    Event<> OnEnd;
    Event<std::string> OnError;  // in place of the end, with the reason

    void Play();  // from the start
    void Stop();  // without an end
    bool IsPlaying() const { return m_Playing; }

    void OnAnimate() override;
    void OnDisable() override { Stop(); }

private:
    bool m_Playing = false, m_Broken = false;
    float m_Time = 0;
};

}  // namespace engine

// The opening movie. A first touch offers to skip it.
#pragma once
#include "engine/Audio.h"
#include "engine/VideoPlayer.h"

class Movie : public engine::Component {
    COMPONENT(Movie, engine::Component)
    MEMBER_ENUM(SKIP_PHASE, IDLE = 0, WAIT, SKIPPED)

    void Play(const std::string& dir);  // the address below which the file lies
    void Stop();
    bool IsEnd() const { return m_IsEnd; }
    void OnSkipButton();
    void OnFrame() override { SkipControl(); }

    engine::Ref<engine::VideoPlayer> m_Player;
    engine::Ref<engine::AudioSource> m_AudioSource;
    std::string m_URL;
    bool m_IsLoop = false;
    engine::Ref<engine::SceneObject> m_SkipControl;  // without it the movie cannot be skipped
    float m_SkipWaitTime = 3;                        // that the offer stays

private:
    void EndReached();
    void SkipControl();
    SKIP_PHASE m_SkipPhase = SKIP_PHASE::IDLE;
    float m_SkipWait = 0;
    bool m_IsEnd = false, m_IsSkip = false, m_IsStop = false;
    std::string m_Dir;
};

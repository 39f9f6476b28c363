#include "engine/VideoPlayer.h"

#include "engine/Clock.h"
#include "engine/File.h"
#include "engine/Http.h"
#include "engine/Uri.h"

namespace engine {

DESCRIBE(VideoPlayer) {
    FIELD(Url);
    FIELD(Length);
}

void VideoPlayer::Play() {
    m_Time = 0;
    m_Playing = IsActiveAndEnabled();
    m_Broken = !IsWebAddress(Url) && !FileExists(LocalPathOf(Url));
}
void VideoPlayer::Stop() { m_Playing = false; }

void VideoPlayer::OnAnimate() {
    if (!m_Playing) return;
    m_Time += Time::UnscaledDeltaTime();
    if (m_Broken) {
        Stop();
        OnError.Invoke("cannot be played: " + Url);
    } else if (m_Time >= Length) {
        Stop();
        OnEnd.Invoke();
    }
}

}  // namespace engine

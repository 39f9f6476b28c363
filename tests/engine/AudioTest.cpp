// How long a sound plays: the game asks, and nobody hears.
#include "TestWorld.h"
#include "engine/Audio.h"

namespace {

// The clip has to be set before Play, since a source without one does not start.
engine::Ref<engine::AudioSource> Play(float length, bool loop = false) {
    auto source = engine::SceneObject::Make("sound")->Add<engine::AudioSource>();
    source->Clip = std::make_shared<engine::AudioClip>();
    source->Clip->Length = length;
    source->Loop = loop;
    source->Play();
    return source;
}

TEST(AudioSourceTest, PlaysForItsClipsLengthWhateverTheGamesClock) {
    engine::Time::TimeScale(0);
    auto once = Play(1), looped = Play(1, true), paused = Play(1), hidden = Play(1);
    paused->Pause(true);
    hidden->Owner().SetActive(false);
    EXPECT_FALSE(hidden->IsPlaying());
    // Of 1 second 0.9 has gone. The fourth frame reaches 1.2, which ends the single sound and
    // wraps the loop to 1.2 - 1 = 0.2.
    Frames(3, 0.3f);
    EXPECT_TRUE(once->IsPlaying());
    EXPECT_FLOAT_EQ(once->Position(), 0.9f);
    Frames(1, 0.3f);
    EXPECT_FALSE(once->IsPlaying());
    EXPECT_TRUE(looped->IsPlaying());
    EXPECT_NEAR(looped->Position(), 0.2f, 1e-5f);
    // The pause held it at 0, so one frame brings it to 0.3.
    paused->Pause(false);
    Frames(1, 0.3f);
    EXPECT_FLOAT_EQ(paused->Position(), 0.3f);
}

TEST(AudioSourceTest, ASoundWithoutAClipIsNone) {
    auto source = Play(1);
    source->Clip = nullptr;  // its archive was unloaded
    Frames(1);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    EXPECT_FALSE(source->IsPlaying());
    // A clip of no length ends at once even with Loop set, as there is nothing to wrap round in.
    auto empty = Play(0, true);
    Frames(1);
    EXPECT_FALSE(empty->IsPlaying());
}

}  // namespace

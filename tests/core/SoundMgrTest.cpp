// What is heard, how loud, and for how long.
#include "core/SoundMgr.h"

#include "player/ShippedData.h"

using Sound::SoundMgr;

namespace {

struct SoundMgrTest : ShippedData {
    void SetUp() override {
        ShippedData::SetUp();
        sound = SoundMgr::I();
    }
    // A tone whose clip has arrived.
    int PlaySE(const char* tone) {
        int handle = sound->PlaySE(tone);
        Frames(5);
        return handle;
    }
    SoundMgr* sound = nullptr;
};

TEST_F(SoundMgrTest, GivesEachSoundAHandleOfItsOwn) {
    EXPECT_EQ(sound->PlaySE("no such tone"), -1);
    int first = PlaySE("Decide"), second = PlaySE("Decide");
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 2);
    EXPECT_TRUE(sound->IsPlayingHandle(first) && sound->IsPlayingHandle(second));
    sound->StopHandle(first);
    Frames(1);
    EXPECT_FALSE(sound->IsPlayingHandle(first));
    EXPECT_TRUE(sound->IsPlayingHandle(second));
    Frames(70);  // the clip lasts a second
    EXPECT_FALSE(sound->IsPlayingHandle(second));
    int waiting = sound->PlaySE("BGM_Title");  // stopped before its clip has come
    sound->StopHandle(waiting);
    Frames(10);
    EXPECT_FALSE(sound->IsPlayingHandle(waiting));
}

TEST_F(SoundMgrTest, PlaysOneMusicAtATime) {
    int title = sound->PlayBGM("BGM_Title");
    Frames(5);
    EXPECT_EQ(sound->PlayBGM("BGM_Title"), title);
    EXPECT_NE(sound->PlayBGM("BGM_Title", false), title);
    Frames(5);
    int home = sound->PlayBGM("BGM_OutGameDefault");
    Frames(5);
    EXPECT_FALSE(sound->IsPlayingHandle(title));
    EXPECT_EQ(sound->GetPlayingBGMHandle(), home);
    EXPECT_EQ(sound->GetPlayingBGMName(), "BGM_OutGameDefault");
    Frames(200);  // music goes on
    EXPECT_TRUE(sound->IsPlayingSlot(SoundMgr::BGM));
    sound->StopBGM(0.5f);
    Frames(15);
    EXPECT_EQ(sound->PlayBGM("BGM_OutGameDefault"), home);  // it still ends
    Frames(20);
    EXPECT_FALSE(sound->IsPlayingSlot(SoundMgr::BGM));
    EXPECT_EQ(sound->GetPlayingBGMName(), nullptr);
    sound->PlayBGM("BGM_Title");
    sound->StopBGM(0.5f);  // while its clip is on the way
    Frames(60);
    EXPECT_FALSE(sound->IsPlayingSlot(SoundMgr::BGM));
}

TEST_F(SoundMgrTest, FadesWithTheGamesClock) {
    int title = sound->PlayBGM("BGM_Title");
    Frames(5);
    sound->SetVolumeHandle(title, 0.5f);  // of the tone's own 0.8
    EXPECT_FLOAT_EQ(sound->GetVolumeHandle(title), 0.4f);
    sound->SetVolumeBGM(1, 1);
    Frames(5, 0.1f);
    EXPECT_NEAR(sound->GetVolumeHandle(title), 0.6f, 1e-4f);
    engine::Time::TimeScale(0);
    Frames(5, 0.1f);
    EXPECT_NEAR(sound->GetVolumeHandle(title), 0.6f, 1e-4f);
    engine::Time::TimeScale(1);
    Frames(10, 0.1f);
    EXPECT_FLOAT_EQ(sound->GetVolumeHandle(title), 0.8f);
}

TEST_F(SoundMgrTest, KeepsThePlayersVolumes) {
    auto mixer = engine::SceneObject::FindAny<engine::AudioMixer>();
    ASSERT_TRUE(mixer);
    struct Case {
        float set, db;
    };
    for (auto& c : {Case{0, -80}, Case{0.5f, -6.0206f}, Case{1, 0}}) {
        float db = 1;
        sound->ChangeSEVolumeSetting(c.set);
        EXPECT_TRUE(mixer->GetFloat("SEVolume", db));
        EXPECT_NEAR(db, c.db, 1e-3f);
        EXPECT_EQ(sound->GetSEVolumeSetting(), c.set);
        mixer->SetFloat("SEVolume", -33);  // a snapshot
        Frames(1);
        mixer->GetFloat("SEVolume", db);
        EXPECT_NEAR(db, c.db, 1e-3f);
    }
}

// Whoever has the clip finds the tone by its name.
TEST_F(SoundMgrTest, NamesAClipLikeItsTone) {
    sound->PlayBGM("BGM_Title");
    Frames(5);
    auto path = Sound::SoundMgr::GetToneData("BGM_Title")->m_FilePath;
    EXPECT_EQ(engine::Resources::Load<engine::AudioClip>(path)->Name, "BGM_Title");
}

// A unit brings its own clips; the tones that are named like them play those.
class Voices : public Sound::AudioClipSet {
    COMPONENT(Voices, Sound::AudioClipSet)
    std::vector<std::shared_ptr<engine::AudioClip>> Clips() const override { return {m_Clip}; }
    std::shared_ptr<engine::AudioClip> m_Clip = std::make_shared<engine::AudioClip>();
};
DESCRIBE(Voices) {}

TEST_F(SoundMgrTest, LetsClipsGoWithWhoeverBroughtThem) {
    auto voices = engine::SceneObject::Make("unit")->Add<Voices>();
    voices->m_Clip->Name = "Select";
    voices->m_Clip->Length = 30;
    std::weak_ptr<engine::AudioClip> clip = voices->m_Clip;
    int id = sound->RegistOuterData({}, voices);
    int handle = sound->PlaySE("Select");
    Frames(120);
    EXPECT_TRUE(sound->IsPlayingHandle(handle));
    sound->UnregistOuterData(id);
    voices->Owner().Destroy();
    Frames(3);
    EXPECT_FALSE(sound->IsPlayingHandle(handle));
    EXPECT_TRUE(clip.expired());
    sound->UnregistOuterData(id);
}

}  // namespace

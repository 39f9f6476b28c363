// Plays music, jingles, sound effects and voices by tone name. A play returns a handle that is never used
// again, or -1. Named slots hold one sound each: a new one there silences the old one.
#pragma once
#include <array>
#include <map>

#include "core/SingletonMonoBehaviour.h"
#include "core/SystemSE.h"
#include "engine/Audio.h"
#include "engine/OrderedMap.h"
#include "masterdata/ToneData.h"

class PrefabLoader;

namespace Sound {

class SoundPlayer;

// Lists the clips that an object brings along: common battle sounds, a unit's, a cut-scene's.
class AudioClipSet : public engine::Component {
    COMPONENT(AudioClipSet, engine::Component)
    virtual int Count() const { return static_cast<int>(Clips().size()); }
    virtual std::vector<std::shared_ptr<engine::AudioClip>> Clips() const = 0;
};

// On the mixer's template: which mixer it is.
class AudioMixerAttacher : public engine::Component {
    COMPONENT(AudioMixerAttacher, engine::Component)
    engine::Ref<engine::AudioMixer> m_Mixer;
    const engine::Ref<engine::AudioMixer>& AudioMixer() const { return m_Mixer; }
};

class SoundMgr : public SingletonMonoBehaviour<SoundMgr> {
    COMPONENT(SoundMgr, engine::Component)

    // Numbers above the named ones are given to sounds that have no slot of their own.
    enum SLOT {
        NONE = -1,
        BGM = 0,
        JINGLE = 1,
        SYSTEM = 2,
        VOICE_DEFAULT = 10,
        VOICE_CHR_01,
        VOICE_CHR_02,
        VOICE_CHR_03,
        VOICE_CHR_04,
        VOICE_CHR_05,
        RESERVED_NUM = 100
    };
    using SYSTEM_SE = ::SYSTEM_SE;
    MEMBER_ENUM(SettingType, MASTER = 0, BGM, SE, VOICE, NUM)

    // One clip, shared by all who play it. It goes when nobody holds it any more.
    struct Cache {
        std::shared_ptr<engine::AudioClip> m_Resource;
        int m_RefCount = 1;
        std::shared_ptr<PrefabLoader> m_Loader;  // none for clips that others brought along
        bool IsLoaded() const { return m_Resource != nullptr; }
        bool IsLoading() const { return m_Loader != nullptr; }
        bool OnLoading();  // true once the load has ended, with a clip or without
    };

    int PlayTone(const std::string& toneName, SettingType group, int slot);
    int PlaySE(const std::string& toneName, int slot = NONE) { return PlayTone(toneName, SettingType::SE, slot); }
    int PlayBGM(const std::string& toneName, bool ignoreSameRequest = true);
    int PlayJingle(const std::string& toneName) { return PlayTone(toneName, SettingType::SE, JINGLE); }
    int PlayVoice(const std::string& toneName, int slot = VOICE_DEFAULT) { return PlayTone(toneName, SettingType::VOICE, slot); }
    void PlaySystemSE(SYSTEM_SE se);

    void StopHandle(int handle, float fadeTime = 0);
    void StopSlot(int slot, float fadeTime = 0);
    void StopBGM(float fadeTime = 0) { StopSlot(BGM, fadeTime); }
    void StopJingle(float fadeTime = 0) { StopSlot(JINGLE, fadeTime); }
    void StopVoice(float fadeTime = 0, int slot = VOICE_DEFAULT) { StopSlot(slot, fadeTime); }
    bool IsPlayingHandle(int handle) const;
    bool IsPlayingSlot(int slot) const;
    float GetVolumeHandle(int handle) const;
    float GetVolumeSlot(int slot) const;
    // Relative to the tone's own volume.
    void SetVolumeHandle(int handle, float volume, float fadeTime = 0);
    void SetVolumeSlot(int slot, float volume, float fadeTime = 0);
    void SetVolumeBGM(float volume, float fadeTime = 0) { SetVolumeSlot(BGM, volume, fadeTime); }
    void SetVolumeVoice(float volume, float fadeTime = 0, int slot = VOICE_DEFAULT) { SetVolumeSlot(slot, volume, fadeTime); }
    Text GetPlayingBGMName() const;
    int GetPlayingBGMHandle() const;

    // The player's volume settings, 0 to 1.
    void ChangeVolumeSetting(SettingType type, float volume);
    void ChangeMasterVolumeSetting(float volume) { ChangeVolumeSetting(SettingType::MASTER, volume); }
    void ChangeBGMVolumeSetting(float volume) { ChangeVolumeSetting(SettingType::BGM, volume); }
    void ChangeSEVolumeSetting(float volume) { ChangeVolumeSetting(SettingType::SE, volume); }
    void ChangeVoiceVolumeSetting(float volume) { ChangeVolumeSetting(SettingType::VOICE, volume); }
    float GetVolumeSetting(SettingType type) const;
    float GetBGMVolumeSetting() const { return GetVolumeSetting(SettingType::BGM); }
    float GetSEVolumeSetting() const { return GetVolumeSetting(SettingType::SE); }
    float GetVoiceVolumeSetting() const { return GetVolumeSetting(SettingType::VOICE); }

    engine::Routine InitAsync();
    void Init();
    engine::Routine LoadGroup(GROUP group);
    void UnloadGroup(GROUP group) { UnloadCache(group, nullptr); }
    engine::Routine LoadTone(std::string path, std::string toneName);
    // Clips that somebody else loaded; the tones whose files are named like them play those. Returns an id, or -1.
    int RegistOuterData(const std::shared_ptr<PrefabLoader>& loader, const engine::Ref<AudioClipSet>& clipSet);
    void UnregistOuterData(int id);
    static Row<ToneData> GetToneData(const std::string& toneName);
    static std::string KeyName(const std::string& path);

    // What was played, in order: what a player would have heard, for tests and the terminal.
    const std::vector<std::string>& PlayedTones() const { return m_Played; }
    void ForgetPlayedTones() { m_Played.clear(); }

    void OnCreate() override { Init(); }
    void OnFrame() override;

private:
    struct SettingParam {
        const char* m_Name;
        float m_Volume = 1, m_VolumeDb = 0;
        bool m_ValidVolumeDb = false;
    };
    std::shared_ptr<Cache> LoadResource(const std::string& path, const std::string& key);
    std::shared_ptr<Cache> RegistLoadedResource(const std::shared_ptr<engine::AudioClip>& clip, const std::string& key);
    void Release(const std::shared_ptr<Cache>& cache);
    void UnloadCache(GROUP group, const std::shared_ptr<Cache>& target);
    void FixVolume(SettingParam& param);
    engine::Ref<SoundPlayer> Player(int handle) const;
    engine::Ref<SoundPlayer> PlayerInSlot(int slot) const;

    int m_EmptySlot = RESERVED_NUM, m_NewPlayerHandle = 0, m_NewOuterDataHandle = 0;
    std::map<std::string, std::shared_ptr<Cache>> m_CacheLoaded;
    std::map<int, std::vector<std::shared_ptr<Cache>>> m_OuterData;
    std::vector<engine::Ref<SoundPlayer>> m_PlayerList;
    std::map<int, engine::Ref<SoundPlayer>> m_Slots;
    engine::Ref<engine::AudioMixer> m_Mixer;
    std::array<SettingParam, 4> m_SettingParam{{{"Master"}, {"BGM"}, {"SE"}, {"VOICE"}}};
    bool m_IsInit = false;
    std::vector<std::string> m_Played;
};

// One playback, on an object named after its tone. It removes itself when it has ended.
class SoundPlayer : public engine::Component {
    COMPONENT(SoundPlayer, engine::Component)

    void RequestPlay(std::shared_ptr<SoundMgr::Cache> cache, Row<ToneData> tone, const char* group, int handle, int slot);
    void Stop(float fadeTime);
    void SetVolume(float volume, float fadeTime);
    float GetVolume() const { return m_VolumeCur; }
    bool IsPlaying() const;
    void OnFrame() override;

    std::shared_ptr<SoundMgr::Cache> m_Cache;
    Row<ToneData> m_ToneData;
    int m_Handle = -1, m_Slot = SoundMgr::NONE;

private:
    void Play();
    void StartFade(float target, float seconds);
    void UpdateVolume();
    engine::Ref<engine::AudioSource> m_AudioSource;
    float m_VolumeDefault = 1, m_VolumeCur = 1, m_VolumeStart = 0, m_VolumeRange = 0, m_VolumeTimeCur = 0, m_VolumeTimeLen = -1;
    bool m_IsStopByFade = false, m_IsLoading = false;
};

}  // namespace Sound

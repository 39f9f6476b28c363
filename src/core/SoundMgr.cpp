#include "core/SoundMgr.h"

#include <cmath>

#include "assets/PrefabLoader.h"
#include "core/ByName.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "masterdata/GameDataMgr.h"

using engine::AudioClip;
using engine::AudioSource;
using engine::NextFrame;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;

namespace Sound {

DESCRIBE(AudioClipSet) {}
DESCRIBE(AudioMixerAttacher) { FIELD(m_Mixer); }
DESCRIBE(SoundMgr) {}
DESCRIBE(SoundPlayer) {}

// ---- Clips -----------------------------------------------------------------------------------

bool SoundMgr::Cache::OnLoading() {
    if (!m_Loader) return true;
    if (!m_Loader->IsDone()) return false;
    if (m_Loader->IsLoaded()) {
        m_Resource = m_Loader->GetAsset<AudioClip>();
        if (!m_Resource) Log::Error("failed to GetAsset from sound loader");
    }
    m_Loader = nullptr;  // without a clip whoever waits for it goes on
    return true;
}

std::string SoundMgr::KeyName(const std::string& path) { return path.substr(path.rfind('/') + 1); }
Row<ToneData> SoundMgr::GetToneData(const std::string& toneName) { return GameDataMgr::I()->GetSoundToneData(toneName); }

std::shared_ptr<SoundMgr::Cache> SoundMgr::LoadResource(const std::string& path, const std::string& key) {
    auto& cache = m_CacheLoaded[key];
    if (cache) {
        ++cache->m_RefCount;
        return cache;
    }
    cache = std::make_shared<Cache>();
    cache->m_Loader = std::make_shared<PrefabLoader>();
    cache->m_Loader->LoadAsync(path);
    return cache;
}

std::shared_ptr<SoundMgr::Cache> SoundMgr::RegistLoadedResource(const std::shared_ptr<AudioClip>& clip, const std::string& key) {
    auto& cache = m_CacheLoaded[key];
    if (cache) {
        ++cache->m_RefCount;
        return cache;
    }
    cache = std::make_shared<Cache>();
    cache->m_Resource = clip;
    return cache;
}

void SoundMgr::Release(const std::shared_ptr<Cache>& cache) {
    if (!cache || --cache->m_RefCount > 0) return;
    std::erase_if(m_CacheLoaded, [&](auto& entry) { return entry.second == cache; });
}

void SoundMgr::UnloadCache(GROUP group, const std::shared_ptr<Cache>& target) {
    for (auto& p : m_PlayerList)
        if (p && ((group != GROUP::NONE && p->m_ToneData->m_Group == group) || (target && p->m_Cache == target))) p->Stop(0);
    std::vector<std::shared_ptr<Cache>> hit;
    for (auto& [key, cache] : m_CacheLoaded) {
        if (target ? cache == target : group != GROUP::NONE && GetToneData(key) && GetToneData(key)->m_Group == group) hit.push_back(cache);
    }
    for (auto& cache : hit) Release(cache);
}

Routine SoundMgr::InitAsync() {
    Init();
    co_await LoadGroup(GROUP::STATIC);
}

void SoundMgr::Init() {
    if (std::exchange(m_IsInit, true)) return;
    constexpr char File[] = "Prefab/pfb_snd_AudioMixer";
    if (auto asset = engine::Resources::Load<engine::ObjectTemplate>(File))
        if (auto holder = engine::Instantiate(asset->Root, Ref(&Owner()))->Get<AudioMixerAttacher>()) m_Mixer = holder->AudioMixer();
    if (!m_Mixer) Log::Warning("cannot found AudioMixerFile:", File);
}

Routine SoundMgr::LoadGroup(GROUP group) {
    std::vector<std::shared_ptr<Cache>> loads;
    for (auto tone : GameDataMgr::I()->GetSoundDataList())
        if (tone->m_Group == group) loads.push_back(LoadResource(tone->m_FilePath, KeyName(tone->m_FilePath)));
    for (auto& cache : loads)
        while (cache->IsLoading()) co_await NextFrame();
}

Routine SoundMgr::LoadTone(std::string path, std::string toneName) {
    if (!GetToneData(toneName)) co_return;
    auto cache = LoadResource(path, toneName);
    while (cache->IsLoading()) co_await NextFrame();
}

int SoundMgr::RegistOuterData(const std::shared_ptr<PrefabLoader>& loader, const Ref<AudioClipSet>& clipSet) {
    auto& list = m_OuterData[++m_NewOuterDataHandle];
    auto add = [&](const std::shared_ptr<AudioClip>& clip) {
        if (clip) list.push_back(RegistLoadedResource(clip, KeyName(clip->Name)));
    };
    if (clipSet)
        for (auto& clip : clipSet->Clips()) add(clip);
    if (loader && loader->IsLoaded())
        for (auto& asset : loader->GetAllAssetsInAssetBundle()) add(std::dynamic_pointer_cast<AudioClip>(asset));
    return m_NewOuterDataHandle;
}

void SoundMgr::UnregistOuterData(int id) {
    auto it = m_OuterData.find(id);
    if (it == m_OuterData.end()) return;
    for (auto& cache : it->second) UnloadCache(GROUP::NONE, cache);
    m_OuterData.erase(it);
}

// ---- Playing ---------------------------------------------------------------------------------

int SoundMgr::PlayTone(const std::string& toneName, SettingType group, int slot) {
    Row<ToneData> tone = GetToneData(toneName);
    if (!tone) return -1;
    m_Played.push_back(toneName);
    if (m_Played.size() > 1000) m_Played.erase(m_Played.begin(), m_Played.begin() + 500);
    if (slot < 0) {
        slot = ++m_EmptySlot;
    } else if (auto old = PlayerInSlot(slot)) {
        old->Stop(0);
        old->m_Slot = ++m_EmptySlot;
        m_Slots[old->m_Slot] = old;
        m_Slots.erase(slot);
    }
    int handle = ++m_NewPlayerHandle;
    auto player = SceneObject::Make(toneName, &Owner())->Add<SoundPlayer>();
    player->RequestPlay(LoadResource(tone->m_FilePath, KeyName(tone->m_FilePath)), tone, m_SettingParam[static_cast<size_t>(group)].m_Name,
                        handle, slot);
    m_PlayerList.push_back(player);
    m_Slots[slot] = player;
    return handle;
}

int SoundMgr::PlayBGM(const std::string& toneName, bool ignoreSameRequest) {
    if (ignoreSameRequest && GetPlayingBGMName() == toneName) return GetPlayingBGMHandle();
    return PlayTone(toneName, SettingType::BGM, BGM);
}
void SoundMgr::PlaySystemSE(SYSTEM_SE se) {
    static constexpr ByName<SYSTEM_SE, const char*> Tones = {
        {SYSTEM_SE::DECIDE, "Decide"}, {SYSTEM_SE::CANCEL, "Cancel"}, {SYSTEM_SE::SELECT, "Select"}};
    if (Idx(se) >= 0 && se < SYSTEM_SE::NUM) PlayTone(Tones[se], SettingType::SE, SYSTEM);
}

Ref<SoundPlayer> SoundMgr::Player(int handle) const {
    for (auto& p : m_PlayerList)
        if (p && p->m_Handle == handle) return p;
    return {};
}
Ref<SoundPlayer> SoundMgr::PlayerInSlot(int slot) const {
    auto it = m_Slots.find(slot);
    return it == m_Slots.end() ? Ref<SoundPlayer>() : it->second;
}

void SoundMgr::StopHandle(int handle, float fadeTime) {
    if (auto p = Player(handle)) p->Stop(fadeTime);
}
void SoundMgr::StopSlot(int slot, float fadeTime) {
    if (auto p = PlayerInSlot(slot)) p->Stop(fadeTime);
}
bool SoundMgr::IsPlayingHandle(int handle) const {
    auto p = Player(handle);
    return p && p->IsPlaying();
}
bool SoundMgr::IsPlayingSlot(int slot) const {
    auto p = PlayerInSlot(slot);
    return p && p->IsPlaying();
}
float SoundMgr::GetVolumeHandle(int handle) const {
    auto p = Player(handle);
    return p ? p->GetVolume() : 0;
}
float SoundMgr::GetVolumeSlot(int slot) const {
    auto p = PlayerInSlot(slot);
    return p ? p->GetVolume() : 0;
}
void SoundMgr::SetVolumeHandle(int handle, float volume, float fadeTime) {
    if (auto p = Player(handle)) p->SetVolume(volume, fadeTime);
}
void SoundMgr::SetVolumeSlot(int slot, float volume, float fadeTime) {
    if (auto p = PlayerInSlot(slot)) p->SetVolume(volume, fadeTime);
}
Text SoundMgr::GetPlayingBGMName() const {
    auto p = PlayerInSlot(BGM);
    return p ? Text(p->Owner().Name) : Text();
}
int SoundMgr::GetPlayingBGMHandle() const {
    auto p = PlayerInSlot(BGM);
    return p ? p->m_Handle : -1;
}

// ---- Volume settings -------------------------------------------------------------------------

void SoundMgr::ChangeVolumeSetting(SettingType type, float volume) {
    if (Idx(type) < 0 || type >= SettingType::NUM) return;
    auto& param = m_SettingParam[static_cast<size_t>(type)];
    param.m_Volume = volume;
    if (!m_Mixer) return;
    param.m_VolumeDb = std::max(20 * std::log10(std::max(volume, 1.4e-45f)), -80.0f);
    param.m_ValidVolumeDb = true;
    m_Mixer->SetFloat(Str(param.m_Name, "Volume"), param.m_VolumeDb);
}
float SoundMgr::GetVolumeSetting(SettingType type) const {
    return Idx(type) < 0 || type >= SettingType::NUM ? 0 : m_SettingParam[static_cast<size_t>(type)].m_Volume;
}
// A snapshot of the mixer may have changed what the player has set.
void SoundMgr::FixVolume(SettingParam& param) {
    float db = 0;
    std::string name = Str(param.m_Name, "Volume");
    if (!m_Mixer || !param.m_ValidVolumeDb || !m_Mixer->GetFloat(name, db) || db == param.m_VolumeDb) return;
    m_Mixer->SetFloat(name, param.m_VolumeDb);
    Log::Info("### FixVolume : ", db, "db to ", param.m_VolumeDb, "db");
}

void SoundMgr::OnFrame() {
    for (size_t i = 1; i < m_SettingParam.size(); ++i) FixVolume(m_SettingParam[i]);
    std::erase_if(m_PlayerList, [&](auto& p) {
        if (p && p->IsPlaying()) return false;
        if (p) {
            Release(p->m_Cache);
            if (PlayerInSlot(p->m_Slot) == p) m_Slots.erase(p->m_Slot);
            p->Owner().Destroy();
        }
        return true;
    });
    for (auto& [key, cache] : m_CacheLoaded) cache->OnLoading();
}

// ---- One playback ----------------------------------------------------------------------------

void SoundPlayer::RequestPlay(std::shared_ptr<SoundMgr::Cache> cache, Row<ToneData> tone, const char* group, int handle, int slot) {
    m_Cache = std::move(cache);
    m_ToneData = tone;
    m_Handle = handle;
    m_Slot = slot;
    m_AudioSource = Owner().Add<AudioSource>();
    m_AudioSource->Group = group;
    if (m_Cache->IsLoaded()) Play();
    else m_IsLoading = true;
}

void SoundPlayer::Play() {
    m_AudioSource->Clip = m_Cache->m_Resource;
    m_AudioSource->Loop = m_ToneData->m_IsLoop;
    m_VolumeDefault = m_VolumeCur = m_ToneData->m_Volume;
    m_VolumeTimeLen = -1;
    UpdateVolume();
    m_AudioSource->Play();
}

bool SoundPlayer::IsPlaying() const { return m_IsLoading || (m_AudioSource && m_AudioSource->IsPlaying()); }
void SoundPlayer::UpdateVolume() {
    if (m_AudioSource) m_AudioSource->Volume = m_VolumeCur;
}

void SoundPlayer::StartFade(float target, float seconds) {
    m_VolumeStart = m_VolumeCur;
    m_VolumeRange = target - m_VolumeCur;
    m_VolumeTimeCur = 0;
    m_VolumeTimeLen = seconds;
}
void SoundPlayer::SetVolume(float volume, float fadeTime) {
    float target = m_VolumeDefault * volume;
    if (fadeTime > 0) return StartFade(target, fadeTime);
    m_VolumeCur = target;
    UpdateVolume();
}
void SoundPlayer::Stop(float fadeTime) {
    if (fadeTime > 0) {
        m_IsStopByFade = true;
        return StartFade(0, fadeTime);
    }
    if (m_AudioSource) m_AudioSource->Stop();
    m_VolumeTimeLen = -1;
    m_VolumeCur = 0;
    m_IsLoading = false;
}

void SoundPlayer::OnFrame() {
    if (m_VolumeTimeLen > 0) {
        m_VolumeTimeCur = std::min(m_VolumeTimeCur + engine::Time::DeltaTime(), m_VolumeTimeLen);
        m_VolumeCur = m_VolumeStart + m_VolumeTimeCur * m_VolumeRange / m_VolumeTimeLen;
        bool ended = m_VolumeTimeCur >= m_VolumeTimeLen;
        if (ended) m_VolumeTimeLen = -1;
        if (ended && m_IsStopByFade) return Stop(0);
        UpdateVolume();
    }
    if (!m_IsLoading || m_Cache->IsLoading()) return;
    m_IsLoading = false;
    if (m_Cache->IsLoaded() && !m_IsStopByFade) Play();
}

}  // namespace Sound

void PlaySE(SYSTEM_SE se) {
    if (Sound::SoundMgr::Exists()) Sound::SoundMgr::I()->PlaySystemSE(se);
}

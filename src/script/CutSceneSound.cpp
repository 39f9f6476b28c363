#include "script/CutSceneSound.h"

DESCRIBE(CutSceneSound) {
    FIELD(m_SE);
    FIELD(m_Voice);
}

std::vector<CutSceneSound::ClipRef> CutSceneSound::Clips() const {
    auto all = m_SE;
    all.insert(all.end(), m_Voice.begin(), m_Voice.end());
    return all;
}
void CutSceneSound::OnCreate() {
    if (Count() > 0) m_SoundID = Sound::SoundMgr::I()->RegistOuterData(nullptr, {this, this});
}
void CutSceneSound::OnDestroy() {
    if (m_SoundID >= 0 && Sound::SoundMgr::Exists()) Sound::SoundMgr::I()->UnregistOuterData(m_SoundID);
    m_SoundID = -1;
}

CutSceneSound::ClipRef CutSceneSound::At(int index) const {
    auto all = Clips();
    return index >= 0 && index < static_cast<int>(all.size()) ? all[static_cast<size_t>(index)] : nullptr;
}
void CutSceneSound::Play(int index) {
    if (auto clip = At(index)) Play(clip->Name);
}
void CutSceneSound::Stop(int index) {
    if (auto clip = At(index)) Stop(clip->Name);
}
bool CutSceneSound::Play(const std::string& soundName) {
    auto isMeant = [&](const ClipRef& clip) { return clip && clip->Name == soundName; };
    int handle = -1;
    if (std::ranges::any_of(m_SE, isMeant)) handle = Sound::SoundMgr::I()->PlaySE(soundName);
    else if (std::ranges::any_of(m_Voice, isMeant)) handle = Sound::SoundMgr::I()->PlayVoice(soundName);
    if (handle < 0) {
        Log::Error("cannot found CutSceneSound [", soundName, "] in ", Owner().Name);
        return false;
    }
    m_Handles[soundName] = handle;
    return true;
}
void CutSceneSound::Stop(const std::string& soundName) {
    if (auto it = m_Handles.find(soundName); it != m_Handles.end()) {
        Sound::SoundMgr::I()->StopHandle(it->second);
        m_Handles.erase(it);
    }
}

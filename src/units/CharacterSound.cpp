#include "units/CharacterSound.h"

using Sound::SoundMgr;

DESCRIBE(CharacterSound) { FIELD(m_SE); }

namespace {
size_t SlotOf(CharacterSound::UniqueSE se) { return se == CharacterSound::UniqueSE::Walk ? 1 : 0; }

void StopHandle(int& handle, float fadeTime) {
    if (handle >= 0) SoundMgr::I()->StopHandle(handle, fadeTime);
    handle = -1;
}
}  // namespace

void CharacterSound::PlaySE(UniqueSE se) {
    auto i = static_cast<size_t>(se);
    if (i >= m_SE.size()) return;
    int& handle = m_Handles[SlotOf(se)];
    StopHandle(handle, 0);
    if (m_SE[i]) handle = SoundMgr::I()->PlaySE(m_SE[i]->Name, SoundMgr::NONE);
}
bool CharacterSound::IsPlayingSE(UniqueSE se) const {
    int handle = m_Handles[SlotOf(se)];
    return static_cast<size_t>(se) < m_SE.size() && handle >= 0 && SoundMgr::I()->IsPlayingHandle(handle);
}
void CharacterSound::StopSE(UniqueSE se, float fadeTime) {
    for (size_t slot = 0; slot < m_Handles.size(); ++slot)
        if (se == UniqueSE::Num || slot == SlotOf(se)) StopHandle(m_Handles[slot], fadeTime);
}

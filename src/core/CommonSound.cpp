#include "core/CommonSound.h"

#include "engine/Resources.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/ToneData.h"

DESCRIBE(CommonSound) { FIELD(m_SE); }

std::vector<std::shared_ptr<engine::AudioClip>> CommonSound::Clips() const {
    std::vector<std::shared_ptr<engine::AudioClip>> clips;
    for (auto& name : m_SE) {
        auto tone = GameDataMgr::I()->GetSoundToneData(name);
        clips.push_back(tone ? engine::Resources::Load<engine::AudioClip>(tone->m_FilePath) : nullptr);
    }
    return clips;
}

void CommonSound::PlaySE(CommonSE se) {
    if (m_Handle >= 0) Sound::SoundMgr::I()->StopHandle(m_Handle);
    auto i = static_cast<size_t>(Idx(se));
    if (i < m_SE.size() && !m_SE[i].empty()) m_Handle = Sound::SoundMgr::I()->PlaySE(m_SE[i]);
}

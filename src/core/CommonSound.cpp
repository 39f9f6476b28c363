#include "core/CommonSound.h"

DESCRIBE(CommonSound) { FIELD(m_SE); }

void CommonSound::PlaySE(CommonSE se) {
    if (m_Handle >= 0) Sound::SoundMgr::I()->StopHandle(m_Handle);
    auto i = static_cast<size_t>(Idx(se));
    if (i < m_SE.size() && m_SE[i]) m_Handle = Sound::SoundMgr::I()->PlaySE(m_SE[i]->Name);
}

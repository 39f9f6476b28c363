// The sounds of one kaiju: a voice and another sound at a time, each cut off by the next of its kind.
#pragma once
#include <array>

#include "core/SoundMgr.h"
#include "units/KaijuModel.h"

class CharacterSound : public Sound::AudioClipSet {
    COMPONENT(CharacterSound, Sound::AudioClipSet)
    using UniqueSE = KaijuModel::UniqueSE;
    void PlaySE(UniqueSE se);
    bool IsPlayingSE(UniqueSE se) const;
    void StopSE(UniqueSE se, float fadeTime);  // Num: all
    std::vector<std::shared_ptr<engine::AudioClip>> Clips() const override { return m_SE; }
    std::vector<std::shared_ptr<engine::AudioClip>> m_SE;  // by UniqueSE; entries may be missing

private:
    std::array<int, 2> m_Handles{-1, -1};  // voice, other
};

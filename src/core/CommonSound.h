// The common battle sounds, one at a time.
#pragma once
#include "core/SoundMgr.h"

class CommonSound : public Sound::AudioClipSet {
    COMPONENT(CommonSound, Sound::AudioClipSet)
    MEMBER_ENUM(CommonSE, ATK_DOWN1 = 0, ATK_DOWN2, ATK_FURI, ATK_JIWARE, ATK_JUMP, ATK_KICK_HIT, ATK_PUNCH_HIT, ATK_TUME_HIT, EXP1_MEKA,
                EXP2_CHUDON, EXP3_KORVENTA, EXP4_VORN, EXP5_MAIN, EXP6_NEW, ATK_KUBIFURI, MAP_OBJ_BAKU01, MAP_OBJ_NAGURU, NUM)
    std::vector<std::shared_ptr<engine::AudioClip>> Clips() const override;
    void PlaySE(CommonSE se);       // cuts the one before
    std::vector<std::string> m_SE;  // the tone of each CommonSE

private:
    int m_Handle = -1;
};

// A tone: the sound that is played under a name.
#pragma once
#include "engine/Fields.h"
#include "engine/Values.h"
#include "masterdata/enums/SoundGroup.h"

namespace Sound {

struct ToneData {
    std::string m_ToneName;  // exactly the file name at the end of its path
    std::string m_FilePath;
    GROUP m_Group = GROUP::NONE;
    bool m_IsLoop = false;
    float m_Volume = 0;
    FIELDS(m_ToneName, m_FilePath, m_Group, m_IsLoop, m_Volume)
};

// A name stands for one tone: the first that has it. The others are logged and removed.
void RemoveDuplicates(std::vector<ToneData>& tones);

}  // namespace Sound

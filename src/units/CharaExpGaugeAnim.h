// A kaiju's experience gauge while it gains: it fills, empties at each new level, and ends with what is left.
#pragma once
#include "engine/Values.h"
#include "masterdata/enums/Rarity.h"

class CharaData;

class CharaExpGaugeAnim {
public:
    static constexpr float DEFAULT_ANIM_TIME_RANGE = 0.33f;  // seconds for a level
    struct Progress {
        int Level = 0;
        u64 LastExp = 0;    // to the next level; 0 at the highest
        float ExpRate = 0;  // of the gauge
    };
    void Init(const CharaData& chr, u64 addExp, float animTimeRange = DEFAULT_ANIM_TIME_RANGE);
    void UpdateProgress(float seconds);  // once a frame
    void SkipProgress();
    const Progress& GetProgress() const { return m_CurProgress; }
    bool IsFinished() const { return m_IsFinished; }
    int StartLevel() const { return m_StartLevel; }
    int EndLevel() const { return m_EndLevel; }

private:
    void UpdateValue(float rate);  // of this level's fill
    Progress m_CurProgress;
    Rarity m_Rarity{};
    int m_StartLevel = 0, m_EndLevel = 0, m_LevelChangeWait = 0;
    u64 m_RestExp = 0;  // in the level that it reaches
    float m_AnimTimeRange = DEFAULT_ANIM_TIME_RANGE, m_AnimTimeCur = 0;
    bool m_IsFinished = true;
};

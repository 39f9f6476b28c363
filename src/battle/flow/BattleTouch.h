// What a finger does on the field: which cell, unit or stage object it taps, and how long it has been pressing. It means what it came
// down on: the camera may glide on meanwhile.
#pragma once
#include "battle/BattleField.h"
#include "engine/Math.h"

class BattleClock;

struct FieldTap {
    GridMap::Point2 cell;
    engine::Ref<KaijuModel> unit;  // alive
    Shared<StageObject> object;    // one that can be attacked
};

class BattleTouch {
public:
    static constexpr float TOUCH_IGNORE_TIME = 0.2f;  // held longer it is no tap
    static constexpr float LONG_PRESS_TIME = 1;

    BattleTouch(BattleField& field, const BattleClock& clock) : m_Field(field), m_Clock(clock) {}
    void Update(float seconds);                   // once a frame, first of all
    bool IsTap() const;                           // a short touch that ended in this frame
    std::optional<FieldTap> GetTap() const;       // ... on the field, unless the battle stands still
    engine::Ref<KaijuModel> LongPressed() const;  // a unit held long enough
    bool ScreenPosToGridPoint(const engine::Vector2& screenPos, GridMap::Point2& pt) const;

private:
    std::optional<FieldTap> Under(const engine::Vector2& pos) const;

    BattleField& m_Field;
    const BattleClock& m_Clock;
    double m_TouchTimeStart = 0;  // unscaled
    float m_TouchTimeLen = 0, m_TouchPressTime = 0;
    bool m_IsTouching = false;
    std::optional<FieldTap> m_TouchStart;
    const BattleObjectBase* m_TouchStartObj = nullptr;  // until the finger leaves it; compared, never used
};

#include "battle/flow/BattleClock.h"

#include "battle/ui/BattleHud.h"
#include "engine/Clock.h"

void BattleClock::SetSpeed(GameSpeedMode mode) {
    m_GameSpeedMode = mode;
    int speed = mode >= GameSpeedMode::Default && mode <= GameSpeedMode::X4 ? Idx(mode) + 1 : 1;
    engine::Time::TimeScale(static_cast<float>(speed));
    m_Hud.SetGameSpeed(speed);
}
void BattleClock::PauseStart() {
    engine::Time::TimeScale(0);
    m_IsPaused = true;
}
void BattleClock::PauseEnd() {
    SetSpeed(m_GameSpeedMode);
    m_IsPaused = false;
}
void BattleClock::End() {
    engine::Time::TimeScale(1);
    m_IsPaused = false;
}

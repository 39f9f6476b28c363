// How fast a battle runs, and whether it stands still.
#pragma once
#include "battle/BattleTypes.h"

class BattleHud;

class BattleClock {
public:
    explicit BattleClock(BattleHud& hud) : m_Hud(hud) {}
    GameSpeedMode Speed() const { return m_GameSpeedMode; }
    void SetSpeed(GameSpeedMode mode);
    void PauseStart();
    void PauseEnd();
    void End();  // whatever comes next runs at its own speed
    bool IsPaused() const { return m_IsPaused; }

private:
    BattleHud& m_Hud;
    GameSpeedMode m_GameSpeedMode = GameSpeedMode::Default;
    bool m_IsPaused = false;
};

// The units of the next or current battle: the player's team, whose last place is for a friend's kaiju, the other team, and
// the player's hero special attack. QuestParamLoader fills it at once, battle and result read it, and the next home screen
// forgets it.
#pragma once
#include <array>
#include <string>

#include "engine/Values.h"

class CharaData;

class BattleRoster {
public:
    static constexpr int TeamSize = 5, EnemySlot = 5, GeldaSpSlot = 10, Size = 11;
    static BattleRoster& Current();
    BattleRoster();  // test kaiju, until somebody places others

    Shared<CharaData> Get(int slot);  // built once from the code where no unit was placed
    void Set(int slot, const Shared<CharaData>& unit);
    void ResetUnits();  // a battle is over: whoever took another's record has his own again

    std::array<std::string, Size> SelectedKaiju;  // their codes; "NONE": nobody stands there

private:
    std::array<Shared<CharaData>, Size> m_CharaData;
};

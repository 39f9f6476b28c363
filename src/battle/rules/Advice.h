// What somebody reads who has lost.
#pragma once
#include <string>

class BattleField;
class BattleRoster;

// What the player could do about it.
struct Means {
    int fighters;          // of his own; those who fought, too
    bool areCapsulesOpen;  // the quest that brings them
};
// What would help most against these enemies, in two lines.
std::string AdviceAfterDefeat(const BattleField& f, BattleRoster& roster, const Means& means);

// What somebody reads who has lost.
#pragma once
#include <string>

class BattleField;
class BattleRoster;

std::string AdviceAfterDefeat(const BattleField& f, BattleRoster& roster);  // what would help most against these enemies, in two lines

// What somebody reads who has lost.
#pragma once
#include <string>

class BattleField;

std::string AdviceAfterDefeat(const BattleField& f);  // what would help most against these enemies, in two lines

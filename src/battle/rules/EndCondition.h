// When a battle is won or lost.
#pragma once
#include "battle/BattleField.h"

bool CheckWinCondition(const BattleField& f, WinConditionParam* cond, bool isTurnEnd);  // true: it is decided, and says how
bool IsTurnExpired(const BattleField& f, int turn, bool isTurnEnd);
bool IsTurnSurvived(const BattleField& f, int turn, bool isTurnEnd);
WinConditionParam WinConditionOf(const BattleField& f);
std::vector<Shared<WinConditionParam>> ChallengesOf(const BattleField& f);
void JudgeChallenges(BattleField& f);  // of a battle that is won

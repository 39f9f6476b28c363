// The difficulties of one quest: what their cells tell, what they cost and drop.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "quest/LoadQuestParams.h"

enum class QuestKind : int;
namespace OutGame {
struct ChallengeData;
struct QuestDifficultyCellData;
struct SmallIconData;
}  // namespace OutGame
namespace User {
struct EventData;
struct UserVitality;
}  // namespace User
namespace webif::hatch::blank_egg_drop_list {
struct Response;
}

namespace Quest {

class Progress;

std::string DifficultyName(int difficulty);  // from 1; empty: there is no such one
std::array<OutGame::ChallengeData, 3> ChallengesOf(const QuestParamPfb& quest, const std::array<bool, 3>& achieved);
List<Shared<OutGame::QuestDifficultyCellData>> DifficultyCells(const QuestParams& quests, const Progress& progress, bool isOffline);

bool IsPaidInStamina(QuestKind kind);  // the others allow a number of attempts
void SetCost(OutGame::QuestDifficultyCellData& cell, const std::vector<User::EventData>& running, const User::UserVitality& have);

// Each reward once. The eggs come from the server: none while it hasn't answered.
List<Shared<OutGame::SmallIconData>> DropsOf(const OutGame::QuestDifficultyCellData& cell,
                                             const Shared<webif::hatch::blank_egg_drop_list::Response>& eggs);

}  // namespace Quest

// What a battle reports for the player's missions.
#pragma once
#include "engine/Values.h"
#include "net/api/shared.h"

enum class MissionCategory : int;
struct QuestEndParam;

// None when nothing was counted. Defeats by type count twice in a quest: main quests have missions of their own.
List<Shared<webif::common::mission_info_t>> CountersOf(const QuestEndParam& battle, bool isQuest);
u64 MostOf(MissionCategory category);  // that one battle can count. 0: battles don't count these

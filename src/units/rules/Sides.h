// Who may attack whom, and which half of the panels a side belongs to.
#pragma once
#include <string>

#include "masterdata/enums/PlayerSide.h"

class BattleObjectBase;
class KaijuModel;

bool IsEnableAttackSideFromTo(PlayerSide a, PlayerSide b);          // a side outside the table: true
bool IsEnableAttackSide(const KaijuModel& a, const KaijuModel& b);  // confusion and obedience included
bool IsNPC(PlayerSide side);                                        // of neither team
bool IsSameSkillTargetPlayerSide(PlayerSide a, PlayerSide b);       // shown on the same half
PlayerSide GetSkillTargetPlayerSide(PlayerSide side);               // that half: Player or Enemy
PlayerSide GetUITeamStatusSide(const BattleObjectBase& obj);        // on whose panel it has its place
std::string MarkOf(const BattleObjectBase& obj);                    // that place: "P1", "E2"
std::string MarkedName(const BattleObjectBase& obj);                // "E2 ツラーナ": two may have one name

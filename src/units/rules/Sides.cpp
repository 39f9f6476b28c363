#include "units/rules/Sides.h"

#include <array>

#include "core/Global.h"
#include "units/KaijuModel.h"

namespace {

constexpr int Num = Idx(PlayerSide::Num);

using S = PlayerSide;
constexpr unsigned Bits(std::initializer_list<S> sides) {
    unsigned bits = 0;
    for (S side : sides) bits |= 1u << Idx(side);
    return bits;
}
constexpr unsigned AsPlayer = Bits({S::Enemy, S::NPC_3rdNeutral, S::NPC_3rdEnemy, S::NPC_NonresistanceNeutral, S::NPC_NonresistanceFriend,
                                    S::NPC_NonresistanceEnemy, S::NPC_NormalEnemy, S::NPC_SlaveFriend, S::NPC_PlayerTarget});
constexpr unsigned AsEnemy = Bits({S::Player, S::NPC_3rdNeutral, S::NPC_3rdFriend, S::NPC_NonresistanceNeutral, S::NPC_NonresistanceFriend,
                                   S::NPC_NonresistanceEnemy, S::NPC_NormalFriend, S::NPC_SlaveEnemy, S::NPC_EnemyTarget});

// Whom each side attacks.
constexpr std::array<unsigned, Num> EnableAttackSideMatrix = {
    AsPlayer,                     // Player
    AsEnemy,                      // Enemy
    Bits({S::Player, S::Enemy}),  // NPC_3rdNeutral
    Bits({S::Player, S::Enemy}),  // NPC_3rdFriend
    Bits({S::Player, S::Enemy}),  // NPC_3rdEnemy
    0,                            // NPC_NonresistanceNeutral
    Bits({S::Enemy}),             // NPC_NonresistanceFriend
    Bits({S::Player}),            // NPC_NonresistanceEnemy
    AsPlayer,                     // NPC_NormalFriend
    AsEnemy,                      // NPC_NormalEnemy
    Bits({S::Enemy}),             // NPC_SlaveFriend
    Bits({S::Player}),            // NPC_SlaveEnemy
    Bits({S::Enemy}),             // NPC_ImmortalFriend
    Bits({S::Player}),            // NPC_ImmortalEnemy
    Bits({S::Player, S::Enemy}),  // NPC_ImmortalNeutral
    Bits({S::Player}),            // NPC_PlayerTarget
    Bits({S::Enemy}),             // NPC_EnemyTarget
    0,                            // NPC_Object
};
constexpr bool IsInTable(PlayerSide side) { return Idx(side) >= 0 && Idx(side) < Num; }

}  // namespace

bool IsEnableAttackSideFromTo(PlayerSide a, PlayerSide b) {
    return !IsInTable(a) || !IsInTable(b) || EnableAttackSideMatrix[static_cast<size_t>(a)] >> Idx(b) & 1;
}
bool IsEnableAttackSide(const KaijuModel& a, const KaijuModel& b) {
    if (a.Stat().IsConfused()) return true;
    return IsEnableAttackSideFromTo(a.PlayerSide(), b.PlayerSide()) != a.Stat().IsObeying();
}

bool IsNPC(PlayerSide side) { return side != PlayerSide::Player && side != PlayerSide::Enemy; }
PlayerSide GetSkillTargetPlayerSide(PlayerSide side) { return Global::BisectPlayerSide(side); }
bool IsSameSkillTargetPlayerSide(PlayerSide a, PlayerSide b) { return GetSkillTargetPlayerSide(a) == GetSkillTargetPlayerSide(b); }
PlayerSide GetUITeamStatusSide(const BattleObjectBase& obj) { return GetSkillTargetPlayerSide(obj.PlayerSide()); }
std::string MarkOf(const BattleObjectBase& obj) {
    return Str(GetUITeamStatusSide(obj) == PlayerSide::Player ? "P" : "E", obj.UIStatusIndex() + 1);
}
std::string MarkedName(const BattleObjectBase& obj) { return MarkOf(obj) + " " + obj.Name(); }

#include "battle/rules/EndCondition.h"

#include "battle/rules/Sides.h"
#include "system/SystemSetting.h"

using GridMap::Point2;

bool IsTurnExpired(const BattleField& f, int turn, bool isTurnEnd) { return turn >= 1 && isTurnEnd && f.m_GridTurnCount >= turn; }
bool IsTurnSurvived(const BattleField& f, int turn, bool isTurnEnd) {
    if (!isTurnEnd) return false;
    if (turn > 0) return f.m_GridTurnCount >= turn;
    Log::Error("Turn Survive setting error! :", turn);
    return true;
}

namespace {

bool IsNPC(const KaijuModel& kj) { return kj.PlayerSide() != PlayerSide::Player && kj.PlayerSide() != PlayerSide::Enemy; }
bool IsOfPlayer(const KaijuModel& kj) { return kj.GetPlayerSideForUI() == PlayerSide::Player; }
bool IsDead(const engine::Ref<KaijuModel>& kj) { return kj && kj->IsDead(); }
bool IsBroken(const Shared<StageObject>& obj) { return obj && obj->IsDead(); }

template <class F>
bool Any(const BattleField& f, const F& is) {
    return std::any_of(f.m_KaijuList.begin(), f.m_KaijuList.end(), [&](auto& kj) { return is(*kj); });
}

bool IsAnyEnemyWeak(const BattleField& f, int which, int percent) {
    return Any(f, [&](auto& kj) {
        if (kj.PlayerSide() != PlayerSide::Enemy || (which >= 1 && kj.UIStatusIndex() != which - 1)) return false;
        return kj.MaxHP() < 1 || static_cast<s64>(kj.CurHP()) * 100 / kj.MaxHP() <= percent;
    });
}

// Whether what is to be destroyed or reached is.
bool IsMet(const BattleField& f, const WinConditionParam& c) {
    switch (c.m_Kind) {
        case WinConditionKind::DestroyBase: return IsBroken(f.GetEnemyBaseStageObject());
        case WinConditionKind::DestroyObject:
            if (c.m_Value1 >= 1) return IsBroken(f.GetStageObject(c.m_Value1 - 1));
            return std::all_of(f.m_StageObjectList.begin(), f.m_StageObjectList.end(),
                               [](auto& obj) { return obj->Param()->IsBeamObj() || obj->IsDead(); });
        case WinConditionKind::DestroyNPC:
            return c.m_Value1 >= 1 ? IsDead(f.GetNPC(c.m_Value1)) : !Any(f, [](auto& kj) { return IsNPC(kj) && !kj.IsDead(); });
        case WinConditionKind::CheckEnemyHP: return IsAnyEnemyWeak(f, c.m_Value1, c.m_Value2);
        case WinConditionKind::ReachPosAny:
            return Any(f, [&](auto& kj) {
                return kj.PlayerSide() == PlayerSide::Player && !kj.IsDead() && kj.FixedGridPoint == Point2{c.m_Value1 - 1, c.m_Value2 - 1};
            });
        case WinConditionKind::DestroyAll:
        case WinConditionKind::ReachPosAll: Log::Warning("<color=yellow>Unsupported WinCondition kind : </color>", c.m_Kind); break;
        case WinConditionKind::DestroyEnemy: break;
        default: Log::Warning("<color=yellow>Invalid WinCondition kind : </color>", Idx(c.m_Kind));
    }
    if (c.m_Value1 >= 1) return IsDead(f.GetTeamMember(PlayerSide::Enemy, c.m_Value1 - 1));
    return f.GetAliveCount(PlayerSide::Enemy) == 0;
}

bool IsToSurvive(WinConditionKind kind) { return kind >= WinConditionKind::SurvivePlayer && kind <= WinConditionKind::SurviveNPC; }

// Whether what is to survive has not.
bool IsFailed(const BattleField& f, const WinConditionParam& c) {
    switch (c.m_Kind) {
        case WinConditionKind::SurvivePlayer:
            if (c.m_Value1 >= 1) return IsDead(f.GetTeamMember(PlayerSide::Player, c.m_Value1 - 1));
            if (c.m_Value1 == 0) return f.GetAliveCount(PlayerSide::Player) == 0;
            return Any(f, [](auto& kj) { return IsOfPlayer(kj) && kj.IsDead(); });
        case WinConditionKind::SurviveBase: return IsBroken(f.GetPlayerBaseStageObject());
        case WinConditionKind::SurviveObject:
            if (c.m_Value1 >= 1) return IsBroken(f.GetStageObject(c.m_Value1 - 1));
            return std::any_of(f.m_StageObjectList.begin(), f.m_StageObjectList.end(), [](auto& obj) { return obj->IsDead(); });
        default: return c.m_Value1 >= 1 ? IsDead(f.GetNPC(c.m_Value1)) : Any(f, [](auto& kj) { return IsNPC(kj) && kj.IsDead(); });
    }
}

}  // namespace

bool CheckWinCondition(const BattleField& f, WinConditionParam* cond, bool isTurnEnd) {
    if (!cond || cond->IsChecked) return true;
    auto decide = [&](bool win, bool lose, bool isTurnExpired) {
        cond->IsWin = win;
        cond->IsLose = lose;
        cond->IsTurnExpired = isTurnExpired;
        cond->IsChecked = true;
        return true;
    };
    if (SystemSetting::m_IsDebugMode && f.m_DebugForceBattleEnd != 0)
        return decide(f.m_DebugForceBattleEnd == 1, f.m_DebugForceBattleEnd == 2, false);
    if (cond->m_Kind == WinConditionKind::None) return true;

    bool win, lose, isExpired = false;
    if (IsToSurvive(cond->m_Kind)) {
        lose = IsFailed(f, *cond);
        win = !lose && (cond->m_Turn >= 1 ? IsTurnSurvived(f, cond->m_Turn, isTurnEnd) : f.GetAliveCount(PlayerSide::Enemy) == 0);
    } else {
        isExpired = lose = IsTurnExpired(f, cond->m_Turn, isTurnEnd);
        win = IsMet(f, *cond) && !isExpired;
    }
    if (f.GetAliveCount(PlayerSide::Player) == 0) {
        win = false;
        lose = true;
    }
    return (win || lose) && decide(win, lose, isExpired);
}

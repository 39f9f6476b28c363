#include "battle/rules/Reinforcements.h"

#include "battle/rules/Cells.h"
#include "quest/start/QuestParamPfb.h"
#include "units/rules/Sides.h"

using GridMap::Point2;

namespace {

// Down to that share of its HP; 0: dead.
bool IsWeak(const KaijuModel& kj, int percent) {
    if (percent <= 0) return kj.CurHP() <= 0;
    return kj.MaxHP() < 1 || static_cast<s64>(kj.CurHP()) * 100 / kj.MaxHP() <= percent;
}
template <class F>
bool AreAllWeak(const BattleField& f, int percent, const F& isMeant) {
    return std::all_of(f.m_KaijuList.begin(), f.m_KaijuList.end(),
                       [&](auto& kj) { return !isMeant(kj->PlayerSide()) || IsWeak(*kj, percent); });
}

bool IsDue(const BattleField& f, const QuestPop& pop) {
    auto enemy = pop.m_Value1 >= 1 ? f.GetTeamMember(PlayerSide::Enemy, pop.m_Value1 - 1) : nullptr;
    switch (pop.m_PopCondition) {
        case PopConditionKind::None: return true;
        case PopConditionKind::CheckHpEnemy:
            if (pop.m_Value1 >= 1) return enemy && IsWeak(*enemy, pop.m_Value2);
            return AreAllWeak(f, pop.m_Value2, [](PlayerSide side) { return side == PlayerSide::Enemy; });
        case PopConditionKind::CheckHpNPC:
            if (pop.m_Value1 < 1) return AreAllWeak(f, pop.m_Value2, IsNPC);
            if (auto npc = f.GetNPC(pop.m_Value1)) return IsWeak(*npc, pop.m_Value2);
            return false;
        case PopConditionKind::CheckRemainEnemy:
            return enemy && std::all_of(f.m_KaijuList.begin(), f.m_KaijuList.end(), [&](auto& kj) {
                       bool isLeft = kj->PlayerSide() == PlayerSide::Enemy && !kj->IsDead();
                       return isLeft == (kj == enemy);
                   });
        default: return false;
    }
}

Point2 WhereToPop(const BattleField& f, const QuestPop& pop) {
    if (pop.m_Pos.IsValid()) return f.m_GridMap->IsOutOfRange(pop.m_Pos) ? GetRandomPoint(f, Point2::Zero, GetAllGridOffset(f)) : pop.m_Pos;
    if (auto enemy = f.GetTeamMember(PlayerSide::Enemy, pop.m_Value1 - 1)) return CellOf(f, *enemy);
    Log::Error("invalid pop chara [", pop.m_SpecID, "] value1:", pop.m_Value1);
    return Point2::Invalid;
}

}  // namespace

std::vector<NPCPopInfo> GetPopNPCList(BattleField& f, PopConditionKind kind, bool removePopList) {
    std::vector<NPCPopInfo> list;
    if (!f.m_QuestParam) return list;
    auto comes = [&](const QuestPop& pop) {
        return IsNPC(pop.m_PlayerSide) && pop.m_PopCondition == kind && pop.m_Turn <= f.m_GridTurnCount && IsDue(f, pop);
    };
    std::vector<QuestPop> due;
    std::copy_if(f.m_QuestPopListCopy.begin(), f.m_QuestPopListCopy.end(), std::back_inserter(due), comes);
    if (removePopList) std::erase_if(f.m_QuestPopListCopy, comes);
    for (auto& pop : due) {
        if (auto spec = f.m_QuestParam->GetChara(pop.m_SpecID)) list.push_back({spec, pop.m_PopID, WhereToPop(f, pop), pop.m_PlayerSide});
        else Log::Error("invalid pop chara [", pop.m_SpecID);
    }
    return list;
}
std::vector<NPCPopInfo> GetPopNPCListByStatus(BattleField& f, bool removePopList) {
    std::vector<NPCPopInfo> all;
    for (auto kind : {PopConditionKind::CheckHpEnemy, PopConditionKind::CheckHpNPC, PopConditionKind::CheckRemainEnemy})
        for (auto& info : GetPopNPCList(f, kind, removePopList)) all.push_back(info);
    return all;
}
std::optional<NPCPopInfo> GetMetamorphosisNPC(const BattleField& f, int index) {
    auto pops = f.m_QuestParam ? f.m_QuestParam->GetQuestPopList() : std::vector<QuestPop>();
    if (auto i = static_cast<size_t>(index); i < pops.size())
        if (auto spec = f.m_QuestParam->GetChara(pops[i].m_SpecID))
            return NPCPopInfo{spec, pops[i].m_PopID, Point2::Invalid, pops[i].m_PlayerSide};
    Log::Error("Invalid MetamorphosisNPC", index, "/", pops.size());
    return {};
}

#include "labo/rules/Board.h"

#include <algorithm>

#include "core/GameUtil.h"
#include "core/Global.h"
#include "engine/Str.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "player/UserCharaData.h"
#include "player/UserParam.h"
#include "units/CharaParameterBoard.h"
#include "units/KaijuName.h"

using DB::DBBoardElement;
using DB::DBParameterBoard;
using User::UserCharaData;
using User::UserParam;

namespace Labo {
namespace {

constexpr int BoardNum = 3;
constexpr int BoardLevel = 90;  // from which a kaiju can have the first one
constexpr u64 RarityMax = 6;

const CharaParameterBoard& BoardsOf(const CharaData& kaiju) {
    static const CharaParameterBoard None;
    return kaiju.CharaBoard() ? *kaiju.CharaBoard() : None;
}
Row<DBParameterBoard> BoardOf(const CharaData& kaiju, int boardNo) {
    return GameDataMgr::I()->GetDBParameterBoard_GroupIdAndBoardNo(kaiju.BaseParam()->m_ParameterBoardGroupId, boardNo);
}
size_t ElementNum(const DBParameterBoard& board) { return GameDataMgr::I()->GetDBBoardElementList_BoardId(board.m_Id).size(); }

bool IsReached(const CharaData& kaiju, const DBParameterBoard& board) {
    switch (board.m_OpenAbleCondition) {
        case BoardOpneCondition::RarityAndLevelMax: return kaiju.Level() >= BoardLevel;
        case BoardOpneCondition::BeforeBoardElement: {
            auto before = GameDataMgr::I()->GetDBParameterBoard(board.m_BeforeParameterBoardId);
            return before && BoardsOf(kaiju).GetReleaseElementNum(board.m_BeforeParameterBoardId) >= board.m_OpenAbleConditionValue;
        }
        default: return false;
    }
}

}  // namespace

ElementState StateOf(const CharaData& kaiju, const DBBoardElement& element) {
    auto& boards = BoardsOf(kaiju);
    bool isReleased = boards.IsReleaseElement(element.m_Id);
    bool isReached = element.m_BeforeElementId == 0 || boards.IsReleaseElement(element.m_BeforeElementId);
    return {isReleased, isReached && (!isReleased || element.m_ElementType == BoardElementType::Free)};
}

BoardLock LockOf(const CharaData& kaiju, int boardNo) {
    auto board = BoardOf(kaiju, boardNo);
    if (!board) return BoardLock::Locked;
    if (std::ranges::count(BoardsOf(kaiju).BoardIds(), board->m_Id) > 0) return BoardLock::Open;
    return IsReached(kaiju, *board) ? BoardLock::Openable : BoardLock::Locked;
}

int FirstBoard(const CharaData& kaiju) {
    for (int no = 1; no < BoardNum; ++no) {
        auto board = BoardOf(kaiju, no);
        if (!board || BoardsOf(kaiju).GetReleaseElementNum(board->m_Id) < ElementNum(*board)) return no;
    }
    return BoardNum;
}

std::string BoardName(const CharaData& kaiju, const DBParameterBoard& board) {
    return Str("マトリクス", board.m_BoardNo, " ", BoardsOf(kaiju).GetReleaseElementNum(board.m_Id), "/", ElementNum(board));
}

Plan PlanBoard(const CharaData& kaiju, const DBParameterBoard& board, LaboBoardCostType cost) {
    bool isUsual = cost == LaboBoardCostType::Cost;
    auto kind = Global::GetBoardCostRewardType(isUsual ? board.m_CostType : board.m_SubstituteCostType);
    Plan plan;
    plan.isAllowed = LockOf(kaiju, static_cast<int>(board.m_BoardNo)) == BoardLock::Openable && kind != RewardType::None &&
                     kind != RewardType::Character;
    if (kind != RewardType::None)
        plan.Add(kind, isUsual ? board.m_ReferenceValue : board.m_SubstituteReferenceValue,
                 isUsual ? board.m_NeedNum : board.m_SubstituteNeedNum);
    return plan;
}

Plan PlanReset() {
    Plan plan;
    plan.Add(RewardType::Currency, 0, GameDataMgr::I()->GetDBConstVlaue(ConstCategory::FreeElementResetCost));
    return plan;
}

Factors SplitFactor(u64 need, const Factors& held, OutGameDef::FoctorPriorityKind first) {
    Factors use;
    if (first == OutGameDef::FoctorPriorityKind::Focter) {
        use.own = std::min(need, held.own);
        use.allPurpose = std::min(need - use.own, held.allPurpose);
    } else if (first == OutGameDef::FoctorPriorityKind::AllPurpose) {
        use.allPurpose = std::min(need, held.allPurpose);
        use.own = std::min(need - use.allPurpose, held.own);
    }
    return use;
}

bool CanGive(const UserCharaData& material, const UserCharaData& kaiju, const DBBoardElement& element) {
    return material.UserCharaId() != kaiju.UserCharaId() && material.BaseParam()->m_Id == kaiju.BaseParam()->m_Id &&
           static_cast<u64>(Idx(material.Rarity())) >= element.m_ReferenceValue1;
}

ElementPlan PlanElement(const UserCharaData& kaiju, const DBBoardElement& element, const ElementChoice& choice, const Owner& owner) {
    ElementPlan plan;
    auto state = StateOf(kaiju, element);
    plan.isAllowed = state.isSelectable && !state.isReleased;
    if (element.m_ElementType == BoardElementType::Free) {
        auto chosen = GameDataMgr::I()->GetDBFreeElement(choice.freeElementId);
        plan.isAllowed &= chosen && chosen->m_FreeElementGroupId == element.m_FreeElementGroupId;
    }
    switch (element.m_CostType1) {
        case BoardCostType::Factor: {
            u64 allPurposeId = GameDataMgr::I()->GetDBConstVlaue(ConstCategory::AllPurposeFactorId);
            Factors held{BoardsOf(kaiju).Factor(), owner.Held(RewardType::Item, allPurposeId)};
            plan.factors = SplitFactor(element.m_NeedNum1, held, choice.first);
            plan.isAllowed &= choice.first != OutGameDef::FoctorPriorityKind::None;
            // What the kaiju's own don't cover, whether he has it or not.
            if (u64 rest = element.m_NeedNum1 - plan.factors.own; rest > 0) plan.Add(RewardType::Item, allPurposeId, rest);
            break;
        }
        case BoardCostType::Chara:
            if (choice.material) plan.kaiju.push_back(choice.material->UserCharaId());
            plan.isAllowed &= choice.material && CanGive(*choice.material, kaiju, element);
            break;
        case BoardCostType::Item: plan.Add(RewardType::Item, element.m_ReferenceValue1, element.m_NeedNum1); break;
        case BoardCostType::Gold: plan.Add(RewardType::Gold, 0, element.m_NeedNum1); break;
        default: plan.isAllowed = false;
    }
    if (element.m_CostType2 == BoardCostType::Gold) {
        if (element.m_NeedNum2 > 0) plan.Add(RewardType::Gold, 0, element.m_NeedNum2);
    } else if (element.m_CostType2 != BoardCostType::None) plan.isAllowed = false;
    return plan;
}

std::string PriceOf(const DBBoardElement& element) {
    std::string price;
    auto add = [&](BoardCostType cost, u64 id, u64 num) {
        if (cost == BoardCostType::None || num == 0) return;
        if (!price.empty()) price += "、";
        if (cost == BoardCostType::Chara) price += Str("同じ怪獣 ★", id, id < RarityMax ? "以上" : "");
        else if (cost == BoardCostType::Factor) price += Str("強化因子 ", num);
        else price += Str(GameUtil::I()->GetRewerdItemName(Global::GetBoardCostRewardType(cost), id), " ", num);
    };
    add(element.m_CostType1, element.m_ReferenceValue1, element.m_NeedNum1);
    add(element.m_CostType2, element.m_ReferenceValue2, element.m_NeedNum2);
    return price;
}

std::vector<std::string> MaterialNames(const DBBoardElement& element, const ElementChoice& choice, const ElementPlan& plan) {
    std::vector<std::string> names;
    if (plan.factors.own > 0) names.push_back("強化因子");
    if (plan.factors.allPurpose > 0) names.push_back("万能強化因子");
    if (choice.material) names.push_back(Str(KaijuName(*choice.material), " ★", Idx(choice.material->Rarity())));
    if (element.m_CostType1 == BoardCostType::Item)
        names.push_back(GameUtil::I()->GetRewerdItemName(RewardType::Item, element.m_ReferenceValue1));
    if (plan.Gold() > 0 || element.m_CostType1 == BoardCostType::Factor) names.push_back("ゴールド");
    return names;
}

}  // namespace Labo

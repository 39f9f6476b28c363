#include "battle/rules/Cells.h"

#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"
#include "units/rules/Sides.h"

using GridMap::Cells;
using GridMap::Point2;
using A = GridMap::Attribute;

// ---- Distance ----------------------------------------------------------------------------------

Point2 CellOf(const BattleField& f, const BattleObjectBase& obj) {
    if (auto unit = dynamic_cast<const KaijuModel*>(&obj)) return f.m_GridMap->GetPointFromPos(unit->Place().Position());
    auto model = obj.GetTransform();
    return model ? f.m_GridMap->GetPointFromPos(model->Place().Position()) : obj.GetGridPoint();
}
int GetGridLength(const Point2& a, const Point2& b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }
int GetGridLength(const BattleObjectBase* a, const BattleObjectBase* b) {
    return a && b ? GetGridLength(a->GetGridPoint(), b->GetGridPoint()) : 0;
}
bool IsAroundGrid(const BattleField& f, const KaijuModel& a, const KaijuModel& b, bool ignoreDead) {
    return !(ignoreDead && b.IsDead()) && GetGridLength(CellOf(f, a), CellOf(f, b)) == 1;
}
bool IsInsideGridN(const BattleField& f, const BattleObjectBase& a, const BattleObjectBase& b, int n, bool ignoreDead) {
    return &a != &b && !(ignoreDead && b.IsDead()) && GetGridLength(CellOf(f, a), CellOf(f, b)) <= n;
}

// ---- Walking -----------------------------------------------------------------------------------

std::vector<Point2> MoveCells(const Cells& cells, const Point2& from, int movability) {
    std::vector<Point2> reached;
    auto steps = cells.Distances(from, A::NONE, movability);
    for (int i = 0; i < cells.Count(); ++i) {
        Point2 cell = cells.GetPoint(i);
        if (steps[static_cast<size_t>(i)] < 0) continue;
        if (cell == from || !cells.IsAttributeAny(cell, cells.Attribute_EXIST_MOVE_THROUGH_CHAR)) reached.push_back(cell);
    }
    return reached;
}
GridRange GetRoughMoveRange(const BattleField& f, const KaijuModel& kj) {
    auto [x, y] = kj.FixedGridPoint;
    int mv = kj.Stat().GetMovability();
    return {x, y, std::clamp(x - mv, 0, f.m_GridMap->NumX() - 1), x + mv, std::clamp(y - mv, 0, f.m_GridMap->NumY() - 1), y + mv};
}
bool IsEnableTroughGrid(const BattleField& f, const KaijuModel& kj, const Point2& pt) {
    if (f.m_GridMap->IsAttributeAny(pt, A::NOT_ENTER)) return false;
    auto there = f.GetKaijuOnGrid(pt);
    return !there || !IsEnableAttackSide(kj, *there);
}

Point2 GetAdjustPopPos(const BattleField& f, const Point2& from, const KaijuModel* kj) {
    const Cells& cells = *f.m_GridMap;
    Point2 source = kj ? kj->FixedGridPoint : from, best = Point2::Invalid;
    std::vector<bool> isTaken(static_cast<size_t>(cells.Count()));
    for (auto& unit : f.m_KaijuList) {
        if (unit == kj || (unit->IsDead() && !unit->IsVisible())) continue;
        for (Point2 p : {unit->FixedGridPoint, CellOf(f, *unit)})
            if (!cells.IsOutOfRange(p)) isTaken[static_cast<size_t>(cells.GetIndex(p))] = true;
    }
    int bestDistance = 9999;
    auto wrap = [](int v, int n) { return (v % n + n) % n; };
    for (int i = 0; i < cells.NumY(); ++i)
        for (int j = 0; j < cells.NumX(); ++j) {
            Point2 cell{wrap(source.x + j, cells.NumX()), wrap(source.y + i, cells.NumY())};
            int distance = GetGridLength(cell, source);
            if (distance >= bestDistance || isTaken[static_cast<size_t>(cells.GetIndex(cell))] || cells.IsAttributeAny(cell, A::NOT_ENTER))
                continue;
            best = cell;
            bestDistance = distance;
        }
    return best;
}
std::vector<Point2> GetAllGridOffset(const BattleField& f) {
    std::vector<Point2> all;
    for (int i = 0; i < f.m_GridMap->Count(); ++i) all.push_back(f.m_GridMap->GetPoint(i));
    return all;
}
Point2 SelectOrderdPoint(const BattleField& f, const Point2& center, const std::vector<Point2>& offsets) {
    constexpr int Ranges = A::ATTACK_RANGE | A::NORMAL_ATTACK_RANGE | A::SP_ATTACK_RANGE | A::SP_EFFECT_RANGE;
    for (auto& offset : offsets) {
        Point2 cell{center.x + offset.x, center.y + offset.y};
        if (f.m_GridMap->IsEnableEnterOrNone(cell, Ranges) && !f.GetKaijuOnGrid(cell)) return cell;
    }
    return Point2::Invalid;
}
Point2 GetRandomPoint(const BattleField& f, const Point2& center, const std::vector<Point2>& offsets) {
    auto shuffled = offsets;
    for (size_t i = shuffled.size(); i > 1; --i)
        std::swap(shuffled[i - 1], shuffled[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(i)))]);
    Point2 cell = SelectOrderdPoint(f, center, shuffled);
    return cell.IsValid() ? cell : GetAdjustPopPos(f, center, nullptr);
}

// ---- Attack ranges -----------------------------------------------------------------------------

namespace {

constexpr int ATTACK_RANGE_FIXED_VALUE_OFFSET = 2000, ATTACK_RANGE_FIXED_VALUE_SUB = 1000;

using Range = KaijuStatus::Status::Range;

// A range that skills have widened by one or two steps: all cells at some distances.
const std::string& WidenedRange(AttackType type, int add) {
    auto ring = [](int from, int to) {
        std::string range;
        for (int x = to; x >= -to; --x)
            for (int y = to; y >= -to; --y)
                if (int distance = std::abs(x) + std::abs(y); distance >= from && distance <= to)
                    range += Str(range.empty() ? "" : "&", x, ",", y);
        return range;
    };
    static const std::string s_NormalAttackRangeAdd1[] = {ring(1, 2), ring(2, 3)}, s_NormalAttackRangeAdd2[] = {ring(1, 3), ring(2, 4)};
    return (add == 1 ? s_NormalAttackRangeAdd1 : s_NormalAttackRangeAdd2)[type == AttackType::Short ? 0 : 1];
}

void SelectSpRange(KaijuStatus::Status& stat) {
    auto chosen = [&](const std::vector<Range>& list) -> const Range& {
        static const Range None;
        auto i = static_cast<size_t>(stat.AttackRangeSpIndex);
        return i < list.size() ? list[i] : None;
    };
    stat.AttackRangeSp = chosen(stat.AttackRangeSpList);
    stat.SpAttackEffectRange = chosen(stat.SpAttackEffectRangeList);
}

}  // namespace

void InitAttackRangeParam(KaijuModel& kj) {
    auto& stat = kj.Stat();
    if (!stat.Param) return;
    stat.CurAttackRangeNormalStr = stat.Param->m_NormalAttackRangeTypeStr;
    stat.AttackRangeNormal = CharaData::CreateAttackRangeParam(stat.CurAttackRangeNormalStr);
    stat.AttackRangeSpList = CharaData::CreateAttackRangeParamList(stat.Param->m_SpAttackRangeTypeStr);
    stat.SpAttackEffectRangeList = CharaData::CreateAttackRangeParamList(stat.Param->m_SpAttackEffectRangeTypeStr);
    stat.AttackRangeSpIndex = 0;
    SelectSpRange(stat);
}
void UpdateAttackRangeParam(KaijuModel& kj) {
    auto& stat = kj.Stat();
    if (stat.Param && stat.Param->m_AttackType != AttackType::None) {
        int add = stat.GetAdditionalAttackRangeNormal();
        const std::string* range = &stat.Param->m_NormalAttackRangeTypeStr;
        if (add == 1 || add == 2) range = &WidenedRange(stat.Param->m_AttackType, add);
        else if (add != 0) Log::Error("Invalid AdditionalAttackRange:", add);
        if (stat.CharaData()) stat.CharaData()->NormalAttackRangeAdd(add);
        if (*range != stat.CurAttackRangeNormalStr) {
            stat.AttackRangeNormal = CharaData::CreateAttackRangeParam(*range);
            stat.CurAttackRangeNormalStr = *range;
        }
    }
    SelectSpRange(stat);
}

Point2 GetAttackRangeOffset(const Point2& offset, int& divideNum) {
    auto decode = [](int v) { return v > ATTACK_RANGE_FIXED_VALUE_SUB ? v - ATTACK_RANGE_FIXED_VALUE_OFFSET : v; };
    divideNum = offset.x > ATTACK_RANGE_FIXED_VALUE_SUB ? 1 : 4;
    return {decode(offset.x), decode(offset.y)};
}
Point2 GetAttackRangePointWithOffset(const Point2& center, const Point2& offset) {
    int divideNum;
    Point2 way = GetAttackRangeOffset(offset, divideNum);
    return {center.x + way.x, center.y + way.y};
}
std::vector<Point2> AttackCells(const Cells& cells, const Point2& from, const std::vector<Point2>& range) {
    std::vector<Point2> hit;
    for (auto& offset : range)
        if (Point2 cell = GetAttackRangePointWithOffset(from, offset); !cells.IsOutOfRange(cell)) hit.push_back(cell);
    return hit;
}

// A directional special range has four groups, one for each way: only the one that holds the target is hit.
std::vector<Point2> SpGroupCells(const Cells& cells, const Point2& attacker, const Point2& target, const std::vector<Point2>& range) {
    int divideNum = 4;
    size_t hit = 0;
    for (size_t i = 0; i < range.size(); ++i) {
        Point2 offset = GetAttackRangeOffset(range[i], divideNum);
        if (attacker.x + offset.x != target.x || attacker.y + offset.y != target.y) continue;
        hit = i;
        break;
    }
    size_t size = range.size() / static_cast<size_t>(divideNum);
    if (size == 0) return {};
    auto first = range.begin() + static_cast<std::ptrdiff_t>(hit / size * size);
    return AttackCells(cells, attacker, {first, std::min(first + static_cast<std::ptrdiff_t>(size), range.end())});
}

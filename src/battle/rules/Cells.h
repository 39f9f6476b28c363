// Reach: which cells a unit walks to, which it hits from there, how far things are apart.
#pragma once
#include "battle/BattleField.h"

struct GridRange {  // a unit's cell, and the box that it could reach
    int StartX, StartY, MinX, MaxX, MinY, MaxY;
};

// ---- Distance. Things stand where their models stand, unless said otherwise.
GridMap::Point2 CellOf(const BattleField& f, const BattleObjectBase& obj);
int GetGridLength(const GridMap::Point2& a, const GridMap::Point2& b);                               // in steps
int GetGridLength(const BattleObjectBase* a, const BattleObjectBase* b);                             // by their cells; 0 when one is none
bool IsAroundGrid(const BattleField& f, const KaijuModel& a, const KaijuModel& b, bool ignoreDead);  // side by side
bool IsInsideGridN(const BattleField& f, const BattleObjectBase& a, const BattleObjectBase& b, int n, bool ignoreDead);

// ---- Walking
std::vector<GridMap::Point2> MoveCells(const GridMap::Cells& cells, const GridMap::Point2& from, int movability);  // one flood; row by row
GridRange GetRoughMoveRange(const BattleField& f, const KaijuModel& kj);
bool IsEnableTroughGrid(const BattleField& f, const KaijuModel& kj, const GridMap::Point2& pt);
GridMap::Point2 GetAdjustPopPos(const BattleField& f, const GridMap::Point2& from,
                                const KaijuModel* kj);  // the nearest free one, or Invalid
std::vector<GridMap::Point2> GetAllGridOffset(const BattleField& f);
GridMap::Point2 GetRandomPoint(const BattleField& f, const GridMap::Point2& center, const std::vector<GridMap::Point2>& offsets);
GridMap::Point2 SelectOrderdPoint(const BattleField& f, const GridMap::Point2& center, const std::vector<GridMap::Point2>& offsets);

// ---- Attack ranges. A component above 1000 is encoded: it counts from 2000, and means that direction alone.
void InitAttackRangeParam(KaijuModel& kj);                                            // from its master record
void UpdateAttackRangeParam(KaijuModel& kj);                                          // with what its skills add
GridMap::Point2 GetAttackRangeOffset(const GridMap::Point2& offset, int& divideNum);  // divideNum: in how many directions it counts
GridMap::Point2 GetAttackRangePointWithOffset(const GridMap::Point2& center, const GridMap::Point2& offset);
std::vector<GridMap::Point2> AttackCells(const GridMap::Cells& cells, const GridMap::Point2& from,
                                         const std::vector<GridMap::Point2>& range);
// Of a special range that counts by direction only the cells on the target's side.
std::vector<GridMap::Point2> SpGroupCells(const GridMap::Cells& cells, const GridMap::Point2& attacker, const GridMap::Point2& target,
                                          const std::vector<GridMap::Point2>& range);

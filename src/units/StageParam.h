// A battle's stage: its scene, its grid, where the teams start, and what stands on it.
#pragma once
#include "engine/Assets.h"
#include "units/GridMap.h"
#include "units/IBattle.h"
#include "units/StageObject.h"

struct StageParamElem {
    std::string m_ScenePath, m_AttrPath, m_ObjectListPath;
    float m_BaseX = 0, m_BaseZ = 0;  // the grid's corner in the world
    s32 m_GridNumX = 0, m_GridNumZ = 0;
    std::vector<GridMap::Point2> m_PlayerPos, m_EnemyPos;  // of the teams' slots; stored from 1, from 0 after Init
    FIELDS(m_ScenePath, m_AttrPath, m_ObjectListPath, m_BaseX, m_BaseZ, m_GridNumX, m_GridNumZ, m_PlayerPos, m_EnemyPos)
};

// Which cells can be entered. Two forms: 16 bytes (grid width and height, cells in x and y), then a number for each
// cell, row by row, all little-endian; or text, one character a cell and one line a row, where '#' is closed.
namespace MapAttribute {
struct Grid {
    int GridNumX = 0, GridNumY = 0;
    std::vector<s32> AttributeType;  // 0: closed
};
bool Read(std::string_view bytes, Grid& grid);  // false: no such file
}  // namespace MapAttribute

class StageParam : public engine::Component {
    COMPONENT(StageParam, engine::Component)
    using LimitPos = StageLimitPos;
    struct StartPos {
        engine::Vector3 Pos, Rot;  // Rot in degrees
    };

    bool Init(bool isDevelop);  // once. False: the stage can't be used, and the log says why
    const StageParamElem& GetElem(int idx = 0) const { return m_ElemCopy.at(static_cast<size_t>(idx)); }
    const std::vector<s32>& AttributeData() const { return m_Attributes.AttributeType; }
    const LimitPos& GetLimitPos() const { return m_LimitPos; }
    StartPos GetStartPos(const GridMap::Cells& grid, PlayerSide playerSide, int idx) const;
    GridMap::Cells MakeCells() const;  // the stage's grid with its closed cells
    // One for each model below the root that a record covers.
    std::vector<Shared<StageObject>> CreateObjectList(const GridMap::Cells& grid, const engine::Ref<engine::SceneObject>& rootTransfrom,
                                                      int difficulty) const;

private:
    std::vector<StageParamElem> m_ElemOrg, m_ElemCopy;
    std::shared_ptr<engine::BinaryAsset> m_Attr;
    std::vector<StageObjectParam> m_Objects;
    MapAttribute::Grid m_Attributes;
    LimitPos m_LimitPos;
    bool m_IsDevelop = false;
};

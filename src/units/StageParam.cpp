/*
 * Turns the stored data of a stage into a grid with closed cells, start places for the teams and a
 * list of objects. Init has to succeed first: it reads the cell file and fills m_ElemCopy, and
 * until then GetElem throws because that list is empty. MakeCells gives the grid, and GetStartPos
 * and CreateObjectList need such a grid to go between cells and world positions. Stored cells
 * count from 1 and grid cells from 0; Init shifts the starts down, and CreateObjectList shifts a
 * model's cell up to compare it with the records.
 */
#include "units/StageParam.h"

#include "engine/BinaryReader.h"

using GridMap::Point2;

// ---- Which cells can be entered ----------------------------------------------------------------

namespace MapAttribute {
namespace {

constexpr int MaxCells = 0xffff;

// Blank lines are skipped, the first other row sets the width, and a row of another length fails
// the whole read. "#..", then "...", gives 3 by 2 cells: 0, 1, 1, 1, 1, 1.
bool ReadText(std::string_view text, Grid& grid) {
    while (!text.empty()) {
        auto row = text.substr(0, text.find('\n'));
        // The extra 1 takes the line break along; the last line may have none, and the minimum
        // keeps the cut within the text.
        text.remove_prefix(std::min(row.size() + 1, text.size()));
        while (row.ends_with('\r') || row.ends_with(' ')) row.remove_suffix(1);
        if (row.empty()) continue;
        if (++grid.GridNumY == 1) grid.GridNumX = static_cast<int>(row.size());
        if (static_cast<int>(row.size()) != grid.GridNumX) return false;
        for (char c : row) grid.AttributeType.push_back(c == '#' ? 0 : 1);
    }
    return grid.GridNumY > 0;
}

}  // namespace

// A stored number is small, so its high bytes are zero; a text has no such byte.
bool Read(std::string_view bytes, Grid& grid) {
    // Clears what an earlier read left. After a false result the grid may still hold some rows, so
    // it must not be used.
    grid = {};
    // Empty input has no zero byte either and fails as a text without rows.
    if (bytes.find('\0') == bytes.npos) return ReadText(bytes, grid);
    constexpr size_t Head = 16;
    if (bytes.size() < Head) return false;
    engine::BinaryReader in(bytes, Head / 2);  // width and height come first and say nothing
    int x = in.Int32(), y = in.Int32();
    // Multiplied in 64 bits, since 70000 by 70000 is 4.9 billion and would overflow an int. The
    // check stands before the resize, so a damaged header can't ask for a huge grid.
    if (x < 1 || y < 1 || static_cast<s64>(x) * y > MaxCells) return false;
    grid.GridNumX = x;
    grid.GridNumY = y;
    grid.AttributeType.resize(static_cast<size_t>(x * y));  // what the file lacks stays closed
    for (auto& cell : grid.AttributeType)
        if (in.Remaining() >= 4) cell = in.Int32();
    return true;
}

}  // namespace MapAttribute

// ---- The stage -------------------------------------------------------------------------------

DESCRIBE(StageParam) {
    FIELD(m_ElemOrg);
    FIELD(m_Attr);
    FIELD(m_Objects);
}

bool StageParam::Init(bool isDevelop) {
    m_IsDevelop = isDevelop;
    // The order matters: the asset is tested before its bytes are read, and a true result also
    // means that m_ElemOrg has a first entry for the next line to look at.
    bool isRead = m_Attr && !m_ElemOrg.empty() && MapAttribute::Read(m_Attr->Bytes, m_Attributes);
    if (!isRead || m_ElemOrg[0].m_GridNumX < 1 || m_ElemOrg[0].m_GridNumZ < 1) {
        Log::Error("Invalid StageParam.");
        return false;
    }
    auto [numX, numY, cells] = m_Attributes;
    Log::Info("StageParam:", numX, ", ", numY, " [", Owner().Name, "][", m_Attr->Name, "]");
    // The shift below works on a copy, so the stored starts keep counting from 1.
    m_ElemCopy = m_ElemOrg;
    auto fromZero = [&, x = numX, y = numY](std::vector<Point2>& starts, const char* name) {
        for (size_t i = 0; i < starts.size(); ++i) {
            Point2& p = starts[i];
            // A start outside the grid is logged and shifted all the same; Init goes on. A valid
            // {1, 1} becomes {0, 0}.
            if (p.x < 1 || p.x > x || p.y < 1 || p.y > y) Log::Error("Invalid ", name, "[", i, "] ", p.x, ", ", p.y);
            --p.x, --p.y;
        }
    };
    for (auto& elem : m_ElemCopy) {
        fromZero(elem.m_PlayerPos, "PlayerPos");
        fromZero(elem.m_EnemyPos, "EnemyPos");
    }
    auto& elem = GetElem();
    m_LimitPos.Min = {elem.m_BaseX, 0, elem.m_BaseZ};
    // The grid's y runs along the world's z: 10 by 8 cells reach 10 unit sizes from the corner in
    // x and 8 in z.
    m_LimitPos.Max = m_LimitPos.Min + engine::Vector3(static_cast<float>(numX), 0, static_cast<float>(numY)) * GridMap::DEFAULT_UNIT_SIZE;
    return true;
}

GridMap::Cells StageParam::MakeCells() const {
    auto& elem = GetElem();
    GridMap::Cells cells(elem.m_GridNumX, elem.m_GridNumZ, {elem.m_BaseX, elem.m_BaseZ});
    auto& types = AttributeData();
    // The grid's size comes from the element and the cells from the file, so the two can disagree.
    // In that case the grid is returned without the file's closed cells.
    if (types.size() != static_cast<size_t>(cells.Count())) {
        Log::Error("Invalid MapAttribute size. :numX,numY= ", cells.NumX(), ",", cells.NumY(), " / attr.Length = ", types.size());
        return cells;
    }
    // Relies on GetPoint numbering the cells row by row, as the file does.
    for (int i = 0; i < cells.Count(); ++i)
        if (types[static_cast<size_t>(i)] == 0) cells.SetAttribute(cells.GetPoint(i), GridMap::Attribute::NOT_ENTER);
    return cells;
}

StageParam::StartPos StageParam::GetStartPos(const GridMap::Cells& grid, PlayerSide playerSide, int idx) const {
    bool isPlayer = playerSide == PlayerSide::Player;
    if (!isPlayer && playerSide != PlayerSide::Enemy) {
        Log::Error("Invalid PlayerSide : ", playerSide);
        return {};
    }
    auto& starts = isPlayer ? GetElem().m_PlayerPos : GetElem().m_EnemyPos;
    // A unit too many gets the last start, so it shares that cell: with 3 starts, index 4 gives
    // the third. With no starts at all it is cell {0, 0}.
    if (idx < 0 || static_cast<size_t>(idx) >= starts.size()) {
        Log::Error("the stage has no start for unit ", idx, " of side ", playerSide);
        return {grid.GetPosFromPoint(starts.empty() ? Point2::Zero : starts.back()), {0, isPlayer ? 90.0f : -90.0f, 0}};
    }
    // The two sides are turned 180 degrees apart.
    return {grid.GetPosFromPoint(starts[static_cast<size_t>(idx)]), {0, isPlayer ? 90.0f : -90.0f, 0}};
}

std::vector<Shared<StageObject>> StageParam::CreateObjectList(const GridMap::Cells& grid,
                                                              const engine::Ref<engine::SceneObject>& rootTransfrom, int difficulty) const {
    std::vector<Shared<StageObject>> objects;
    if (!rootTransfrom) return objects;
    std::vector<Shared<StageObjectParam>> records;  // models that one record covers share it
    // Copies, so that setting the difficulty below leaves m_Objects as stored.
    for (auto& record : m_Objects) records.push_back(Shared<StageObjectParam>::Make(record));
    for (auto& model : rootTransfrom->Children()) {
        Point2 cell = grid.GetPointFromPos(model->Place().Position());
        // A model standing outside the grid counts as being on the nearest edge cell. The step
        // after this goes over to counting from 1, so grid cell {2, 1} is looked up as {3, 2}.
        grid.ClampPos(cell);
        ++cell.x, ++cell.y;
        // Here each model becomes an object of one cell with a default record of its own, and the
        // difficulty plays no part.
        if (m_IsDevelop || records.empty()) {
            objects.push_back(
                Shared<StageObject>::Make(model.get(), Shared<StageObjectParam>::Make(cell), static_cast<int>(objects.size())));
            continue;
        }
        // Where records overlap, the first one wins; a model that none covers is left out.
        auto record = std::find_if(records.begin(), records.end(), [&](auto& r) { return r->Covers(cell); });
        if (record == records.end()) continue;
        (*record)->SetDifficulty(difficulty);
        objects.push_back(Shared<StageObject>::Make(model.get(), *record, static_cast<int>(record - records.begin())));
    }
    return objects;
}

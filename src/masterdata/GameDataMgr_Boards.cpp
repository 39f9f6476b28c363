#include "masterdata/DBBoard.h"
#include "masterdata/TableSource.h"

using namespace DB;

static const LoadedTable<DBParameterBoard> s_Boards("DBParameterBoardList");
static const LoadedTable<DBBoardElement> s_Elements("DBBoardElementList");
static const LoadedTable<DBFreeElement> s_FreeElements("DBFreeElementList");

Row<DBParameterBoard> GameDataMgr::GetDBParameterBoard(u64 id) const {
    return GetDBParameterBoardList().First<&DBParameterBoard::m_Id>(id);
}
List<Row<DBParameterBoard>> GameDataMgr::GetDBParameterBoardList_GroupId(u64 groupId) const {
    return GetDBParameterBoardList().All<&DBParameterBoard::m_ParameterBoardGroupId>(groupId);
}
Row<DBParameterBoard> GameDataMgr::GetDBParameterBoard_GroupIdAndBoardNo(u64 groupId, u64 boardNo) const {
    for (auto board : GetDBParameterBoardList_GroupId(groupId))
        if (board->m_BoardNo == boardNo) return board;
    return {};
}

Row<DBBoardElement> GameDataMgr::GetDBBoardElement(u64 id) const { return GetDBBoardElementList().First<&DBBoardElement::m_Id>(id); }
List<Row<DBBoardElement>> GameDataMgr::GetDBBoardElementList_BoardId(u64 boardId) const {
    return GetDBBoardElementList().All<&DBBoardElement::m_ParameterBoardId>(boardId);
}
List<Row<DBBoardElement>> GameDataMgr::GetDBBoardElementList_BoardGroupIdAndBoardNo(u64 boardGroupId, u64 boardNo) const {
    auto board = GetDBParameterBoard_GroupIdAndBoardNo(boardGroupId, boardNo);
    return board ? GetDBBoardElementList_BoardId(board->m_Id) : List<Row<DBBoardElement>>::Empty();
}

Row<DBFreeElement> GameDataMgr::GetDBFreeElement(u64 id) const { return GetDBFreeElementList().First<&DBFreeElement::m_Id>(id); }
List<Row<DBFreeElement>> GameDataMgr::GetDBFreeElementList_GroupId(u64 groupId) const {
    return GetDBFreeElementList().All<&DBFreeElement::m_FreeElementGroupId>(groupId);
}

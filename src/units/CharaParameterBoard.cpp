#include "units/CharaParameterBoard.h"

#include "masterdata/DBBoard.h"
#include "masterdata/GameDataMgr.h"
#include "net/api/shared.h"

CharaParameterBoard::CharaParameterBoard(const webif::common::chara_t& chara) : NickName(chara.name), m_Factor(chara.strengthen_factor) {
    for (auto& board : chara.parameter_board_list) m_BoardIds.push_back(board->parameter_board_id);
    for (auto& element : chara.element_list) m_ElementIds.push_back(element->board_element_id);
    for (auto& element : chara.free_element_list) m_FreeElementIds.Add(element->board_element_id, element->free_element_id);
}

CharaParameterBoard::CharaParameterBoard(std::vector<u64> elementIds, OrderedMap<u64, u64> freeElementIds)
    : m_ElementIds(std::move(elementIds)), m_FreeElementIds(std::move(freeElementIds)) {}

bool CharaParameterBoard::IsReleaseElement(u64 elementId) const {
    return std::find(m_ElementIds.begin(), m_ElementIds.end(), elementId) != m_ElementIds.end();
}

std::vector<Row<DB::DBBoardElement>> CharaParameterBoard::ReleasedElements() const {
    std::vector<Row<DB::DBBoardElement>> elements;
    for (u64 id : m_ElementIds)
        if (auto element = GameDataMgr::I()->GetDBBoardElement(id)) elements.push_back(element);
    return elements;
}

bool CharaParameterBoard::IsOpenNickNameElement() const {
    for (auto& element : ReleasedElements())
        if (element->m_ElementType == BoardElementType::NickName || element->m_ElementType == BoardElementType::NickNameAndSkill_6)
            return true;
    return false;
}

Row<DB::DBFreeElement> CharaParameterBoard::GetSelectFreeElement(u64 elementId) const {
    const u64* chosen = IsReleaseElement(elementId) ? m_FreeElementIds.Find(elementId) : nullptr;
    return chosen ? GameDataMgr::I()->GetDBFreeElement(*chosen) : nullptr;
}

u64 CharaParameterBoard::GetReleaseElementNum(u64 boardId) const {
    u64 count = 0;
    for (auto& element : ReleasedElements()) count += element->m_ParameterBoardId == boardId;
    return count;
}

u64 CharaParameterBoard::GetAllElementNum(u64 boardGroupId) const {
    u64 count = 0;
    for (auto& board : GameDataMgr::I()->GetDBParameterBoardList_GroupId(boardGroupId))
        count += GameDataMgr::I()->GetDBBoardElementList_BoardId(board->m_Id).size();
    return count;
}

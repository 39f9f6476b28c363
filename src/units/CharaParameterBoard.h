// How far the player has opened the parameter boards of one kaiju.
#pragma once
#include <vector>

#include "engine/OrderedMap.h"
#include "engine/Values.h"

namespace DB {
struct DBBoardElement;
struct DBFreeElement;
}  // namespace DB
namespace webif::common {
struct chara_t;
}

class CharaParameterBoard {
public:
    CharaParameterBoard() = default;
    explicit CharaParameterBoard(const webif::common::chara_t& chara);
    CharaParameterBoard(std::vector<u64> elementIds, OrderedMap<u64, u64> freeElementIds);

    u64 Factor() const { return m_Factor; }                                          // the kaiju's own strengthening factors
    const std::vector<u64>& BoardIds() const { return m_BoardIds; }                  // opened boards
    const std::vector<u64>& ElementIds() const { return m_ElementIds; }              // released elements
    const OrderedMap<u64, u64>& FreeElementIds() const { return m_FreeElementIds; }  // what was chosen for a free element
    Prop<Text> NickName;

    bool IsReleaseElement(u64 elementId) const;
    std::vector<Row<DB::DBBoardElement>> ReleasedElements() const;  // those that the master data knows
    bool IsOpenNickNameElement() const;                             // whether the kaiju may have a nickname
    Row<DB::DBFreeElement> GetSelectFreeElement(u64 elementId) const;
    u64 GetReleaseElementNum(u64 boardId) const;
    u64 GetAllElementNum(u64 boardGroupId) const;

private:
    u64 m_Factor = 0;
    std::vector<u64> m_BoardIds, m_ElementIds;
    OrderedMap<u64, u64> m_FreeElementIds;
};

// Records that the out-game screens share. Their ids, small enumerations and texts have headers of their own.
#pragma once
#include <string>
#include <vector>

#include "engine/DateTime.h"
#include "engine/Values.h"

enum class BoardElementType : int;
enum class BoardParameterType : int;
enum class DioramaItemType : int;
namespace DB {
struct DBBoardElement;
struct DBDioramaItem;
struct DBDioramaProduct;
struct DBDioramaProductDetail;
}  // namespace DB

namespace OutGameDef {

inline constexpr int S_OPENED_MAIN_QUEST = 8;  // the highest chapter that is open
// The quests that open contents.
inline constexpr u64 OPEN_DNA_AND_MATERIAL_ID = 1001002011, OPEN_LIMITED_EVENT_ID = 1001003021, OPEN_ARENA_ID = 1002003011;

std::string GetElementTypeName(BoardElementType boardElementType);
std::string GetBoardParameterTypeName(BoardParameterType boardParameterType);
// What opening an element of a parameter board brings. Texts that are none stay so.
void GetBoardReleaseElementText(Text& paramText, Text& valueText, Row<DB::DBBoardElement> dbElement, u64 freeElementId);

// One product of the diorama parts shop.
struct DioramaProductData {
    DioramaProductData() = default;
    explicit DioramaProductData(u64 productId);
    Row<DB::DBDioramaItem> FirstDioramaItem() const;
    bool IsNew() const;

    DioramaItemType m_ItemType{};
    Row<DB::DBDioramaProduct> m_Product;
    List<Row<DB::DBDioramaProductDetail>> m_DetailList;
    std::vector<Row<DB::DBDioramaItem>> m_ItemList;
    bool m_IsPutOver = false;              // the player owns as many of a content as can be placed
    bool m_IsConditionDioramaItem = true;  // and all that the contents need
};

}  // namespace OutGameDef

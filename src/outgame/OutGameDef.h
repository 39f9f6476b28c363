// Texts and records that the out-game screens share. Their ids and small enumerations have headers of their own.
#pragma once
#include <string>
#include <vector>

#include "engine/DateTime.h"
#include "engine/Values.h"
#include "outgame/OutGameKinds.h"
#include "outgame/ScreenKind.h"

enum class BoardElementType : int;
enum class BoardParameterType : int;
enum class DioramaItemType : int;
enum class EventType : int;
namespace DB {
struct DBBoardElement;
struct DBDioramaItem;
struct DBDioramaProduct;
struct DBDioramaProductDetail;
}  // namespace DB
namespace User {
class UserCharaData;
}
namespace webif::common {
struct friend_t;
}

namespace OutGameDef {

// ---- Quests that open contents
inline constexpr int S_OPENED_MAIN_QUEST = 8;  // the highest chapter that is open
inline constexpr u64 OPEN_DNA_AND_MATERIAL_ID = 1001002011, OPEN_LIMITED_EVENT_ID = 1001003021, OPEN_ARENA_ID = 1002003011;

// ---- Texts
inline constexpr const char* LIST_TAB_NAMES[] = {"怪獣", "ゲルダ必殺技", "アイテム", "DNA", "ピース"};  // LIST_TAB
inline constexpr const char* s_DIFFICULTY_TEXT_ARY[] = {"ノーマル", "ハード", "エキスパート"};          // DIFFICULTY_KIND
// Mark quests of high difficulty in their titles.
inline constexpr const char* S_COLOR_CHANGE_KEYS[] = {"[高難度]", "！高難度！", "!!高難度!!", "(高難度)", "（高難度）"};
inline constexpr const char *LABO_DECIDE_TEXT = "実行する", *LABO_SELECT_OK_TEXT = "選択完了";
inline constexpr const char* LIMIT_CLOSE_CAUTION__QUEST = "開催期間が終了しています。";
inline constexpr const char* LIMIT_CLOSE_CAUTION__ARENA = "開催期間が終了しています。";
inline constexpr const char* LIMIT_CLOSE_CAUTION__ARENA_BATTLE = "開催期間が終了しているため、\n対戦結果は無効となります。";
inline constexpr const char* NOT_ENOUGH_COUNT = "挑戦回数\n終了";
inline constexpr const char* s_ArenaTimeLimit =
    "無効バトル\n\nバトルが規定時間を経過したため、無効となりました。\n挑戦回数も消費されます。";
extern const char* const S_INFORM_TEXT_ARY[11][2];  // INFORM_KIND; title, message
extern const char* const S_EVENT_POS_LIST[37];      // EventType: the label of a running event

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

// A row of the friend and support lists.
struct FriendBasicParam {
    FriendBasicParam() = default;
    explicit FriendBasicParam(const webif::common::friend_t& friendInfo);
    std::string GetDispSinceLogin() const;

    u64 m_UserId = 0, m_UserCode = 0;
    std::string m_UserName;
    u64 m_UserRank = 0;
    std::string m_UserProfile, m_Degree;
    bool m_IsFriend = false;
    DateTime m_LastLogin;
    Shared<User::UserCharaData> m_UserCharaData;  // offered as support
};

}  // namespace OutGameDef

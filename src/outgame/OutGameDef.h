// What the out-game screens share: their ids, templates and ways back, and small enumerations, texts and records.
#pragma once
#include <string>
#include <vector>

#include "engine/DateTime.h"
#include "engine/Enum.h"
#include "engine/Values.h"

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

// ---- Screens. From TO_TITLE on they are requests, not screens.
ENUM(SCREEN_KIND, NONE = -1, HOME, LOGIN_BONUS, FRIEND, PRESENT_BOX, MISSION_LIST, NOTICE_BANNER, KAIJU, KAIJU__LIST, KAIJU__ORGANAIZATION,
     KAIJU__LIBRARY_LIST, KAIJU__EDIT_EGG, LABO, LABO__MIX, LABO__STRENGTHEN_SKILL, LABO__STRENGTHEN_SP, LABO__EVOLUTION,
     LABO__RAKE_OVER_SKILL, LABO__PARAMETER_BOARD, LABO__DNA_EXTRACTION, LABO__DNA_RESTORE, LABO__CHARA_SALE, QUEST, QUEST__STORY,
     QUEST__DAILY, QUEST__DNA, QUEST__LIMITED_EVENT, QUEST__LEVEL_SELECT, QUEST__SUPPORT_SELECT, QUEST__LIMITED_EVENT__TOP,
     QUEST__TEAM_SELECT, TOWER__TOP, ARENA, ARENA__DEFENSE_TEAM, ARENA__ATTACK_TEAM, ARENA__NORMAL, ARENA__EVENT, MARKET, SHOP, DIORAMA,
     ITEM_LIST, MENU, MENU__LOGIN_BONUS, MENU__USER_DATA, MENU__OPTION, MENU__HELP, MENU__OTHERS, TO_TITLE, TO_HOME, TO_DIFFICULTY,
     TO_BATTLE, TO_ARENA_BATTLE, TO_DIORAMA_EDIT, RETURN, NUM)
const char* ScreenTemplate(SCREEN_KIND kind);         // empty: it has none of its own
SCREEN_KIND DefaultPrevScreenKind(SCREEN_KIND kind);  // where a return leads when nothing lies below

inline constexpr const char *SCENE__QUIT = "Title", *SCENE__OUT_GAME = "OutGame", *SCENE__TITLE = "Title",
                            *SCENE__KAIJU_MARKET = "KaijuMarket", *SCENE__ARENA = "Arena", *SCENE__DIORAMA_EDIT = "DioramaEdit",
                            *SCENE__DIORAMA_TOP = "DioramaTop", *SCENE__KAIJU_LIBRARY = "KaijuLibrary";

// ---- Shared by screens
ENUM(TOP_SUB_PARTS_KIND, NONE = -1, CURRENCY, GOLD, MARKET_PASS, VOSSAKS_COIN, STAMINA, DNA_QP, FACTOR_QP, RULE, HELP, TRADE_ITEM_01,
     TRADE_ITEM_02, TRADE_ITEM_03, NUM)
ENUM(BADGE_TYPE, NONE = -1, NOTICE, COUNT, NEW, NUM)
ENUM(SELECT_MODE, NONE = -1, BASE, MATERIAL, NUM)
ENUM(DEFAULT_ICON_TYPE, NONE = -1, CHARA, DNA, ITEM, NUM)
ENUM(ShopKind, None = -1, Item = 1, Dna, Recovery, Other, Trade, Num)
ENUM(LIST_TAB, NONE = -1, CHARACTER, GELDA_SP, ITEM, DNA, DNA_GELDA, NUM)
ENUM(QUEST_KIND, NONE = -1, MAIN, DNA, MATERIAL, LIMITED_EVENT, NUM)
ENUM(DIFFICULTY_KIND, NONE = -1, EASY, NORMAL, HARD, NUM)
ENUM(LABO_PLACE, NONE = -1, BASE, MATERIAL, NUM)
ENUM(LABO_MIX_RESULT, NORMAL, BIG, SUPER, NUM)
ENUM(CONTENTS_OPEN, OPEN_DNA_AND_MATERIAL = 1, OPEN_LIMITED_EVENT = 2, OPEN_ARENA = 4, ALL = 7)  // flags
ENUM(FoctorPriorityKind, None = -1, Focter, AllPurpose, Num)
ENUM(StencilLayer, Default = 0, TowerMissionScroll = 5, CharaDetail = 20, ShopNormalItem = 41, ShopTradeWindowItemBoard = 55,
     MenuTopItemBoard = 100, Max = 255)
ENUM(INFORM_KIND, NONE = -1, DEFENSE_SUCCESS, DEFENSE_SUCCESS_POINT, NO_CONTEST, NEW_RECORD_RANK, TIME_OVER, LACK_OF_POINTS, IS_COOL_TIME,
     IN_BATTLE, EDIT_TIME_OVER, LACK_OF_LEVEL_90, CONTAINS_NONE_LEVEL_90, NUM)
ENUM(INFORM_WINDOW_CONTENT, TITLE, MESSAGE, NUM)
ENUM(DIORAMA_MODE, EDIT, SHOP, POSSESSION_LIST, NUM)

// ---- Quests that open contents
inline constexpr int S_OPENED_MAIN_QUEST = 8;  // the highest chapter that is open
inline constexpr u64 OPEN_DNA_AND_MATERIAL_ID = 1001002011, OPEN_LIMITED_EVENT_ID = 1001003021, OPEN_ARENA_ID = 1002003011;

// ---- Texts
inline constexpr int BADGE_NUMBER_DEFAULT_MAX = 99, BADGE_NUMBER_FRIEND_MAX = 50;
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

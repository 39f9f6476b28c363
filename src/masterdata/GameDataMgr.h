// The master data: every read-only table of the game, and all look-ups into them.
//
// A look-up gives the first match in table order. What is missing, or not loaded yet, reads as none, 0, an
// empty text or an empty list. Whole tables are handed out as they are; filtered ones are new lists in table
// order. Include the header of a record (masterdata/DBItem.h) to read its rows.
#pragma once
#include <string>

#include "core/Singleton.h"
#include "engine/OrderedMap.h"
#include "engine/Values.h"
#include "masterdata/Table.h"

namespace engine {
class Routine;
}

enum class CharacterRank : int;
enum class ConstCategory : int;
enum class DeviceType : int;
enum class HelpBigCategory : int;
enum class ItemType : int;
enum class TableGroup;
enum class TutorialStep : int;
namespace Skill {
enum class Type : int;
}
namespace Sound {
struct ToneData;
}
struct HelpData;
struct BigCategoryHelpData;

namespace DB {
struct DBArenaPointPattern;
struct DBArenaSpChara;
struct DBArenaStage;
struct DBBlankEgg;
struct DBBoardElement;
struct DBCharaParam;
struct DBCharaRankParam;
struct DBConstParam;
struct DBCurrency;
struct DBDictionary;
struct DBDioramaItem;
struct DBDioramaProduct;
struct DBDioramaProductDetail;
struct DBDnaProduct;
struct DBFreeElement;
struct DBHpContinuationEvent;
struct DBItem;
struct DBLoginBonus;
struct DBMarketNoticeData;
struct DBMarketWords;
struct DBMission;
struct DBParameterBoard;
struct DBProduct;
struct DBQuestHeadline;
struct DBQuestHeadlineList;
struct DBReward;
struct DBRewardDetail;
struct DBSkill;
struct DBSkillEffect;
struct DBSkillSeed;
struct DBSubdueEvent;
struct DBSubdueEventEnemy;
struct DBSummonChara;
struct DBTitleAndSeries;
struct DBTower;
struct DBTowerArea;
struct DBTowerLayer;
struct DBTowerMissionPointReward;
struct DBTradeShop;
struct DBTradeShopGoods;
struct DBTutorial;
struct DBUpgradePatternDetail;
struct DBUserRank;
}  // namespace DB

class GameDataMgr : public Singleton<GameDataMgr> {
public:
    GameDataMgr();  // both made once, not in each of the many files that ask I()
    ~GameDataMgr();

    // ---- Loading: the main tables at boot, the others when a screen first needs them (GameDataMgr_Loading.cpp)
    // After a load that failed the flag of its group is false: the next one tries again.
    void Init() {}
    engine::Routine InitAsync();
    engine::Routine InitAsync_Diorama();
    engine::Routine InitAsync_Tower();
    engine::Routine InitAsync_Arena();
    bool IsInitialized() const { return m_IsInitialized; }
    bool IsInitialized_Diorama() const { return m_IsInitialized_Diorama; }
    bool IsInitialized_Tower() const { return m_IsInitialized_Tower; }
    bool IsInitialized_Arena() const { return m_IsInitialized_Arena; }

    template <class T>
    const Table<T>& GetTable() const {
        return static_cast<const Holder<T>&>(m_Tables).table;
    }
    // SetTable<DB::DBItem>({{.m_Id = 1}, {.m_Id = 2}}) replaces the table; SetTable<DB::DBItem>({}) unloads it.
    template <class T>
    void SetTable(Table<T> table) {
        static_cast<Holder<T>&>(m_Tables).table = std::move(table);
    }

    // ---- Constants
    const Table<DB::DBConstParam>& GetDBConstParamList() const { return GetTable<DB::DBConstParam>(); }
    u64 GetDBConstVlaue(u64 category) const;
    u64 GetDBConstVlaue(ConstCategory category) const;

    // ---- Diorama
    const Table<DB::DBDioramaItem>& GetDBDioramaItemList() const { return GetTable<DB::DBDioramaItem>(); }
    Row<DB::DBDioramaItem> GetDBDioramaItem(u64 itemId) const;
    Row<DB::DBDioramaItem> GetDBDioramaItemIdx(int idx) const;
    List<Row<DB::DBDioramaItem>> GetPoseDioramaItemList(u64 charaid) const;  // the first pose of that figure
    const Table<DB::DBDioramaProduct>& GetDBDioramaProductList() const { return GetTable<DB::DBDioramaProduct>(); }
    Row<DB::DBDioramaProduct> GetDBDioramaProduct(u64 productid) const;
    Row<DB::DBDioramaProduct> GetDBDioramaProductIdx(int idx) const;
    const Table<DB::DBDioramaProductDetail>& GetDBDioramaProductDetailList() const { return GetTable<DB::DBDioramaProductDetail>(); }
    List<Row<DB::DBDioramaProductDetail>> GetDBDioramaProductDetailListFromProductId(u64 productid) const;  // none without a line

    // ---- Kaiju, ranks and titles
    const Table<DB::DBCharaParam>& GetDBCharaParamList() const { return GetTable<DB::DBCharaParam>(); }
    Row<DB::DBCharaParam> GetDBCharaParam(u64 id) const;
    Row<DB::DBCharaParam> GetDBCharaParam(const std::string& code) const;
    int GetDBCharaParamIndex(u64 id) const;  // -1 when unknown
    int GetDBCharaParamIndex(const std::string& code) const;
    Row<DB::DBCharaParam> GetDBCharaParamFromIdx(int idx) const;
    const Table<DB::DBTitleAndSeries>& GetDBTitleAndSeriesList() const { return GetTable<DB::DBTitleAndSeries>(); }
    int GetDBSeriesKindFormTitleKind(int titleKind) const;  // a title kind is a position in the title table
    int GetDBGenerationKindFormTitleKind(int titleKind) const;
    const Table<DB::DBCharaRankParam>& GetDBCharaRankParamList() const { return GetTable<DB::DBCharaRankParam>(); }
    Row<DB::DBCharaRankParam> GetDBCharaRankParam(CharacterRank rank) const;

    // ---- Skills
    const Table<DB::DBSkill>& GetDBSkillList() const { return GetTable<DB::DBSkill>(); }
    Row<DB::DBSkill> GetDBSkill(u64 id) const;
    std::string GetDBSkillName(u64 id) const;
    const Table<DB::DBSkillEffect>& GetDBSkillEffectList() const { return GetTable<DB::DBSkillEffect>(); }
    List<Row<DB::DBSkillEffect>> GetDBSkillEffectList(Skill::Type type) const;
    Row<DB::DBSkillEffect> GetDBSkillEffect(u64 id) const;

    // ---- Upgrade patterns
    Row<DB::DBUpgradePatternDetail> GetDBUpgradePatternDetail(u64 upgradePatternId, u32 level) const;

    // ---- Arena
    const Table<DB::DBArenaPointPattern>& GetDBArenaPointPatternList() const { return GetTable<DB::DBArenaPointPattern>(); }
    Row<DB::DBArenaPointPattern> GetDBArenaPointPattern(u64 id) const;
    const Table<DB::DBArenaSpChara>& GetDBArenaSpCharaList() const { return GetTable<DB::DBArenaSpChara>(); }
    Row<DB::DBArenaSpChara> GetDBArenaSpChara(u64 id) const;
    List<Row<DB::DBArenaSpChara>> GetDBArenaSpCharaList_ArenaId(u64 arenaId) const;

    // ---- Parameter boards
    const Table<DB::DBParameterBoard>& GetDBParameterBoardList() const { return GetTable<DB::DBParameterBoard>(); }
    List<Row<DB::DBParameterBoard>> GetDBParameterBoardList_GroupId(u64 groupId) const;
    Row<DB::DBParameterBoard> GetDBParameterBoard(u64 id) const;
    Row<DB::DBParameterBoard> GetDBParameterBoard_GroupIdAndBoardNo(u64 groupId, u64 boardNo) const;
    const Table<DB::DBBoardElement>& GetDBBoardElementList() const { return GetTable<DB::DBBoardElement>(); }
    List<Row<DB::DBBoardElement>> GetDBBoardElementList_BoardId(u64 boardId) const;
    List<Row<DB::DBBoardElement>> GetDBBoardElementList_BoardGroupIdAndBoardNo(u64 boardGroupId, u64 boardNo) const;
    Row<DB::DBBoardElement> GetDBBoardElement(u64 id) const;
    const Table<DB::DBFreeElement>& GetDBFreeElementList() const { return GetTable<DB::DBFreeElement>(); }
    List<Row<DB::DBFreeElement>> GetDBFreeElementList_GroupId(u64 groupId) const;
    Row<DB::DBFreeElement> GetDBFreeElement(u64 id) const;

    // ---- Eggs
    const Table<DB::DBBlankEgg>& GetDBBlankEggList() const { return GetTable<DB::DBBlankEgg>(); }
    Row<DB::DBBlankEgg> GetDBBlankEgg(u64 id) const;
    const Table<DB::DBSkillSeed>& GetDBSkillSeedList() const { return GetTable<DB::DBSkillSeed>(); }
    Row<DB::DBSkillSeed> GetDBSkillSeed(u64 id) const;

    // ---- Items, currency and products
    const Table<DB::DBItem>& GetDBItemList() const { return GetTable<DB::DBItem>(); }
    Row<DB::DBItem> GetDBItem(u64 id) const;
    Row<DB::DBItem> GetDBItemIdx(int idx) const;
    List<Row<DB::DBItem>> GetDBItemList(ItemType itemType) const;
    const Table<DB::DBCurrency>& GetDBCurrencyList() const { return GetTable<DB::DBCurrency>(); }
    Row<DB::DBCurrency> GetDBCurrency(u64 id) const;
    Row<DB::DBCurrency> GetDBCurrency(const std::string& productKey, DeviceType deviceType) const;
    Row<DB::DBCurrency> GetDBCurrencyFromIdx(int idx) const;
    const Table<DB::DBProduct>& GetDBProductList() const { return GetTable<DB::DBProduct>(); }
    Row<DB::DBProduct> GetDBProduct(u64 id) const;
    Row<DB::DBProduct> GetDBProductIdx(int idx) const;
    const Table<DB::DBDnaProduct>& GetDBDnaProductList() const { return GetTable<DB::DBDnaProduct>(); }
    Row<DB::DBDnaProduct> GetDBDnaProduct(u64 id) const;
    Row<DB::DBDnaProduct> GetDBDnaProductIdx(int idx) const;

    // ---- Rewards
    const Table<DB::DBReward>& GetDBRewardList() const { return GetTable<DB::DBReward>(); }
    Row<DB::DBReward> GetDBReward(u64 id) const;
    const Table<DB::DBRewardDetail>& GetDBRewardDetailList() const { return GetTable<DB::DBRewardDetail>(); }
    Row<DB::DBRewardDetail> GetDBRewardDetail(u64 id) const;
    List<Row<DB::DBRewardDetail>> GetDBRewardDetailListFromRewardId(u64 rewardId) const;

    // ---- Trade shops, login bonuses, missions and user ranks
    const Table<DB::DBTradeShop>& GetDBTradeShopList() const { return GetTable<DB::DBTradeShop>(); }
    Row<DB::DBTradeShop> GetDBTradeShop(u64 id) const;
    const Table<DB::DBTradeShopGoods>& GetDBTradeShopGoodsList() const { return GetTable<DB::DBTradeShopGoods>(); }
    Row<DB::DBTradeShopGoods> GetDBTradeShopGoods(u64 id) const;
    List<Row<DB::DBTradeShopGoods>> GetDBTradeShopGoodsList(u64 tradeShopId) const;
    const Table<DB::DBLoginBonus>& GetDBLoginBonusList() const { return GetTable<DB::DBLoginBonus>(); }
    Row<DB::DBLoginBonus> GetDBLoginBonus(u64 id) const;
    Row<DB::DBLoginBonus> GetDBLoginBonusIdx(int idx) const;
    const Table<DB::DBMission>& GetDBMissionList() const { return GetTable<DB::DBMission>(); }
    Row<DB::DBMission> GetDBMission(u64 id) const;
    Row<DB::DBMission> GetDBMissionIdx(int idx) const;
    const Table<DB::DBUserRank>& GetDBUserRankList() const { return GetTable<DB::DBUserRank>(); }
    Row<DB::DBUserRank> GetDBUserRank(u32 rank) const;
    u64 GetDBUserRankTotalExp(u32 rank) const;
    u64 GetDBUserRankNextExp(u32 nowRank) const;

    // ---- Quests: a view of GetTable<DB::DBQuestHeadline>() that also builds the trees of chapters
    DB::DBQuestHeadlineList GetDBQuestHeadlineList() const;

    // ---- Events
    const Table<DB::DBHpContinuationEvent>& GetDBHpContinuationEventList() const { return GetTable<DB::DBHpContinuationEvent>(); }
    Row<DB::DBHpContinuationEvent> GetDBHpContinuationEvent(u64 questId) const;
    const Table<DB::DBSubdueEvent>& GetDBSubdueEventList() const { return GetTable<DB::DBSubdueEvent>(); }
    Row<DB::DBSubdueEvent> GetDBSubdueEvent(u64 eventId) const;
    const Table<DB::DBSubdueEventEnemy>& GetDBSubdueEventEnemyList() const { return GetTable<DB::DBSubdueEventEnemy>(); }
    List<Row<DB::DBSubdueEventEnemy>> GetDBSubdueEventEnemyList(u64 eventId) const;
    List<u64> GetDBSubdueEventEnemyIdList(u64 eventId) const;

    // ---- Towers
    const Table<DB::DBTower>& GetDBTowerList() const { return GetTable<DB::DBTower>(); }
    Row<DB::DBTower> GetDBTower(u64 id) const;
    const Table<DB::DBTowerLayer>& GetDBTowerLayerList() const { return GetTable<DB::DBTowerLayer>(); }
    List<Row<DB::DBTowerLayer>> GetDBTowerLayerList(u64 towerId) const;
    Row<DB::DBTowerLayer> GetDBTowerLayer(u64 id) const;
    const Table<DB::DBTowerArea>& GetDBTowerAreaList() const { return GetTable<DB::DBTowerArea>(); }
    List<Row<DB::DBTowerArea>> GetDBTowerAreaList(u64 layerid) const;
    List<Row<DB::DBTowerArea>> GetDBTowerAreaList_TowerId(u64 towerId) const;
    List<Row<DB::DBTowerArea>> GetDBTowerAreaList_Questid(u64 questId) const;
    Row<DB::DBTowerArea> GetDBTowerArea(u64 id) const;
    const Table<DB::DBTowerMissionPointReward>& GetDBTowerMissionPointRewardList() const {
        return GetTable<DB::DBTowerMissionPointReward>();
    }
    Row<DB::DBTowerMissionPointReward> GetDBTowerMissionPointReward(u64 id) const;

    // ---- Picture book and help
    const Table<DB::DBDictionary>& GetDBDictionaryList() const { return GetTable<DB::DBDictionary>(); }
    Row<DB::DBDictionary> GetDBDictionary(u64 id) const;
    const Table<HelpData>& GetHelpDataList() const { return GetTable<HelpData>(); }
    OrderedMap<HelpBigCategory, BigCategoryHelpData> GetHelpDictionary() const;
    Row<HelpData> GetHelpData(const std::string& key) const;

    // ---- Sound
    const Table<Sound::ToneData>& GetSoundDataList() const { return GetTable<Sound::ToneData>(); }
    Row<Sound::ToneData> GetSoundToneData(const std::string& toneName) const;

    // ---- Tutorial and market texts
    const Table<DB::DBTutorial>& GetDBTutorialList() const { return GetTable<DB::DBTutorial>(); }
    u64 GetDBTutorialId(TutorialStep step) const;
    TutorialStep GetDBTutorialStep(u64 id) const;
    u64 GetDBTutorialRewardId(TutorialStep step) const;
    const Table<DB::DBMarketWords>& GetDBMarketWordsList() const { return GetTable<DB::DBMarketWords>(); }
    Row<DB::DBMarketWords> GetDBMarketWords(int id) const;
    const Table<DB::DBMarketNoticeData>& GetDBMarketNoticeDataList() const { return GetTable<DB::DBMarketNoticeData>(); }
    Row<DB::DBMarketNoticeData> GetDBMarketNoticeData(u32 type) const;

private:
    engine::Routine LoadTables(TableGroup group, bool GameDataMgr::* isInitialized);

    template <class T>
    struct Holder {
        Table<T> table;
    };
    template <class... T>
    struct Tables : Holder<T>... {};  // a tuple of so many would cost each including file half a second
    Tables<                           // the main group
        DB::DBConstParam, DB::DBUserRank, DB::DBUpgradePatternDetail, DB::DBTutorial, DB::DBCurrency, DB::DBItem, DB::DBProduct,
        DB::DBDnaProduct, DB::DBReward, DB::DBRewardDetail, DB::DBMission, DB::DBLoginBonus, DB::DBQuestHeadline, DB::DBCharaParam,
        DB::DBTitleAndSeries, DB::DBSkill, DB::DBSkillEffect, DB::DBDictionary, DB::DBMarketNoticeData, Sound::ToneData, HelpData,
        DB::DBHpContinuationEvent, DB::DBSubdueEvent, DB::DBSubdueEventEnemy, DB::DBTradeShop, DB::DBTradeShopGoods, DB::DBBlankEgg,
        DB::DBSkillSeed, DB::DBBoardElement, DB::DBFreeElement, DB::DBParameterBoard, DB::DBMarketWords, DB::DBCharaRankParam,
        DB::DBSummonChara, DB::DBArenaStage,
        // the groups of the diorama, the tower and the arena
        DB::DBDioramaItem, DB::DBDioramaProduct, DB::DBDioramaProductDetail, DB::DBTower, DB::DBTowerLayer, DB::DBTowerArea,
        DB::DBTowerMissionPointReward, DB::DBArenaPointPattern, DB::DBArenaSpChara>
        m_Tables;
    bool m_IsInitialized = false, m_IsInitialized_Diorama = false, m_IsInitialized_Tower = false, m_IsInitialized_Arena = false;
};

// How the tables get in: which there are, the groups in which they are loaded, and their files.
//
// A table is a file below masterdata/, named after its list; more of its rows may stand in NAME_2, NAME_3 and so
// on. A table that the built-in resources lack comes from the asset archives, so a resource update can bring it.
#include <span>

#include "assets/PrefabLoader.h"
#include "engine/TextTable.h"
#include "masterdata/DBArena.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBCharaRankParam.h"
#include "masterdata/DBConstParam.h"
#include "masterdata/DBDictionary.h"
#include "masterdata/DBDiorama.h"
#include "masterdata/DBEgg.h"
#include "masterdata/DBHpContinuationEvent.h"
#include "masterdata/DBItem.h"
#include "masterdata/DBLoginBonus.h"
#include "masterdata/DBMarketNoticeData.h"
#include "masterdata/DBMarketWords.h"
#include "masterdata/DBMission.h"
#include "masterdata/DBProduct.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/DBReward.h"
#include "masterdata/DBSkill.h"
#include "masterdata/DBSubdueEvent.h"
#include "masterdata/DBSummonChara.h"
#include "masterdata/DBTitleAndSeries.h"
#include "masterdata/DBTower.h"
#include "masterdata/DBTradeShop.h"
#include "masterdata/DBTutorial.h"
#include "masterdata/DBUpgradePattern.h"
#include "masterdata/DBUserRank.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/HelpData.h"
#include "masterdata/ToneData.h"

using namespace DB;
using engine::BinaryAsset;
using engine::Routine;

struct TableFile {
    std::string name;  // for reports
    std::shared_ptr<BinaryAsset> content;
};
using TableFiles = std::vector<TableFile>;

struct GameDataMgr::TableSource {
    std::string_view path;
    void (*unload)(GameDataMgr& data);
    bool (*read)(GameDataMgr& data, const TableFiles& files);
};

namespace {

template <class T>
void Unload(GameDataMgr& data) {
    data.SetTable<T>({});
}

// A mistake costs the row it is in. False when nothing of the table can be used.
template <class T>
bool Read(GameDataMgr& data, const TableFiles& files) {
    std::vector<T> rows;
    std::vector<std::string> errors;
    for (auto& file : files) engine::ReadTable(file.content->Bytes, file.name, rows, errors);
    for (auto& error : errors) Log::Error(error);
    if (rows.empty() && !errors.empty()) return false;
    if constexpr (std::is_same_v<T, Sound::ToneData>) Sound::RemoveDuplicates(rows);
    data.SetTable<T>(std::move(rows));
    return true;
}

template <class T>
constexpr GameDataMgr::TableSource From(std::string_view path) {
    return {path, &Unload<T>, &Read<T>};
}

constexpr GameDataMgr::TableSource MAIN[] = {
    From<DBConstParam>("masterdata/DBConstParamList"),
    From<DBUserRank>("masterdata/DBUserRankList"),
    From<DBUpgradePatternDetail>("masterdata/DBUpgradePatternDetailList"),
    From<DBTutorial>("masterdata/DBTutorialList"),
    From<DBCurrency>("masterdata/DBCurrencyList"),
    From<DBItem>("masterdata/DBItemList"),
    From<DBProduct>("masterdata/DBProductList"),
    From<DBDnaProduct>("masterdata/DBDnaProductList"),
    From<DBReward>("masterdata/DBRewardList"),
    From<DBRewardDetail>("masterdata/DBRewardDetailList"),
    From<DBMission>("masterdata/DBMissionList"),
    From<DBLoginBonus>("masterdata/DBLoginBonusList"),
    From<DBQuestHeadline>("masterdata/DBQuestHeadlineList"),
    From<DBCharaParam>("masterdata/DBCharaParamList"),
    From<DBCharaRankParam>("masterdata/DBCharaRankParamList"),
    From<DBTitleAndSeries>("masterdata/DBTitleAndSeriesList"),
    From<DBSkill>("masterdata/DBSkillList"),
    From<DBSkillEffect>("masterdata/DBSkillEffectList"),
    From<DBDictionary>("masterdata/DBDictionaryList"),
    From<DBMarketWords>("masterdata/DBMarketWordsList"),
    From<DBMarketNoticeData>("masterdata/DBMarketNoticeDataList"),
    From<Sound::ToneData>("masterdata/SoundDataList"),
    From<HelpData>("masterdata/HelpDataList"),
    From<DBHpContinuationEvent>("masterdata/DBHpContinuationEventList"),
    From<DBSubdueEvent>("masterdata/DBSubdueEventList"),
    From<DBSubdueEventEnemy>("masterdata/DBSubdueEventEnemyList"),
    From<DBTradeShop>("masterdata/DBTradeShopList"),
    From<DBTradeShopGoods>("masterdata/DBTradeShopGoodsList"),
    From<DBBlankEgg>("masterdata/DBBlankEggList"),
    From<DBSkillSeed>("masterdata/DBSkillSeedList"),
    From<DBBoardElement>("masterdata/DBBoardElementList"),
    From<DBFreeElement>("masterdata/DBFreeElementList"),
    From<DBParameterBoard>("masterdata/DBParameterBoardList"),
    From<DBSummonChara>("masterdata/DBSummonCharaList"),
    From<DBArenaStage>("masterdata/DBArenaStageList"),
};
constexpr GameDataMgr::TableSource DIORAMA[] = {
    From<DBDioramaItem>("masterdata/DBDioramaItemList"),
    From<DBDioramaProduct>("masterdata/DBDioramaProductList"),
    From<DBDioramaProductDetail>("masterdata/DBDioramaProductDetailList"),
};
constexpr GameDataMgr::TableSource TOWER[] = {
    From<DBTower>("masterdata/DBTowerList"),
    From<DBTowerLayer>("masterdata/DBTowerLayerList"),
    From<DBTowerArea>("masterdata/DBTowerAreaList"),
    From<DBTowerMissionPointReward>("masterdata/DBTowerMissionPointRewardList"),
};
constexpr GameDataMgr::TableSource ARENA[] = {
    From<DBArenaPointPattern>("masterdata/DBArenaPointPatternList"),
    From<DBArenaSpChara>("masterdata/DBArenaSpCharaList"),
};

// The loads of one table's files. An archive brings all of them at once.
class TableLoad {
public:
    TableLoad(std::string_view path, LoadObjList& batch) {
        std::string next(path);
        for (int number = 2; m_Files.empty() || engine::Resources::All().Has(next); ++number) {
            batch.AddLoadAsync(m_Files.emplace_back(std::make_shared<PrefabLoader>()), next);
            m_Paths.push_back(next);
            next = Str(path, '_', number);
        }
    }
    TableFiles Files() const {
        TableFiles files;
        for (size_t i = 0; i < m_Files.size(); ++i)
            for (auto& content : m_Files[i]->LoadAssets<BinaryAsset>(m_Paths[i])) files.push_back({m_Paths[i] + ".tsv", content});
        return files;
    }

private:
    std::vector<std::shared_ptr<PrefabLoader>> m_Files;
    std::vector<std::string> m_Paths;
};

}  // namespace

// Loads a group of tables together. Its flag is set only when all of them are there.
Routine GameDataMgr::LoadTables(std::span<const TableSource> group, bool GameDataMgr::* isInitialized) {
    this->*isInitialized = false;
    LoadObjList batch;
    std::vector<TableLoad> loads;
    for (auto& table : group) {
        table.unload(*this);
        loads.emplace_back(table.path, batch);
    }
    co_await batch.WaitAsync();

    bool isComplete = true;
    for (size_t i = 0; i < group.size(); ++i) {
        auto files = loads[i].Files();
        if (!files.empty() && group[i].read(*this, files)) continue;
        Log::Error(files.empty() ? "Failed to load DBPack:" : "Invalid DBPack:", group[i].path);
        isComplete = false;
    }
    this->*isInitialized = isComplete;
}

// Boot runs this again after a resource update: the other groups are then loaded anew when they are next needed.
Routine GameDataMgr::InitAsync() {
    m_IsInitialized_Diorama = m_IsInitialized_Tower = m_IsInitialized_Arena = false;
    co_await LoadTables(MAIN, &GameDataMgr::m_IsInitialized);
}
Routine GameDataMgr::InitAsync_Diorama() {
    if (!m_IsInitialized_Diorama) co_await LoadTables(DIORAMA, &GameDataMgr::m_IsInitialized_Diorama);
}
Routine GameDataMgr::InitAsync_Tower() {
    if (!m_IsInitialized_Tower) co_await LoadTables(TOWER, &GameDataMgr::m_IsInitialized_Tower);
}
Routine GameDataMgr::InitAsync_Arena() {
    if (!m_IsInitialized_Arena) co_await LoadTables(ARENA, &GameDataMgr::m_IsInitialized_Arena);
}

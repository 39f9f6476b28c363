// What a row names in another table is there.
#include "ShippedTables.h"
#include "masterdata/DBArena.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBDictionary.h"
#include "masterdata/DBDiorama.h"
#include "masterdata/DBEgg.h"
#include "masterdata/DBHpContinuationEvent.h"
#include "masterdata/DBItem.h"
#include "masterdata/DBLoginBonus.h"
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
#include "masterdata/ToneData.h"

using namespace DB;

namespace {

template <class R, class F>
R RecordOfField(F R::*);
template <auto Field>
using RecordWith = decltype(RecordOfField(Field));

struct ShippedReferences : ShippedTables {
    // Each value of a field stands in a field of the other table too; 0 names nothing.
    template <auto From, auto To>
    void ExpectLeads(const char* name) const {
        auto& targets = data.GetTable<RecordWith<To>>();
        auto check = [&](auto& key) {
            if (key != std::remove_cvref_t<decltype(key)>()) EXPECT_TRUE(targets.template First<To>(key)) << name << " " << key;
        };
        for (auto row : data.GetTable<RecordWith<From>>()) {
            auto& value = (*row).*From;
            if constexpr (std::is_integral_v<std::remove_cvref_t<decltype(value)>> || std::is_same_v<decltype(value), const std::string&>)
                check(value);
            else
                for (auto& key : value) check(key);
        }
    }
};
#define EXPECT_LEADS(From, Field, To, Id) ExpectLeads<&From::Field, &To::Id>(#From "." #Field)

TEST_F(ShippedReferences, OfKaijuAndBattles) {
    EXPECT_LEADS(DBCharaParam, m_LeaderSkillId, DBSkill, m_ID);
    EXPECT_LEADS(DBCharaParam, m_UniqueSkillId, DBSkill, m_ID);
    EXPECT_LEADS(DBCharaParam, m_CommonSkillId, DBSkill, m_ID);
    EXPECT_LEADS(DBCharaParam, m_SecretSkillId, DBSkill, m_ID);
    EXPECT_LEADS(DBCharaParam, m_CombinationSkillId, DBSkill, m_ID);
    EXPECT_LEADS(DBCharaParam, m_SpAtackSkillId, DBSkill, m_ID);
    EXPECT_LEADS(DBCharaParam, m_RelationCharaId, DBCharaParam, m_Id);
    EXPECT_LEADS(DBCharaParam, m_ParameterBoardGroupId, DBParameterBoard, m_ParameterBoardGroupId);
    EXPECT_LEADS(DBCharaParam, m_TitleKind, DBTitleAndSeries, m_TitleId);
    EXPECT_LEADS(DBSkillEffect, m_RefSkillID, DBSkill, m_ID);
    EXPECT_LEADS(DBSummonChara, m_CharaCode, DBCharaParam, m_Code);
    EXPECT_LEADS(DBDictionary, m_CharaParamId, DBCharaParam, m_Id);
    EXPECT_LEADS(DBUpgradePatternDetail, m_ItemId, DBItem, m_Id);
    EXPECT_LEADS(DBParameterBoard, m_BeforeParameterBoardId, DBParameterBoard, m_Id);
    EXPECT_LEADS(DBBoardElement, m_ParameterBoardId, DBParameterBoard, m_Id);
    EXPECT_LEADS(DBBoardElement, m_BeforeElementId, DBBoardElement, m_Id);
    EXPECT_LEADS(DBBoardElement, m_FreeElementGroupId, DBFreeElement, m_FreeElementGroupId);
    EXPECT_LEADS(DBArenaSpChara, m_ReferenceValue, DBCharaParam, m_Id);
}

TEST_F(ShippedReferences, OfQuestsAndEvents) {
    EXPECT_LEADS(DBQuestHeadline, m_LeaderCharaID, DBCharaParam, m_Id);
    EXPECT_LEADS(DBHpContinuationEvent, m_QuestId, DBQuestHeadline, m_QuestID);
    EXPECT_LEADS(DBHpContinuationEvent, m_EventId, DBQuestHeadline, m_EventID);
    EXPECT_LEADS(DBSubdueEvent, m_EventId, DBQuestHeadline, m_EventID);
    EXPECT_LEADS(DBSubdueEventEnemy, m_SubdueEventId, DBSubdueEvent, m_Id);
    EXPECT_LEADS(DBTower, m_ReawerdCharaParamId, DBCharaParam, m_Id);
    EXPECT_LEADS(DBTowerLayer, m_TowerId, DBTower, m_Id);
    EXPECT_LEADS(DBTowerLayer, m_ConditionTowerLayerId, DBTowerLayer, m_Id);
    EXPECT_LEADS(DBTowerArea, m_TowerId, DBTower, m_Id);
    EXPECT_LEADS(DBTowerArea, m_TowerLayerId, DBTowerLayer, m_Id);
    EXPECT_LEADS(DBTowerArea, m_QuestId, DBQuestHeadline, m_QuestID);
    EXPECT_LEADS(DBTowerArea, m_FieldSkillId, DBSkill, m_ID);
    EXPECT_LEADS(DBTowerMissionPointReward, m_TowerId, DBTower, m_Id);
    EXPECT_LEADS(DBMission, m_TowerId, DBTower, m_Id);
    EXPECT_LEADS(DBMission, m_EventId, DBQuestHeadline, m_EventID);
    for (auto enemy : data.GetDBSubdueEventEnemyList())  // an enemy's pop id is its quest's id and two digits more
        EXPECT_TRUE(data.GetTable<DBQuestHeadline>().First<&DBQuestHeadline::m_QuestID>(enemy->m_EnemyId / 100)) << enemy->m_Name;
}

TEST_F(ShippedReferences, OfShopsAndRewards) {
    EXPECT_LEADS(DBDnaProduct, m_CharaParamId, DBCharaParam, m_Id);
    EXPECT_LEADS(DBBlankEgg, m_CharaParamId, DBCharaParam, m_Id);
    EXPECT_LEADS(DBTradeShopGoods, m_TradeShopId, DBTradeShop, m_Id);
    EXPECT_LEADS(DBDioramaItem, m_ConditionDioramaItemId, DBDioramaItem, m_Id);
    EXPECT_LEADS(DBDioramaProductDetail, m_DioramaProductId, DBDioramaProduct, m_Id);
    EXPECT_LEADS(DBDioramaProductDetail, m_DioramaItemId, DBDioramaItem, m_Id);
    EXPECT_LEADS(DBDioramaProduct, m_Id, DBDioramaProductDetail, m_DioramaProductId);

    EXPECT_LEADS(DBRewardDetail, m_RewardId, DBReward, m_Id);
    EXPECT_LEADS(DBReward, m_Id, DBRewardDetail, m_RewardId);  // none is empty
    EXPECT_LEADS(DBCurrency, m_BonusRewardId, DBReward, m_Id);
    EXPECT_LEADS(DBLoginBonus, m_RewardId, DBReward, m_Id);
    EXPECT_LEADS(DBMission, m_RewardId, DBReward, m_Id);
    EXPECT_LEADS(DBTutorial, m_RewardId, DBReward, m_Id);
    EXPECT_LEADS(DBTowerArea, m_RewardId, DBReward, m_Id);
    EXPECT_LEADS(DBTowerMissionPointReward, m_RewardId, DBReward, m_Id);
    EXPECT_LEADS(DBMarketWords, m_Voice, Sound::ToneData, m_ToneName);
}

}  // namespace

// What the player can own or be given: items, eggs and rewards.
#include "core/GameUtil.h"
#include "masterdata/DBEgg.h"
#include "masterdata/DBItem.h"
#include "masterdata/DBReward.h"
#include "masterdata/TableSource.h"

using namespace DB;

static const LoadedTable<DBItem> s_Items("DBItemList");
static const LoadedTable<DBBlankEgg> s_BlankEggs("DBBlankEggList");
static const LoadedTable<DBSkillSeed> s_SkillSeeds("DBSkillSeedList");
static const LoadedTable<DBReward> s_Rewards("DBRewardList");
static const LoadedTable<DBRewardDetail> s_RewardDetails("DBRewardDetailList");

Row<DBItem> GameDataMgr::GetDBItem(u64 id) const { return GetDBItemList().First<&DBItem::m_Id>(id); }
Row<DBItem> GameDataMgr::GetDBItemIdx(int idx) const { return GetDBItemList().At(idx); }
List<Row<DBItem>> GameDataMgr::GetDBItemList(ItemType itemType) const { return GetDBItemList().All<&DBItem::m_Type>(itemType); }

// ---- Eggs

Row<DBBlankEgg> GameDataMgr::GetDBBlankEgg(u64 id) const { return GetDBBlankEggList().First<&DBBlankEgg::m_Id>(id); }
Row<DBSkillSeed> GameDataMgr::GetDBSkillSeed(u64 id) const { return GetDBSkillSeedList().First<&DBSkillSeed::m_Id>(id); }

// Rounded to single precision after each step, which can be seen: 53 percent of 100 are 52.
int DBBlankEgg::GetNeedStamina(const DBSkillSeed& seed) const {
    float rate = static_cast<float>(seed.m_Value) / 100.0f;
    return ToInt(static_cast<float>(m_TargetConsumptionStamina) * rate);
}

// ---- Rewards

Row<DBReward> GameDataMgr::GetDBReward(u64 id) const { return GetDBRewardList().First<&DBReward::m_Id>(id); }
Row<DBRewardDetail> GameDataMgr::GetDBRewardDetail(u64 id) const { return GetDBRewardDetailList().First<&DBRewardDetail::m_Id>(id); }
List<Row<DBRewardDetail>> GameDataMgr::GetDBRewardDetailListFromRewardId(u64 rewardId) const {
    return GetDBRewardDetailList().All<&DBRewardDetail::m_RewardId>(rewardId);
}
std::string DBRewardDetail::GetRewerdItemName() const { return GameUtil::I()->GetRewerdItemName(m_RewardType, m_VariableId); }

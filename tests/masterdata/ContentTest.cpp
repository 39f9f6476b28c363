// The master data that ships: whoever edits a table learns here what the game relies on.
#include <filesystem>

#include "TestWorld.h"
#include "core/CommonSound.h"
#include "core/Global.h"
#include "engine/Resources.h"
#include "engine/Template.h"
#include "masterdata/DBArena.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBCharaRankParam.h"
#include "masterdata/DBDiorama.h"
#include "masterdata/DBEgg.h"
#include "masterdata/DBItem.h"
#include "masterdata/DBLoginBonus.h"
#include "masterdata/DBMission.h"
#include "masterdata/DBProduct.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/DBReward.h"
#include "masterdata/DBSkill.h"
#include "masterdata/DBTitleAndSeries.h"
#include "masterdata/DBTower.h"
#include "masterdata/DBTradeShop.h"
#include "masterdata/DBTutorial.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/ToneData.h"
#include "masterdata/enums/ConstCategory.h"

using namespace DB;

namespace {

struct ShippedContent : testing::Test {
    void SetUp() override {
        engine::Resources::Open((std::filesystem::path(__FILE__).parent_path() / "../../content").string());
        for (auto load :
             {&GameDataMgr::InitAsync, &GameDataMgr::InitAsync_Diorama, &GameDataMgr::InitAsync_Tower, &GameDataMgr::InitAsync_Arena}) {
            auto loading = (data.*load)();
            while (loading.Step()) Frames(1);
        }
        for (auto& line : g_Lines)
            if (line.find(".tsv:") != line.npos || line.find("DBPack:") != line.npos) ADD_FAILURE() << line;
        ASSERT_TRUE(data.IsInitialized() && data.IsInitialized_Diorama() && data.IsInitialized_Tower() && data.IsInitialized_Arena());
    }

    template <auto Id, class T>
    static void ExpectAscending(const Table<T>& table) {
        for (size_t i = 1; i < table.size(); ++i) EXPECT_LT((*table.At(i - 1)).*Id, (*table.At(i)).*Id);
    }
    // Whether there is the thing that a reward, a product or a goods names.
    bool Exists(RewardType type, u64 id) const {
        switch (type) {
            case RewardType::Currency:
            case RewardType::Gold:
            case RewardType::Pass: return true;
            case RewardType::Item: return bool(data.GetDBItem(id));
            case RewardType::Character:
            case RewardType::Dna: return bool(data.GetDBCharaParam(id));
            case RewardType::DioramaItem: return bool(data.GetDBDioramaItem(id));
            case RewardType::DioramaProduct: return bool(data.GetDBDioramaProduct(id));
            case RewardType::SkillSeed: return bool(data.GetDBSkillSeed(id));
            case RewardType::BlankEgg: return bool(data.GetDBBlankEgg(id));
            default: return false;
        }
    }
    bool HasReward(u64 id) const { return data.GetDBReward(id) && !data.GetDBRewardDetailListFromRewardId(id).empty(); }

    GameDataMgr& data = *GameDataMgr::I();
};

}  // namespace

TEST_F(ShippedContent, IsInOrderAndShape) {
    ExpectAscending<&DBCharaParam::m_Id>(data.GetDBCharaParamList());
    ExpectAscending<&DBSkill::m_ID>(data.GetDBSkillList());
    ExpectAscending<&DBSkillEffect::m_ID>(data.GetDBSkillEffectList());

    std::set<std::pair<u64, int>> levels;
    Row<DBSkillEffect> last;
    for (auto effect : data.GetDBSkillEffectList()) {
        bool isSame = last && last->m_RefSkillID == effect->m_RefSkillID && last->m_Level == effect->m_Level;
        EXPECT_TRUE(isSame || levels.emplace(effect->m_RefSkillID, effect->m_Level).second)
            << effect->m_ID << " stands apart from its level";
        last = effect;
    }

    ASSERT_EQ(data.GetDBCharaRankParamList().size(), 5u);
    for (int i = 0; i < 5; ++i) EXPECT_EQ(Idx(data.GetDBCharaRankParamList().At(i)->m_CharacterRank), i + 1);
    for (int i = 0; auto title : data.GetDBTitleAndSeriesList()) EXPECT_EQ(title->m_TitleId, i++);

    std::map<u64, u64> boardNo, layerNo;
    for (auto board : data.GetDBParameterBoardList()) EXPECT_EQ(board->m_BoardNo, ++boardNo[board->m_ParameterBoardGroupId]) << board->m_Id;
    for (auto layer : data.GetDBTowerLayerList()) EXPECT_EQ(layer->m_TowerLayerNo, ++layerNo[layer->m_TowerId]) << layer->m_Id;

    EXPECT_EQ(data.GetDBItemList(ItemType::KaijuCoin).size(), 1u);
    EXPECT_FALSE(data.GetDBBlankEggList().empty() || data.GetDBSkillSeedList().empty());
    for (auto goods : data.GetDBTradeShopGoodsList()) EXPECT_NE(goods->m_CostKind[0], CostKind::None) << goods->m_Id << " is given away";
    for (auto quest : data.GetTable<DBQuestHeadline>()) {
        auto& day = quest->m_OpenDay;
        EXPECT_TRUE(day == "0" || (day.size() == 7 && day.find_first_not_of("01") == day.npos)) << quest->m_QuestID << ": " << day;
    }
    std::set<std::string> tones;
    for (auto tone : data.GetSoundDataList()) EXPECT_TRUE(tones.insert(tone->m_ToneName).second) << tone->m_ToneName << " is there twice";
    for (int slot = 0; slot < Global::CommonSkillEquipDefaultNum; ++slot)
        EXPECT_EQ(data.GetDBConstVlaue(static_cast<u64>(Idx(ConstCategory::CommonSkillOpenRarity_1) + slot)),
                  static_cast<u64>(Idx(Global::GetCommonSkillUnlockRarity(slot))));
}

TEST_F(ShippedContent, NamesOnlyWhatExists) {
    for (auto chara : data.GetDBCharaParamList()) {
        std::vector<u64> skills{chara->m_LeaderSkillId, chara->m_UniqueSkillId, chara->m_SpAtackSkillId};
        for (auto* list : {&chara->m_SecretSkillId, &chara->m_CombinationSkillId}) skills.insert(skills.end(), list->begin(), list->end());
        skills.insert(skills.end(), chara->m_CommonSkillId.begin(), chara->m_CommonSkillId.end());
        for (u64 skill : skills) EXPECT_TRUE(skill == 0 || data.GetDBSkill(skill)) << chara->m_Id << " has the skill " << skill;
        for (auto& path : {chara->m_ImagePath_1, chara->m_ImagePath_2, chara->m_ImagePath_3})
            EXPECT_TRUE(engine::Resources::All().Has(path)) << path;
        u64 group = chara->m_ParameterBoardGroupId;
        EXPECT_TRUE(group == 0 || !data.GetDBParameterBoardList_GroupId(group).empty()) << chara->m_Id << " has the boards " << group;
    }
    for (auto effect : data.GetDBSkillEffectList()) EXPECT_TRUE(data.GetDBSkill(effect->m_RefSkillID)) << effect->m_ID;
    for (auto element : data.GetDBBoardElementList()) {
        EXPECT_TRUE(data.GetDBParameterBoard(element->m_ParameterBoardId)) << element->m_Id;
        EXPECT_TRUE(element->m_BeforeElementId == 0 || data.GetDBBoardElement(element->m_BeforeElementId)) << element->m_Id;
    }

    for (auto detail : data.GetDBRewardDetailList()) {
        EXPECT_TRUE(data.GetDBReward(detail->m_RewardId)) << detail->m_Id;
        EXPECT_TRUE(Exists(detail->m_RewardType, detail->m_VariableId)) << detail->m_Id << " gives what there is not";
    }
    for (auto product : data.GetDBProductList()) EXPECT_TRUE(Exists(product->m_TargetType, product->m_ItemId)) << product->m_Id;
    for (auto product : data.GetDBDnaProductList()) EXPECT_TRUE(data.GetDBCharaParam(product->m_CharaParamId)) << product->m_Id;
    for (auto goods : data.GetDBTradeShopGoodsList()) {
        EXPECT_TRUE(data.GetDBTradeShop(goods->m_TradeShopId)) << goods->m_Id;
        EXPECT_TRUE(Exists(goods->m_Type, goods->m_VariableId)) << goods->m_Id;
    }
    for (auto line : data.GetDBDioramaProductDetailList()) EXPECT_TRUE(data.GetDBDioramaItem(line->m_DioramaItemId)) << line->m_Id;

    for (auto bonus : data.GetDBLoginBonusList()) EXPECT_TRUE(HasReward(bonus->m_RewardId)) << bonus->m_Name;
    for (auto mission : data.GetDBMissionList()) EXPECT_TRUE(HasReward(mission->m_RewardId)) << mission->m_Id;
    for (auto step : data.GetDBTutorialList()) EXPECT_TRUE(HasReward(step->m_RewardId)) << step->m_Id;
    for (auto step : data.GetDBTowerMissionPointRewardList()) EXPECT_TRUE(HasReward(step->m_RewardId)) << step->m_Id;
    EXPECT_EQ(data.GetDBRewardDetailListFromRewardId(data.GetDBConstVlaue(ConstCategory::InitialCharaRewardId)).size(), 1u);
    EXPECT_EQ(data.GetDBTutorialList().size(), static_cast<size_t>(Idx(TutorialStep::Num) - 1));

    auto quests = data.GetTable<DBQuestHeadline>();
    for (auto quest : quests) EXPECT_TRUE(data.GetDBCharaParam(quest->m_LeaderCharaID)) << quest->m_QuestID;
    for (auto area : data.GetDBTowerAreaList()) {
        EXPECT_TRUE(data.GetDBTowerLayer(area->m_TowerLayerId) && data.GetDBSkill(area->m_FieldSkillId) && HasReward(area->m_RewardId))
            << area->m_Id;
        EXPECT_TRUE(quests.First<&DBQuestHeadline::m_QuestID>(area->m_QuestId)) << area->m_Id;
    }
    for (auto chara : data.GetDBArenaSpCharaList()) EXPECT_TRUE(data.GetDBCharaParam(chara->m_ReferenceValue)) << chara->m_Id;
    for (auto tone : data.GetSoundDataList()) EXPECT_TRUE(engine::Resources::All().Has(tone->m_FilePath)) << tone->m_FilePath;
    auto sounds = engine::Instantiate(engine::Resources::Load<engine::ObjectTemplate>("Sound/SE/Common/pfb_snd_CommonSE")->Root);
    auto clips = sounds->Get<CommonSound>()->Clips();
    EXPECT_EQ(clips.size(), static_cast<size_t>(Idx(CommonSound::CommonSE::NUM)));
    EXPECT_EQ(std::ranges::count(clips, nullptr), 0);
}

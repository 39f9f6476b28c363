#include "collection/OwnedKaiju.h"

#include "masterdata/DBCharaParam.h"
#include "player/ShippedData.h"
#include "system/TutorialMgr.h"

using namespace OutGame;

struct OwnedKaijuTest : ShippedData {
    static Shared<KaijuCellData> Row(u64 charaParamId) {
        auto row = Shared<KaijuCellData>::Make();
        row->m_CharaData = Shared<CharaData>::Make(GameDataMgr::I()->GetDBCharaParam(charaParamId));
        return row;
    }
};

TEST_F(OwnedKaijuTest, TheFirstKaijuAndTheMarketsLeadTheTutorialsList) {
    TutorialMgr::I()->MarketSelectCharaParamId(105);
    KaijuRows rows{Row(101), Row(105), Row(1), Row(102), Row(1)};
    PutTutorialKaijuFirst(rows);
    std::vector<u64> ids;
    for (size_t i = 0; i < rows.size(); ++i) {
        EXPECT_EQ(rows[i]->Index(), static_cast<int>(i));
        ids.push_back(rows[i]->m_CharaData->CurrentParam()->m_Id);
    }
    EXPECT_EQ(ids, (std::vector<u64>{1, 105, 101, 102}));
}

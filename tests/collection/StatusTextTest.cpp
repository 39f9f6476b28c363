#include "collection/UIDnaScrollCell.h"
#include "collection/UIItemScrollCell.h"
#include "engine/Driver.h"
#include "masterdata/DBCharaParam.h"
#include "player/ShippedData.h"
#include "ui/MakeWidget.h"
#include "units/CharaData.h"

using namespace OutGame;

// A list shows one record after another in the same cell.
struct StatusTextTest : ShippedData {
    Shared<ItemCellData> Seed(bool isSet) {
        auto cell = Shared<ItemCellData>::Make();
        cell->m_SkillSeedItem = Shared<SkillSeedItem>::Make();
        cell->m_SkillSeedItem->m_SkillSeedParam = data.GetDBSkillSeed(9102);
        cell->m_SkillSeedItem->m_IsEdit = true;
        cell->m_SkillSeedItem->m_IsOperation = isSet;
        return cell;
    }
    Shared<DnaCellData> Dna(u64 charaParamId, const std::string& why) {
        auto cell = Shared<DnaCellData>::Make();
        cell->m_CharaData = Shared<CharaData>::Make(data.GetDBCharaParam(charaParamId));
        cell->m_DisableText = why;
        return cell;
    }
    template <class Cell, class Record>
    static std::string Shown(const engine::Ref<Cell>& cell, const Shared<Record>& record) {
        record->m_Status = CellStatus::DISABLE;
        cell->SetUpCell(record);
        return engine::Driver::LabelOf(*cell->GetBtnObj(0));
    }
};

TEST_F(StatusTextTest, AreThoseOfTheRecordAtHand) {
    auto item = MakeWidget<UIItemScrollCell>();
    auto dna = MakeWidget<UIDnaScrollCell>();
    const struct {
        std::string shown, text;
    } cases[] = {
        {Shown(item, Seed(true)), "使用中"},        {Shown(item, Seed(false)), "使用途中あり"}, {Shown(dna, Dna(101, "")), "選択不可"},
        {Shown(dna, Dna(101, "配合中")), "配合中"}, {Shown(dna, Dna(201, "")), "生成済み"},
    };
    for (auto& c : cases) EXPECT_TRUE(c.shown.ends_with(c.text)) << c.shown;
}

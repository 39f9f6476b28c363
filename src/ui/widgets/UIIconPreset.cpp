#include "ui/widgets/UIIconPreset.h"

#include "collection/UIBlankEggCell.h"
#include "collection/UIDnaScrollCell.h"
#include "collection/UIItemScrollCell.h"
#include "collection/UIKaijuListCell.h"
#include "diorama/UIDioramaItemCell.h"
#include "diorama/UIDioramaShopRewardCell.h"
#include "engine/Convert.h"
#include "engine/Template.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "outgame/UIRewardIconSmall.h"
#include "ui/widgets/IPresetBaseData.h"
#include "units/CharaParameterBoard.h"

using namespace OutGame;
using User::UserCharaData;

namespace UICommon {

DESCRIBE(UIIconPresetDefault) {
    FIELD(m_IconPrefab)
        .Entries<OutGameDef::DEFAULT_ICON_TYPE>()
        .Template()
        .With<UIKaijuListCell>({"CHARA"})
        .With<UIDnaScrollCell>({"DNA"})
        .With<UIItemScrollCell>({"ITEM"});
}
DESCRIBE(UIIconPresetReward) {
    FIELD(m_IconPrefab)
        .Entries({"Currency", "Gold", "Pass", "Item", "Character", "Dna", "DioramaItem", "DioramaProduct", "SkillSeed", "BlankEgg"})
        .Template()
        .With<UIItemScrollCell>({"Currency", "Gold", "Pass", "Item", "SkillSeed"})
        .With<UIKaijuListCell>({"Character"})
        .With<UIDnaScrollCell>({"Dna"})
        .With<UIDioramaItemCell>({"DioramaItem"})
        .With<UIDioramaShopRewardCell>({"DioramaProduct"})
        .With<UIBlankEggCell>({"BlankEgg"});
}

template <size_t N>
static UIIconPresetReward::Object MakeFrom(const std::array<UIIconPresetReward::Object, N>& templates, int i,
                                           const UIIconPresetReward::Object& parent) {
    return i >= 0 && i < static_cast<int>(N) ? engine::Instantiate(templates[static_cast<size_t>(i)], parent) : nullptr;
}
UIIconPresetDefault::Object UIIconPresetDefault::Make(OutGameDef::DEFAULT_ICON_TYPE type, const Object& parent) const {
    return MakeFrom(m_IconPrefab, Idx(type), parent);
}
UIIconPresetReward::Object UIIconPresetReward::Make(RewardType type, const Object& parent) const {
    return MakeFrom(m_IconPrefab, Idx(type) - Idx(RewardType::Currency), parent);
}

namespace {

// Gives an icon what it shows.
class IconFiller {
public:
    IconFiller(const UIIconPresetReward::IconPresetData& data, engine::SceneObject& icon) : m_Data(data), m_Icon(icon) {}
    void Fill() const;

private:
    // Hands the icon's cell of this class, if it has one, a record of its own.
    template <class Cell, class Record, class Set>
    bool FillCell(const Set& set) const {
        auto cell = m_Icon.Get<Cell>();
        if (!cell) return false;
        auto record = Shared<Record>::Make();
        record->StencilIndex(m_Data.m_StencilIndex);
        set(*record);
        cell->SetUpCell(record);
        cell->SetRectRayCastEnable(m_Data.m_IsRectRayCastEnabled);
        return true;
    }
    template <class Set>
    void FillSmall(const Set& set) const {
        FillCell<UIRewardIconSmall, SmallIconData>([&](SmallIconData& record) {
            record.m_RewardType = m_Data.m_RewardType;
            record.m_Count = m_Data.m_Value;
            record.m_AnimOff = m_Data.m_AnimOff;
            record.m_Color = m_Data.m_Color;
            record.m_IsBlackOut = m_Data.m_IsBlackOut;
            set(record);
        });
    }
    // Items, seeds and money; then eggs.
    template <class Cell, class Record, class Set>
    bool FillCounted(const Set& set) const {
        return FillCell<Cell, Record>([&](Record& record) {
            record.m_RewardType = m_Data.m_RewardType;
            record.m_Count = m_Data.m_Value;
            record.m_TextDispType = CellCountType::ACQUISITION;
            record.SetPartsView(Record::IconPartsKind::Count, m_Data.m_IsValueVidible);
            set(record);
        });
    }
    void FillMoney() const;
    void FillItem(Row<DB::DBItem> item) const;
    void FillKaiju(Row<DB::DBCharaParam> chara) const;
    void FillDna(Row<DB::DBCharaParam> chara) const;
    void FillSeed(Row<DB::DBSkillSeed> seed) const;
    void FillEgg(Row<DB::DBBlankEgg> egg) const;

    const UIIconPresetReward::IconPresetData& m_Data;
    engine::SceneObject& m_Icon;
};

void IconFiller::FillMoney() const {
    bool isCell =
        FillCounted<UIItemScrollCell, ItemCellData>([](ItemCellData& r) { r.SetPartsView(ItemCellData::IconPartsKind::Count, true); });
    if (!isCell) FillSmall([](SmallIconData&) {});
}
void IconFiller::FillItem(Row<DB::DBItem> item) const {
    bool isCell = FillCounted<UIItemScrollCell, ItemCellData>([&](ItemCellData& r) { r.m_ItemParam = item; });
    if (!isCell) FillSmall([&](SmallIconData& r) { r.m_ItemParam = item; });
}
void IconFiller::FillSeed(Row<DB::DBSkillSeed> seed) const {
    bool isCell = FillCounted<UIItemScrollCell, ItemCellData>([&](ItemCellData& r) {
        r.m_SkillSeedItem = Shared<SkillSeedItem>::Make();
        r.m_SkillSeedItem->m_SkillSeedParam = seed;
    });
    if (!isCell) FillSmall([&](SmallIconData& r) { r.m_SkillSeedParam = seed; });
}
void IconFiller::FillEgg(Row<DB::DBBlankEgg> egg) const {
    bool isCell = FillCounted<UIBlankEggCell, UIEggBlankCellData>([&](UIEggBlankCellData& r) { r.m_BlankEggParam = egg; });
    if (!isCell) FillSmall([&](SmallIconData& r) { r.m_BlankEggParam = egg; });
}

void IconFiller::FillKaiju(Row<DB::DBCharaParam> chara) const {
    bool isCell = FillCell<UIKaijuListCell, KaijuCellData>([&](KaijuCellData& r) {
        if (m_Data.m_Rarity < Rarity::Star_1 && m_Data.m_Level == 0) {
            r.m_UserCharaData = Shared<UserCharaData>::Make(chara);
            return;
        }
        auto rarity = std::clamp(m_Data.m_Rarity, Rarity::Star_1, Rarity::Star_6);
        int level = static_cast<int>(std::clamp<u32>(m_Data.m_Level, 1, INT32_MAX));
        r.m_UserCharaData =
            Shared<UserCharaData>::Make(chara->m_Id, rarity, level, 1, CharaData::SkillList(), Shared<CharaParameterBoard>());
    });
    if (!isCell) FillCell<UIRewardIconSmall, SmallIconData>([&](SmallIconData& r) { r.m_CharaParam = chara; });
}
void IconFiller::FillDna(Row<DB::DBCharaParam> chara) const {
    bool isCell = FillCell<UIDnaScrollCell, DnaCellData>([&](DnaCellData& r) {
        r.m_CharaData = Shared<CharaData>::Make(chara);
        r.m_Count = m_Data.m_Value;
        r.m_TextDispType = CellCountType::ACQUISITION;
        r.m_IconPartsView[Idx(DnaCellData::IconPartsKind::Count)] = m_Data.m_IsValueVidible;
    });
    if (!isCell) FillSmall([&](SmallIconData& r) { r.m_CharaParam = chara; });
}

void IconFiller::Fill() const {
    auto* db = GameDataMgr::I();
    u64 id = m_Data.m_VariableId;
    auto missing = [&] { Log::Warning("no such reward in the master data: ", NameOf(m_Data.m_RewardType), " ", id); };
    auto fill = [&]<class T>(Row<T> row, void (IconFiller::*how)(Row<T>) const) { row ? (this->*how)(row) : missing(); };
    switch (m_Data.m_RewardType) {
        case RewardType::Currency:
        case RewardType::Gold: return FillMoney();
        case RewardType::Item: return fill(db->GetDBItem(id), &IconFiller::FillItem);
        case RewardType::Character: return fill(db->GetDBCharaParam(id), &IconFiller::FillKaiju);
        case RewardType::Dna: return fill(db->GetDBCharaParam(id), &IconFiller::FillDna);
        case RewardType::SkillSeed: return fill(db->GetDBSkillSeed(id), &IconFiller::FillSeed);
        case RewardType::BlankEgg: return fill(db->GetDBBlankEgg(id), &IconFiller::FillEgg);
        case RewardType::DioramaItem: {
            auto item = db->GetDBDioramaItem(id);
            if (!item) return Log::Info("ジオラマデータにない");
            FillCell<UIDioramaItemCell, DioramaItemCellData>([&](DioramaItemCellData& r) {
                r.m_DioramaItem = item;
                r.m_ItemNum = static_cast<int>(std::min<u64>(m_Data.m_Value, INT32_MAX));
                r.m_TextDispType = CellCountType::ACQUISITION;
            });
            return;
        }
        case RewardType::DioramaProduct: {
            auto product = db->GetDBDioramaProduct(id);
            if (!product) return Log::Info("ジオラマ販売物にない");
            FillCell<UIDioramaShopRewardCell, DioramaShopRewardCellData>([&](DioramaShopRewardCellData& r) {
                r.m_Product = product;
                r.m_Count = m_Data.m_Value;
            });
            return;
        }
        default: Log::Error("未対応報酬");
    }
}

}  // namespace

UIIconPresetReward::Object UIIconPresetReward::Make(const IconPresetData& iconPresetData, const Object& parent) const {
    if (iconPresetData.m_RewardType == RewardType::None) return {};
    auto icon = Make(iconPresetData.m_RewardType, parent);
    if (icon) IconFiller(iconPresetData, *icon).Fill();
    else if (Idx(iconPresetData.m_RewardType) < 0 || iconPresetData.m_RewardType >= RewardType::Num) Log::Error("未対応報酬");
    return icon;
}

UIIconPresetReward::Object UIIconPresetReward::Make(const IPresetBaseData* presetBaseData, const Object& parent, int stencilIndex) const {
    if (!presetBaseData) return {};
    IconPresetData data;
    data.m_RewardType = presetBaseData->RewardType();
    data.m_VariableId = presetBaseData->VariableId();
    data.m_Value = presetBaseData->Value();
    data.m_StencilIndex = stencilIndex;
    auto chara = data.m_RewardType == RewardType::Character ? GameDataMgr::I()->GetDBCharaParam(data.m_VariableId) : nullptr;
    if (chara) {
        data.m_Level = std::max(1u, presetBaseData->Level());
        data.m_Rarity = presetBaseData->Rarity() == Rarity::None ? chara->m_Rarity : presetBaseData->Rarity();
    }
    return Make(data, parent);
}

DESCRIBE(UIIconPresetRewardSmall) {
    FIELD(m_IconPrefab)
        .Entries({"Currency", "Gold", "Pass", "Item", "Character", "Dna", "DioramaItem", "DioramaProduct", "SkillSeed", "BlankEgg"})
        .Template()
        .Only<UIRewardIconSmall>();
}

}  // namespace UICommon

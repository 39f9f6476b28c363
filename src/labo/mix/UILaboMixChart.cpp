#include "labo/mix/UILaboMixChart.h"

#include <algorithm>

#include "collection/UIItemScrollCell.h"
#include "collection/UIKaijuListCell.h"
#include "core/GameUtil.h"
#include "masterdata/enums/Chara.h"
#include "player/UserCharaData.h"
#include "ui/base/Show.h"

using UICommon::UIOutGameBtnBase;
using User::UserCharaData;

namespace OutGame {

DESCRIBE(UILaboMixParam) {
    FIELD(LEVEL);
    FIELD(LEVEL_MAX);
    FIELD(EXP_COUNT);
    FIELD(CONBAT_POWER);
    FIELD(ref_UIGauge);
}
DESCRIBE(UILaboMixSlot) {
    FIELD(tmpl_Preset).Template();
    FIELD(ref_SlotList).Count(10);
}
DESCRIBE(UILaboMixChart) {
    FIELD(ref_BtnList).Entries<BTN_KIND>();
    FIELD(MATERIALS);
    FIELD(BEFORE_STATUS);
    FIELD(AFTER_STATUS);
}

// ---- UILaboMixParam

void UILaboMixParam::Init() {
    for (auto& label : {LEVEL, LEVEL_MAX, EXP_COUNT, CONBAT_POWER}) Write(label, "-");
    if (ref_UIGauge) ref_UIGauge->Init(0, 1);
}
void UILaboMixParam::Init(const DispValue& value) {
    Write(LEVEL, value.m_NowLevel);
    Write(LEVEL_MAX, value.m_MaxLevel);
    Write(EXP_COUNT, value.m_MaxExp > value.m_NowExp ? value.m_MaxExp - value.m_NowExp : 0);
    Write(CONBAT_POWER, value.m_ConbatPower);
    if (!ref_UIGauge) return;
    bool isFull = static_cast<u64>(value.m_NowLevel) >= value.m_MaxLevel;
    if (isFull) ref_UIGauge->Init(1, 1);
    else ref_UIGauge->Init(static_cast<float>(value.m_NowExp), static_cast<float>(std::max<u64>(value.m_MaxExp, 1)));
}
void UILaboMixParam::Init(const CharaData& kaiju) {
    auto maxLevel = static_cast<u64>(GameUtil::I()->GetLevelMax(kaiju.Rarity(), SpAttackKind::Default));
    bool isFull = static_cast<u64>(kaiju.Level()) >= maxLevel;
    u64 maxExp = isFull ? 0 : GameUtil::I()->GetNeedCharaExp(kaiju.Level() + 1, kaiju.Rarity());
    Init({kaiju.Level(), maxLevel, kaiju.Exp(), maxExp, kaiju.Spec().TotalPower});
}
void UILaboMixParam::Init(const Labo::ExpCalcParam& result, const CharaData& after) {
    Init({result.level, result.maxLevel, result.exp, result.nextExp, after.Spec().TotalPower});
}

// ---- UILaboMixSlot

template <class Fill>
void UILaboMixSlot::Put(RewardType type, Press press, Fill fill) {
    size_t index = m_Slots.size();
    if (index >= ref_SlotList.size() || !ref_SlotList[index]) return;
    auto& slot = m_Slots.emplace_back();
    slot.m_Press = press;
    if (slot.m_Icon.Put(tmpl_Preset->Make(type, ref_SlotList[index]), type)) fill(*slot.m_Icon.Icon());
}

void UILaboMixSlot::SetupSlot(const Labo::MixPlan& plan) {
    for (auto& slot : m_Slots) slot.m_Icon.Clear();
    m_Slots.clear();
    if (!tmpl_Preset) return;
    for (auto& material : plan.materials.kaiju) {
        auto owned = std::dynamic_pointer_cast<UserCharaData>(material);
        Put(RewardType::Character, {.m_UserCharaId = owned ? owned->UserCharaId() : 0}, [&](engine::SceneObject& icon) {
            auto record = Shared<KaijuCellData>::Make();
            record->m_UserCharaData = owned;
            if (auto cell = icon.Get<UIKaijuListCell>()) cell->SetUpCell(record);
        });
    }
    for (auto& capsules : plan.materials.capsules)
        for (u64 i = 0; i < capsules.num; ++i)
            Put(RewardType::Item, {.m_Item = capsules.item}, [&](engine::SceneObject& icon) {
                auto record = Shared<ItemCellData>::Make();
                record->m_RewardType = RewardType::Item;
                record->m_ItemParam = capsules.item;
                record->SetPartsView(ItemCellData::IconPartsKind::Count, false);
                if (auto cell = icon.Get<UIItemScrollCell>()) cell->SetUpCell(record);
            });
}

UILaboMixSlot::Press UILaboMixSlot::UpdateInput() {
    for (auto& slot : m_Slots) {
        auto cell = slot.m_Icon.Icon() ? slot.m_Icon.Icon()->Get<UICommon::UIScrollListCell>() : engine::Ref<UICommon::UIScrollListCell>();
        if (!cell) continue;
        slot.m_Press.m_Status = cell->GetBtnStatus(0);
        if (slot.m_Press.m_Status != UIOutGameBtnBase::STATUS::NONE) return slot.m_Press;
    }
    return {};
}
std::vector<engine::Vector3> UILaboMixSlot::GetRefSlotPosAry() const {
    std::vector<engine::Vector3> all;
    for (size_t i = 0; i < m_Slots.size(); ++i) all.push_back(ref_SlotList[i]->Place().Position());
    return all;
}

}  // namespace OutGame

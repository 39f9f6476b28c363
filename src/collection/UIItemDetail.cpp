#include "collection/UIItemDetail.h"

#include "collection/UIBlankEggCell.h"
#include "collection/UIDnaScrollCell.h"
#include "collection/UIItemScrollCell.h"
#include "core/CommonUtil.h"
#include "core/GameUtil.h"
#include "diorama/UIDioramaItemCell.h"
#include "diorama/UIDioramaShopRewardCell.h"
#include "masterdata/DBCharaParam.h"
#include "net/GameNetworkMgr.h"
#include "system/SystemSE.h"
#include "ui/lists/Stencil.h"
#include "ui/rewards/UISkillSeedScrollWindow.h"
#include "ui/widgets/UIIconPreset.h"
#include "units/CharaData.h"

using engine::Label;
using engine::Ref;
using engine::SceneObject;
using UICommon::UISkillSeedScrollWindow;

namespace OutGame {

static constexpr int StencilIdx = 2;

DESCRIBE(UIItemDetail) {
    FIELD(ref_BtnList).Entries<BTN_KIND>();
    FIELD(ref_IconPreset);
    FIELD(ref_ObjList).Entries<OBJECT_KIND>().With<Label>({"NAME", "CAPTION"});
    FIELD(ref_StclTarget);
    FIELD(m_SkillSeedBtnObj);
    METHOD(OnClickSkillSeedList).Button("m_SkillSeedBtnObj");
}

void UIItemDetail::OnCreate() {
    Base::OnCreate();
    if (ref_StclTarget) UICommon::SetStencilIndex(*ref_StclTarget, StencilIdx);
}
// Hiding the window ends the routine that waits for the list.
void UIItemDetail::OnDisable() {
    Base::OnDisable();
    if (m_SkillSeedList) m_SkillSeedList->Dispose();
    m_IsOpenSkillSeedList = false;
}

Ref<SceneObject> UIItemDetail::ObjectOf(OBJECT_KIND kind) const {
    auto i = static_cast<size_t>(kind);
    return i < ref_ObjList.size() ? ref_ObjList[i] : nullptr;
}

// ---- What is shown

void UIItemDetail::SetDispData(const Shared<DispData>& data) {
    if (!data || !ref_IconPreset) return;
    m_DispData = data;
    GameUtil::I()->DestroyObject(m_Icon);
    m_Icon = ref_IconPreset->Make(data->m_IconType, ObjectOf(OBJECT_KIND::ICON_POS));
    if (!m_Icon) return;
    if (auto cell = m_Icon->Get<UICommon::UIScrollListCell>()) cell->ChangeStencil(StencilIdx, true);
    IconSetup();
    if (m_SkillSeedBtnObj) m_SkillSeedBtnObj->SetActive(data->m_IconType == RewardType::SkillSeed);
}

void UIItemDetail::SetDispLabel(bool is_disp) {
    if (!m_Icon) return;
    auto apply = [&](auto cell) {
        if (cell) cell->SetDispLabel(is_disp);
    };
    apply(m_Icon->Get<UIItemScrollCell>());
    apply(m_Icon->Get<UIDnaScrollCell>());
    apply(m_Icon->Get<UIDioramaItemCell>());
    apply(m_Icon->Get<UIBlankEggCell>());
}

void UIItemDetail::Explain(const std::string& name, const std::string& caption) {
    auto write = [&](OBJECT_KIND kind, const std::string& text) {
        if (auto object = ObjectOf(kind)) CommonUtil::SetText(object->Get<Label>(), CommonUtil::ReplaceLineBreak(text, true));
    };
    write(OBJECT_KIND::NAME, name);
    write(OBJECT_KIND::CAPTION, caption);
}

template <class Cell, class Record>
void UIItemDetail::FillCell(const Shared<Record>& record, bool isTouchable) {
    auto cell = m_Icon->Get<Cell>();
    if (!cell) return;
    cell->SetUpCell(record);
    if (!isTouchable) cell->SetEnable(false);
}

Shared<ItemCellData> UIItemDetail::NewItemRecord(bool isCountShown) const {
    auto record = Shared<ItemCellData>::Make();
    record->m_Count = m_DispData->m_Count;
    record->SetPartsView(ItemCellData::IconPartsKind::Count, isCountShown);
    return record;
}

void UIItemDetail::IconSetup() {
    auto& data = *m_DispData;
    switch (data.m_IconType) {
        case RewardType::Currency:
        case RewardType::Gold: {
            auto record = NewItemRecord(true);
            record->m_RewardType = data.m_IconType;
            record->m_TextDispType = CellCountType::ACQUISITION;
            FillCell<UIItemScrollCell>(record, false);
            if (data.m_IconType == RewardType::Currency)
                Explain("ゲルダストーン", "マーケットやショップで使える希少な鉱石。\n怪獣や一部の貴重な素材を\n購入するために使用する。");
            else Explain("ゴールド", "ショップやラボで使用する通貨。\n主にクエストのクリア報酬として獲得可能。");
            break;
        }
        case RewardType::Item: {
            if (!data.m_Item) return;
            auto record = NewItemRecord(false);
            record->m_ItemParam = data.m_Item;
            FillCell<UIItemScrollCell>(record, false);
            Explain(data.m_Item->m_Name, data.m_Item->m_Info);
            break;
        }
        case RewardType::Dna: {
            if (!data.m_CharaParam) return;
            auto record = Shared<DnaCellData>::Make();
            record->m_CharaData = Shared<CharaData>::Make(data.m_CharaParam);
            record->m_IconPartsView[Idx(DnaCellData::IconPartsKind::Count)] = false;
            record->m_Count = data.m_Count;
            FillCell<UIDnaScrollCell>(record, true);
            bool isDna = data.m_CharaParam->m_SpAttackKind == SpAttackKind::Default;
            Explain(data.m_CharaParam->m_Name, isDna ? "怪獣固有のDNA。\n進化や生成に使用する。"
                                                     : "ゲルダ必殺技のピース。\n一定量集めると\nゲルダ必殺技を生成できる。");
            break;
        }
        case RewardType::DioramaItem: {
            if (!data.m_DioramaItem) return;
            auto record = Shared<DioramaItemCellData>::Make();
            record->m_DioramaItem = data.m_DioramaItem;
            record->m_ItemNum = static_cast<int>(std::min<u64>(data.m_Count, INT32_MAX));
            FillCell<UIDioramaItemCell>(record, true);
            Explain(data.m_DioramaItem->m_Name, "ジオラマで使用するアイテム。");
            break;
        }
        case RewardType::DioramaProduct: {
            if (!data.m_DioramaProduct) return;
            auto record = Shared<DioramaShopRewardCellData>::Make();
            record->m_Product = data.m_DioramaProduct;
            record->m_Count = data.m_Count;
            FillCell<UIDioramaShopRewardCell>(record, true);
            Explain(data.m_DioramaProduct->m_Name, "ジオラマで使用するアイテム。");
            break;
        }
        case RewardType::SkillSeed: {
            if (!data.m_EggSeedParam) return;
            auto record = NewItemRecord(true);
            record->m_SkillSeedItem = Shared<SkillSeedItem>::Make();
            record->m_SkillSeedItem->m_SkillSeedParam = data.m_EggSeedParam;
            FillCell<UIItemScrollCell>(record, false);
            Explain(data.m_EggSeedParam->m_Name, data.m_EggSeedParam->m_Info);
            break;
        }
        case RewardType::BlankEgg: {
            if (!data.m_BlankEggParam) return;
            auto record = Shared<UIEggBlankCellData>::Make();
            record->m_BlankEggParam = data.m_BlankEggParam;
            record->m_Count = data.m_Count;
            record->SetPartsView(UIEggBlankCellData::IconPartsKind::Count, true);
            FillCell<UIBlankEggCell>(record, false);
            Explain(data.m_BlankEggParam->m_Name, "スキルエッグデバイスに必要なアイテム。");
            break;
        }
        default: Log::Error("未対応なRewardType:", data.m_IconType);
    }
}

// ---- The player's skill seeds

void UIItemDetail::OnClickSkillSeedList() {
    if (m_IsOpenSkillSeedList) return;
    PlaySE(SYSTEM_SE::SELECT);
    m_IsOpenSkillSeedList = true;
    StartRoutine(OpenSkillSeedList());
}

engine::Routine UIItemDetail::OpenSkillSeedList() {
    auto* net = GameNetworkMgr::I();
    net->RequestHatchSkillSeedList();
    if (!co_await net->WaitReply()) {
        m_IsOpenSkillSeedList = false;
        co_return;
    }
    m_SkillSeedList = SimpleComponent<UISkillSeedScrollWindow>::Make();
    co_await m_SkillSeedList->LoadAsyncWait("UI/Common/Window/pfb_ui_Window_ItemScroll_01", &Owner());
    m_SkillSeedList->SetActive(true);
    if (m_SkillSeedList->Ctrl()) m_SkillSeedList->Ctrl()->InWindow();
    while (m_SkillSeedList->Ctrl() && !m_SkillSeedList->Ctrl()->IsClick()) co_await engine::NextFrame();
    PlaySE(SYSTEM_SE::CANCEL);
    m_SkillSeedList->Dispose();
    m_IsOpenSkillSeedList = false;
}

}  // namespace OutGame

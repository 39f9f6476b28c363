#include "outgame/UIMainTopParts.h"

#include "core/Global.h"
#include "masterdata/DBUserRank.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"

using engine::Ref;
using engine::SceneObject;
using UICommon::UIItemBoard;
using UICommon::UITextCtrl;
using UICommon::UITextFraction;

namespace UICommon {

DESCRIBE(UIMainTopPartsBtn) {
    FIELD(ref_PlusBtn);
    FIELD(ref_PlusHit).On(".");
    FIELD(ref_SubObjs);
}

void UIMainTopPartsBtn::SetPlusValid(bool is_valid) {
    if (!ref_PlusBtn || !ref_PlusHit) return;
    ref_PlusBtn->SetActive(is_valid);
    ref_PlusHit->TakesTouches = is_valid;
}
void UIMainTopPartsBtn::DispSubObjs(bool is_disp) {
    for (auto& object : ref_SubObjs)
        if (object) object->SetActive(is_disp);
}

}  // namespace UICommon

namespace OutGame {
namespace {

Ref<SceneObject> EntryOf(const List<Ref<SceneObject>>& list, int index) {
    return index >= 0 && static_cast<size_t>(index) < list.size() ? list[static_cast<size_t>(index)] : Ref<SceneObject>();
}

}  // namespace

// ---- Boxes

DESCRIBE(UISubPartsBase) {}

void UISubPartsBase::OnCreate() {
    Base::OnCreate();
    prop_IsInputValid(true);
    SetupButton();
}
void UISubPartsBase::SetupTextCtrl(const Ref<UITextCtrl>& text, const std::string& value) {
    if (text) text->SetText(value);
}
void UISubPartsBase::SetupTextFraction(const Ref<UITextFraction>& text, u64 count) {
    if (text) text->Init(LowInt(count));
}
void UISubPartsBase::SetupTextFraction(const Ref<UITextFraction>& text, u64 count, u64 max) {
    if (text) text->Init(LowInt(count), LowInt(max));
}

DESCRIBE(UIMainTopSubParts) {
    FIELD(ref_BtnList)
        .Entries<OutGameDef::TOP_SUB_PARTS_KIND>()
        .Only<UICommon::UIMainTopPartsBtn>()
        .With<UITextCtrl>({"CURRENCY", "GOLD", "MARKET_PASS", "VOSSAKS_COIN", "STAMINA"})
        .With<UITextFraction>({"STAMINA", "DNA_QP", "FACTOR_QP"})
        .With<UIItemBoard>({"TRADE_ITEM_01", "TRADE_ITEM_02", "TRADE_ITEM_03"});
    FIELD(m_SortBtn);
}

template <class T>
Ref<T> UIMainTopSubParts::TextOf(KIND kind) const {
    auto box = EntryOf(ref_BtnList, Idx(kind));
    return box ? box->Get<T>() : Ref<T>();
}

void UIMainTopSubParts::OnCreate() {
    Base::OnCreate();
    m_CurrencyText = TextOf<UITextCtrl>(KIND::CURRENCY);
    m_GoldText = TextOf<UITextCtrl>(KIND::GOLD);
    m_MarketPassText = TextOf<UITextCtrl>(KIND::MARKET_PASS);
    m_VossaksCoinText = TextOf<UITextCtrl>(KIND::VOSSAKS_COIN);
    m_StaminaText = TextOf<UITextFraction>(KIND::STAMINA);
    m_DnaQpText = TextOf<UITextFraction>(KIND::DNA_QP);
    m_FactorQpText = TextOf<UITextFraction>(KIND::FACTOR_QP);
    m_StaminaTime = TextOf<UITextCtrl>(KIND::STAMINA);
    m_TradeBoards.clear();
    for (KIND kind : {KIND::TRADE_ITEM_01, KIND::TRADE_ITEM_02, KIND::TRADE_ITEM_03})
        if (auto board = TextOf<UIItemBoard>(kind)) {
            board->ChangeStencel(Idx(OutGameDef::StencilLayer::MenuTopItemBoard));
            m_TradeBoards.push_back(board);
        }
}

Ref<UICommon::UIMainTopPartsBtn> UIMainTopSubParts::BoxBtn(int index) const {
    auto box = EntryOf(ref_BtnList, index);
    return box ? box->Get<UICommon::UIMainTopPartsBtn>() : Ref<UICommon::UIMainTopPartsBtn>();
}
void UIMainTopSubParts::SetDispParts(KIND kind, bool is_disp) { Show(EntryOf(ref_BtnList, Idx(kind)), is_disp); }
void UIMainTopSubParts::SetDispSubObjs(KIND kind, bool is_disp) {
    if (auto btn = BoxBtn(Idx(kind))) btn->DispSubObjs(is_disp);
}
void UIMainTopSubParts::SetPlusBtnValid(int index, bool is_valid) {
    if (auto btn = BoxBtn(index)) btn->SetPlusValid(is_valid);
}
void UIMainTopSubParts::SetPlusBtnAllValid(bool is_valid) {
    for (int i = 0; i < Idx(KIND::NUM); ++i) SetPlusBtnValid(i, is_valid);
}
void UIMainTopSubParts::SetDispSortBtn(bool is_disp) {
    if (m_SortBtn) m_SortBtn->Owner().SetActive(is_disp);
}

void UIMainTopSubParts::SetCurrency(u64 num) { SetupTextCtrl(m_CurrencyText, Global::GetDispCurrencyMaxIfExceed(num)); }
void UIMainTopSubParts::SetGold(u64 num) { SetupTextCtrl(m_GoldText, Global::GetDispGoldMaxIfExceed(num)); }
void UIMainTopSubParts::SetVossaksCoin(u64 num) { SetupTextCtrl(m_VossaksCoinText, Global::GetDispVossaksCoinMaxIfExceed(num)); }
void UIMainTopSubParts::SetMarketPass(u64 num) { SetupTextCtrl(m_MarketPassText, num); }
void UIMainTopSubParts::SetStamina(u64 num) { SetupTextFraction(m_StaminaText, Global::GetDispStaminaMaxIfExceed(num)); }
void UIMainTopSubParts::SetStamina(u64 num, u64 max) {
    SetupTextFraction(m_StaminaText, Global::GetDispStaminaMaxIfExceed(num), Global::GetDispStaminaMaxIfExceed(max));
}
void UIMainTopSubParts::SetQp(const Ref<UITextFraction>& text, u64 num, u64 max) {
    if (text) text->SetColorCount(num > max ? engine::Color{1, 0.92156863f, 0.015686275f, 1} : engine::Color{1, 1, 1, 1});
    SetupTextFraction(text, Global::GetDispDnaQuestValueMaxIfExceed(num), Global::GetDispDnaQuestLimitMaxIfExceed(max));
}
void UIMainTopSubParts::SetStaminaRecoveryTime(int min, int sec) {
    SetStaminaRecoveryTime(std::to_string(min) + (sec < 10 ? ":0" : ":") + std::to_string(sec));
}
void UIMainTopSubParts::SetStaminaRecoveryTime(const std::string& time) { SetupTextCtrl(m_StaminaTime, time); }
void UIMainTopSubParts::SetTradeItems(const List<Shared<UIItemBoard::DispData>>& dispDatas) {
    if (dispDatas.IsNone()) return;
    for (size_t i = 0; i < m_TradeBoards.size(); ++i) {
        m_TradeBoards[i]->Owner().SetActive(i < dispDatas.size());
        if (i < dispDatas.size()) m_TradeBoards[i]->Init(dispDatas[i], true);
    }
}
void UIMainTopSubParts::SetValue(const MainDispValue& value) {
    SetCurrency(value.m_Currency);
    SetGold(value.m_Gold);
    SetStamina(value.m_StaminaNum, value.m_StaminaMax);
    SetDnaQp(value.m_DnaQpNum, value.m_DnaQpMax);
    SetFactorQp(value.m_FactorQpNum, value.m_FactorQpMax);
    SetVossaksCoin(value.m_VossaksCoin);
}

DESCRIBE(UIMainTopSubPartsUser) {
    FIELD(ref_UserObjList)
        .Entries<UIMainTopSubPartsUser::PARTS_KIND>()
        .With<UITextCtrl>({"NAME", "RANK", "EXP_NUM"})
        .With<UICommon::UIGauge>({"EXP_GAUGE"});
}

void UIMainTopSubPartsUser::OnCreate() {
    Base::OnCreate();
    auto part = [this](PARTS_KIND kind) { return EntryOf(ref_UserObjList, Idx(kind)); };
    if (auto o = part(PARTS_KIND::NAME)) m_UserName = o->Get<UITextCtrl>();
    if (auto o = part(PARTS_KIND::RANK)) m_UserRank = o->Get<UITextCtrl>();
    if (auto o = part(PARTS_KIND::EXP_NUM)) m_ExpNext = o->Get<UITextCtrl>();
    if (auto o = part(PARTS_KIND::EXP_GAUGE)) m_GaugeExp = o->Get<UICommon::UIGauge>();
}
void UIMainTopSubPartsUser::SetUserRank(int num) {
    int rankMax = static_cast<int>(GameDataMgr::I()->GetDBConstVlaue(ConstCategory::UserRankMax));
    SetupTextCtrl(m_UserRank, std::to_string(std::min(num, rankMax)));
}
void UIMainTopSubPartsUser::SetUserExp(int nowRank, u64 nowUserExp) {
    auto progress = DB::UserRankProgress::Of(static_cast<u32>(std::max(nowRank, 0)), nowUserExp);
    SetupTextCtrl(m_ExpNext, Global::GetDispNextExpMaxIfExceed(progress.m_NeedExp));
    if (m_GaugeExp) m_GaugeExp->Init(static_cast<float>(progress.m_Exp), static_cast<float>(std::max<u64>(progress.m_MaxExp, 1)), 0);
}

// ---- The bar

DESCRIBE(UIMainTopParts) {
    FIELD(ref_UIObjList).Entries<UIMainTopParts::DISP_TYPE>().Each<UIMainTopSubParts>();
    FIELD(ref_SubParts).Entries<UIMainTopParts::SUB_PARTS_KIND>();
}

void UIMainTopParts::OnCreate() {
    Base::OnCreate();
    m_SwitchingDisp = true;
    DispObject(Idx(DISP_TYPE::ALL), true);
    if (auto part = GetParts(Idx(DISP_TYPE::ALL))) m_PartsHdl = part->Get<UIMainTopSubParts>();
}
void UIMainTopParts::DispGroup(bool isFrame, bool isBoxes) {
    Show(EntryOf(ref_SubParts, Idx(SUB_PARTS_KIND::RETURN)), isFrame);
    Show(EntryOf(ref_SubParts, Idx(SUB_PARTS_KIND::BG)), isFrame);
    DispSubParts(isBoxes);
}
void UIMainTopParts::DispSubParts(bool is_disp) {
    if (m_PartsHdl) m_PartsHdl->SetDisp(is_disp);
    else DispObject(0, is_disp && m_Type == DISP_TYPE::ALL);
}
void UIMainTopParts::DispSubPartsSort(bool is_disp) {
    if (m_PartsHdl) m_PartsHdl->SetDispSortBtn(is_disp);
}
void UIMainTopParts::SetValue(const MainDispValue& value) {
    if (m_PartsHdl) m_PartsHdl->SetValue(value);
}

DESCRIBE(UIMainSwitchParts) { FIELD(ref_UIObjList).Entries<UIMainSwitchParts::DISP_TYPE>(); }

void UIMainSwitchParts::OnCreate() {
    Base::OnCreate();
    m_SwitchingDisp = true;
    DispObject(DISP_TYPE::AP);
}
void UIMainSwitchParts::DispObject(DISP_TYPE type) {
    if (Idx(type) < 0 || Idx(type) >= Idx(DISP_TYPE::NUM)) return;
    m_Type = type;
    Base::DispObject(Idx(type), true);
}

}  // namespace OutGame

#include "outgame/UIMainBottomParts.h"

#include "core/GameUtil.h"
#include "core/Global.h"
#include "masterdata/enums/ConstCategory.h"
#include "ui/base/UIOutGameBase.h"

using engine::Ref;
using UICommon::UIOutGameBtnBase;
using UICommon::UITextCtrl;
using UICommon::UITextFraction;

namespace OutGame {

// ---- The panel

DESCRIBE(UIMainBottomPreResult) {
    FIELD(ref_UIObjs)
        .Entries<UIMainBottomPreResult::UI_KIND>()
        .With<UITextCtrl>({"CRNT_LV", "RESULT_LV", "FUND_LABEL", "FUND_NUM", "SHELL_NUM"})
        .With<UITextFraction>({"SELECT_COUNT"});
    FIELD(ref_UIParts).Entries({"GROUP_LV", "GROUP_FUND", "GROUP_SELECT_COUNT", "GROUP_SHELL"});
}

void UIMainBottomPreResult::SetText(UI_KIND kind, const std::string& text) {
    auto i = static_cast<size_t>(Idx(kind));
    if (i >= ref_UIObjs.size() || !ref_UIObjs[i]) return;
    if (auto label = ref_UIObjs[i]->Get<UITextCtrl>()) label->SetText(text);
}
void UIMainBottomPreResult::SetDispParts(UI_PARTS parts, bool is_disp) {
    auto i = static_cast<size_t>(Idx(parts));
    if (i < ref_UIParts.size() && ref_UIParts[i]) ref_UIParts[i]->SetActive(is_disp);
}
void UIMainBottomPreResult::SetTypeFundLabel(USE_TYPE type) { SetText(UI_KIND::FUND_LABEL, type == USE_TYPE::COST ? "費用" : "獲得"); }
void UIMainBottomPreResult::SetFundNum(u64 num) { SetText(UI_KIND::FUND_NUM, std::to_string(Global::GetDispGoldMaxIfExceed(num))); }
void UIMainBottomPreResult::SetShellNum(u64 num) { SetText(UI_KIND::SHELL_NUM, std::to_string(Global::GetDispItemCountMaxIfExceed(num))); }
void UIMainBottomPreResult::SetSelectCount(int num, int max) {
    auto i = static_cast<size_t>(Idx(UI_KIND::SELECT_COUNT));
    if (i >= ref_UIObjs.size() || !ref_UIObjs[i]) return;
    if (auto text = ref_UIObjs[i]->Get<UITextFraction>()) text->Init(num, max);
}

// ---- The bar

DESCRIBE(UIMainBottomParts) {
    FIELD(ref_UIObjList)
        .Entries<UIMainBottomParts::DISP_TYPE>()
        .With<UITextCtrl>({"TELOP_SCROLL"})
        .With<UIMainBottomPreResult>({"PRE_RESULT"})
        .With<UICommon::UIOutGameBtn>({"HOME_BUTTON", "LABO_DECIDE_BUTTON", "SUPPORT_DECIDE_BUTTON", "TO_TITLE", "BUNDLE_WINDOW_BUTTON"});
    FIELD(ref_ScrollBg);
}

void UIMainBottomParts::OnCreate() {
    Base::OnCreate();
    m_SwitchingDisp = false;
    DispInit();
    if (auto panel = GetParts(Idx(DISP_TYPE::PRE_RESULT))) m_PreResult = panel->Get<UIMainBottomPreResult>();
}
void UIMainBottomParts::DispInit() {
    for (int i = 0; i < Idx(DISP_TYPE::NUM); ++i) DispObject(i, i == Idx(DISP_TYPE::BG) || i == Idx(DISP_TYPE::HOME_BUTTON));
}

void UIMainBottomParts::DispMode(DISP_MODE mode) {
    using enum DISP_TYPE;
    constexpr int Same = -1;  // leaves it as it is
    auto bit = [](auto... parts) { return ((1 << Idx(parts)) | ...); };
    const int base = bit(BG, HOME_BUTTON), labo = base | bit(PRE_RESULT, LABO_DECIDE_BUTTON);
    auto shell = [] { return GameUtil::I()->IsDevelopMode(false, ConstCategory::OpenEggEdit); };
    struct Layout {
        int bar;
        int parts;  // a bit each
        int panel = Same, level = Same, fund = Same, shell = Same;
        UIMainBottomPreResult::USE_TYPE label = UIMainBottomPreResult::USE_TYPE::NONE;
    } layout;
    using Use = UIMainBottomPreResult::USE_TYPE;
    switch (mode) {
        case DISP_MODE::OFF: layout = {Same, base}; break;
        case DISP_MODE::DEFAULT: layout = {true, base}; break;
        case DISP_MODE::LABO_TOP_COM: layout = {true, labo, false, true, true, false, Use::COST}; break;
        case DISP_MODE::LABO_MIX: layout = {true, labo, true, true, true, false, Use::COST}; break;
        case DISP_MODE::LABO_EXTRACTION: layout = {true, labo, true, false, false, false}; break;
        case DISP_MODE::LABO_SALE: layout = {true, labo, true, false, true, shell(), Use::AQUIRE}; break;
        case DISP_MODE::BUNDLE_WINDOW: layout = {true, labo | bit(BUNDLE_WINDOW_BUTTON), false, false, true, shell(), Use::AQUIRE}; break;
        case DISP_MODE::TEAM_EDIT: layout = {false, Same}; break;
        case DISP_MODE::TEAM_SELECT: layout = {true, base | bit(SUPPORT_DECIDE_BUTTON)}; break;
        case DISP_MODE::EVENT_TELOP: layout = {Same, base | bit(TELOP_SCROLL)}; break;
        case DISP_MODE::MENU: layout = {Same, base | bit(TO_TITLE)}; break;
        default: return;
    }
    if (layout.bar != Same) Disp(layout.bar != 0);
    if (layout.parts != Same)
        for (int i = 0; i < Idx(DISP_TYPE::NUM); ++i) DispObject(i, (layout.parts >> i & 1) != 0);
    if (!m_PreResult || layout.panel == Same) return;
    m_PreResult->SetDisp(layout.panel != 0);
    m_PreResult->SetDispParts(UIMainBottomPreResult::UI_PARTS::LV, layout.level != 0);
    m_PreResult->SetDispParts(UIMainBottomPreResult::UI_PARTS::FUND, layout.fund != 0);
    m_PreResult->SetDispParts(UIMainBottomPreResult::UI_PARTS::SHELL, layout.shell != 0);
    if (layout.label != Use::NONE) m_PreResult->SetTypeFundLabel(layout.label);
}

void UIMainBottomParts::SetTelopText(const std::string& text, DISP_POS dispPos) {
    if (auto telop = GetParts(Idx(DISP_TYPE::TELOP_SCROLL)))
        if (auto label = telop->Get<UITextCtrl>()) label->SetText(text);
    if (ref_ScrollBg && Idx(dispPos) >= 0 && Idx(dispPos) < Idx(DISP_POS::NUM))
        ref_ScrollBg->Place().SetLocalPosition({dispPos == DISP_POS::LABO_MIX ? -285.f : 0.f, -4, 0});
}
void UIMainBottomParts::BtnEnable(DISP_TYPE type, bool is_enable) {
    if (auto part = GetParts(Idx(type)))
        if (auto btn = part->Get<UIOutGameBtnBase>()) btn->SetEnable(is_enable);
}
void UIMainBottomParts::SetDecideBtnText(const std::string& text) {
    if (auto part = GetParts(Idx(DISP_TYPE::LABO_DECIDE_BUTTON)))
        if (auto btn = part->Get<UIOutGameBtnBase>()) btn->SetText(text);
}

}  // namespace OutGame

#include "labo/board/UILaboBoardElementWindow.h"

#include "collection/UIKaijuListCell.h"
#include "core/SystemSE.h"
#include "engine/Animator.h"
#include "engine/TextUtil.h"
#include "masterdata/DBBoard.h"
#include "outgame/OutGameDef.h"
#include "player/UserParam.h"
#include "ui/base/Show.h"
#include "ui/widgets/UITextCtrl.h"
#include "units/CharaParameterBoard.h"

using engine::Ref;
using OutGameDef::FoctorPriorityKind;
using UICommon::UITextCtrl;
using User::UserParam;

namespace OutGame {
namespace {

constexpr u64 RarityMax = 6;

void WriteNeed(const Ref<UITextCtrl>& text, u64 need, bool isShort) {
    Write(text, need);
    if (text) text->ChangeColor(isShort ? UITextCtrl::TEXT_COLOR::RED : UITextCtrl::TEXT_COLOR::DEFAULT);
}

}  // namespace

DESCRIBE(UILaboBoardElementWindow) {
    FIELD(m_UITextParamName);
    FIELD(m_UITextParamValue);
    FIELD(m_UITexNeedGold);
}

void UILaboBoardElementWindow::SetupDisplay(const Shared<User::UserCharaData>& charaData, Row<DB::DBBoardElement> element,
                                            u64 freeElementId, const Shared<User::UserCharaData>& material) {
    m_CharaData = charaData;
    m_Element = element;
    m_Choice.freeElementId = freeElementId;
    m_Choice.material = material;
    Text name = "", value = "";
    OutGameDef::GetBoardReleaseElementText(name, value, element, freeElementId);
    Write(m_UITextParamName, name.Value());
    Write(m_UITextParamValue, value.Value());
    ShowPlan();
}
void UILaboBoardElementWindow::ShowPlan() {
    m_Plan = Labo::PlanElement(*m_CharaData, *m_Element, m_Choice);
    Show(m_UITexNeedGold, m_Plan.Gold() > 0);
    WriteNeed(m_UITexNeedGold, m_Plan.Gold(), m_Plan.Gold() > UserParam::I()->Gold());
    SetOkEnable(m_Plan.IsPayable());
    ShowPrice();
}

// ---- Factors

DESCRIBE(UILaboBoardElementReleaseWindow) {
    FIELD(ref_BtnList).Entries({"Cancel", "Ok", "Focter", "AllPurpose"}).With<engine::Animator>({"Focter", "AllPurpose"});
    FIELD(m_UITextNeedFocter);
    FIELD(m_UITexPossessionFocter);
    FIELD(m_UITextUseFocter);
    FIELD(m_UITextPossessionAllPurpose);
    FIELD(m_UITextUseAllPurpose);
}
void UILaboBoardElementReleaseWindow::ShowPrice() {
    auto& use = m_Plan.factors;
    Write(m_UITexPossessionFocter, m_CharaData->CharaBoard() ? m_CharaData->CharaBoard()->Factor() : 0);
    Write(m_UITextPossessionAllPurpose, UserParam::I()->AllPurposeFactor());
    Write(m_UITextUseFocter, use.own);
    Write(m_UITextUseAllPurpose, use.allPurpose);
    WriteNeed(m_UITextNeedFocter, m_Element->m_NeedNum1, use.own + use.allPurpose < m_Element->m_NeedNum1);
    for (int i : {0, 1}) ShowChosen(i + FirstChoice, i == Idx(m_Choice.first));
}
void UILaboBoardElementReleaseWindow::SetSelectBtn(int index) {
    if (index < FirstChoice) return Base::SetSelectBtn(index);
    PlaySE(SYSTEM_SE::SELECT);
    m_Choice.first = static_cast<FoctorPriorityKind>(index - FirstChoice);
    ShowPlan();
}

// ---- A kaiju

DESCRIBE(UILaboBoardElementReleaseCharaWindow) {
    FIELD(ref_BtnList).Entries({"Cancel", "Ok", "CharaSelect"});
    FIELD(m_UITextInfo).Text("[num]");
    FIELD(m_IconPos);
    FIELD(m_SelectObj);
    FIELD(m_UIKaijuCellBase).Template();
}
void UILaboBoardElementReleaseCharaWindow::ShowPrice() {
    u64 rarity = m_Element->m_ReferenceValue1;
    if (m_UITextInfo)
        m_UITextInfo->SetText(engine::ReplaceAll(m_UITextInfo->DefaultMainText(), "[num]", Str(rarity, rarity < RarityMax ? "以上" : "")));
    Show(m_SelectObj, !m_Choice.material);
    ShowKaijuIcon(m_Cell, m_UIKaijuCellBase, m_IconPos, m_Choice.material);
    if (m_Cell) m_Cell->SetEnable(false);
}

// ---- An item

DESCRIBE(UILaboBoardElementReleaseItemWindow) { FIELD(m_Content); }
void UILaboBoardElementReleaseItemWindow::ShowPrice() {
    bool isItem = m_Element->m_CostType1 == BoardCostType::Item;
    Show(m_Content, isItem);
    if (isItem) m_Content->Init(m_Plan.needs.front());
}

}  // namespace OutGame

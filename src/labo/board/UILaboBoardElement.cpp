#include "labo/board/UILaboBoardElement.h"

#include "core/ByName.h"
#include "engine/AltText.h"
#include "engine/Animator.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "outgame/OutGameDef.h"
#include "ui/base/Show.h"
#include "ui/widgets/UIIcon.h"
#include "ui/widgets/UITextCtrl.h"
#include "units/CharaParameterBoard.h"

using engine::AltText;

namespace OutGame {

DESCRIBE(UILaboBoardElementBase) {
    d.Needs<engine::Animator>();
    FIELD(ref_BtnList).Entries({"ELEMENT"});
    FIELD(m_UINameTop).Inside("ELEMENT");
    FIELD(m_UINameUnder).Inside("ELEMENT");
    FIELD(m_UISelectObj).Inside("ELEMENT").Hidden();
    FIELD(m_UISelectReleaseObj).Inside("ELEMENT").Hidden();
}
DESCRIBE(UILaboBoardElement) { FIELD(m_UIIcon); }
DESCRIBE(UILaboBoardFreeElement) {}
DESCRIBE(UILaboBoardKaijuElement) { FIELD(m_UIIcon); }

void UILaboBoardElementBase::InitElement(Row<DB::DBBoardElement> element, const CharaData& kaiju, bool isOpen) {
    m_Element = element;
    m_State = Labo::StateOf(kaiju, *element);
    bool isSelectable = IsSelect() && isOpen;
    Show(m_UISelectObj, isSelectable);
    Show(m_UISelectReleaseObj, isSelectable && IsRelease());
    if (auto button = GetBtnObj(0)) button->Get<UICommon::UIOutGameBtnBase>()->SetEnableInput(isSelectable);
    ShowTexts(kaiju);
    ShowPicture(kaiju);
    if (auto animator = Get<engine::Animator>()) animator->Play(LookOf() + (IsRelease() ? "release" : "lock"));
}

void UILaboBoardElementBase::ShowTexts(const CharaData& kaiju) {
    auto chosen = kaiju.CharaBoard() ? kaiju.CharaBoard()->GetSelectFreeElement(m_Element->m_Id) : nullptr;
    Text name = "", value = "";
    OutGameDef::GetBoardReleaseElementText(name, value, m_Element, chosen ? chosen->m_Id : 0);
    bool isBoth = m_Element->m_ElementType == BoardElementType::NickNameAndSkill_6;
    if (isBoth) name = "ニックネーム", value = "継承6枠目";
    Write(m_UINameTop, name.Value());
    Write(m_UINameUnder, value.Value());
    std::string price = IsRelease() ? "" : Labo::PriceOf(*m_Element);
    m_InWords = Str(name.Value(), ' ', value.Value(), price.empty() ? "" : "  ", price);

    for (auto& label : {m_UINameTop, m_UINameUnder})  // the board's drawing tells all that beside the element's letter
        if (label && !label->Owner().Get<AltText>()) label->Owner().Add<AltText>()->Listed = AltText::LISTED::NOTHING;
    if (m_UISelectReleaseObj)
        AltText::Set(*m_UISelectReleaseObj,
                     Str("選び直し ゲルダストーン ", GameDataMgr::I()->GetDBConstVlaue(ConstCategory::FreeElementResetCost)));
    if (auto button = GetBtnObj(0)) AltText::SetState(*button, IsRelease() ? "解放済み" : IsSelect() ? "" : "未解放");
}

void UILaboBoardElement::ShowPicture(const CharaData&) {
    using enum BoardElementType;
    static constexpr ByName<BoardElementType, const char*> Names = {{None, "00"},
                                                                    {HP, "HP"},
                                                                    {Movability, "MoveRange"},
                                                                    {AttackRange, "AttackRange"},
                                                                    {Attack, "Attack"},
                                                                    {Defense, "Defense"},
                                                                    {HitRate, "HitRate"},
                                                                    {AvoidRate, "Avoid"},
                                                                    {Luck, "Luck"},
                                                                    {AttackSp, "SpAttack"},
                                                                    {Free, "00"},
                                                                    {NickName, "Nickname"},
                                                                    {CommonSKill_6, "Skill"},
                                                                    {NickNameAndSkill_6, "00"}};
    if (auto name = Names.Get(Element()->m_ElementType, nullptr); m_UIIcon && name)
        m_UIIcon->Load(Str("UI/Common/Icon/IconElement/Materials/img_ui_IconElement/img_ui_IconElement_", name), "Not Found:");
}

void UILaboBoardKaijuElement::ShowPicture(const CharaData& kaiju) {
    if (m_UIIcon) m_UIIcon->Load(kaiju.BaseParam()->m_ImagePath_1, "Not Found:");
}
std::string UILaboBoardKaijuElement::LookOf() const { return Element()->m_ReferenceValue1 > 5 ? "6_" : "3_"; }

}  // namespace OutGame

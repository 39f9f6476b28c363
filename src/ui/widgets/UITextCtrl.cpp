#include "ui/widgets/UITextCtrl.h"

#include "ui/base/Show.h"

using engine::Color;
using engine::Label;
using engine::Ref;

namespace UICommon {

// ---- UITextCtrl

DESCRIBE(UITextCtrl) {
    FIELD(Ref_MainText);
    FIELD(Ref_SubTextList);
}

void UITextCtrl::OnCreate() { ReadDefaults(); }
void UITextCtrl::ReadDefaults() {
    if (!Ref_MainText || std::exchange(m_IsGetDefaltColor, true)) return;
    m_MainTextColor = Ref_MainText->Color;
    m_DefaultMainText = Ref_MainText->Text;
    for (auto& sub : Ref_SubTextList) {
        if (!sub) Log::Info("<color=red>UITextCtrl:色変更するサブテキストが空</color>");
        m_SubTextColorList.push_back(sub ? sub->Color : Color());
    }
}

void UITextCtrl::SetText(const std::string& text) {
    ReadDefaults();
    Write(Ref_MainText, text);
}
const std::string& UITextCtrl::DefaultMainText() {
    ReadDefaults();
    return m_DefaultMainText;
}
void UITextCtrl::ChangeTextAnchor(engine::TextAnchor textAnchor) {
    if (Ref_MainText) Ref_MainText->Alignment = textAnchor;
}

void UITextCtrl::ChangeColor(TEXT_COLOR color) {
    static const Color Fixed[] = {{}, {1, 0, 0, 1}, {0, 1, 0, 1}, {1, 0.92156863f, 0.015686275f, 1}};
    if (color <= TEXT_COLOR::NONE || color >= TEXT_COLOR::NUM || !Ref_MainText) return;
    if (color != TEXT_COLOR::DEFAULT) return ChangeColor(Fixed[Idx(color)]);
    ReadDefaults();
    Ref_MainText->Color = m_MainTextColor;
    ChangeColor_Sub();
}
void UITextCtrl::ChangeColor(const Color& color) {
    ReadDefaults();
    if (Ref_MainText) Ref_MainText->Color = color;
    ChangeColor_Sub(color);
}
void UITextCtrl::ChangeColor_Sub() {
    for (size_t i = 0; i < Ref_SubTextList.size() && i < m_SubTextColorList.size(); ++i)
        if (auto& sub = Ref_SubTextList[i]) sub->Color = m_SubTextColorList[i];
}
void UITextCtrl::ChangeColor_Sub(const Color& color) {
    for (auto& sub : Ref_SubTextList)
        if (sub) sub->Color = color;
}

// ---- UITextFraction

DESCRIBE(UITextFraction) {
    FIELD(ref_UIObjList).Entries({"COUNT"}).Each<Label>();
    FIELD(SplitText);
}

void UITextFraction::OnCreate() {
    if (!m_DispValue) Init();
}

Ref<Label> UITextFraction::TextOf(UI_KIND kind) const {
    auto i = static_cast<size_t>(Idx(kind));
    return i < ref_UIObjList.size() && ref_UIObjList[i] ? ref_UIObjList[i]->Get<Label>() : Ref<Label>();
}

void UITextFraction::Show(const std::string& count, const std::string& max) {
    if (auto text = TextOf(UI_KIND::COUNT)) text->Text = IsOneText() ? count + SplitText + max : count;
    if (auto text = TextOf(UI_KIND::MAX)) text->Text = max;
}

void UITextFraction::Init() {
    m_DispValue = Shared<DispValue>::Make();
    Show("-", "-");
    if (!m_DefColors.empty()) return;
    for (UI_KIND kind : {UI_KIND::COUNT, UI_KIND::MAX}) {
        auto text = TextOf(kind);
        m_DefColors.push_back(text ? text->Color : Color());
    }
}
void UITextFraction::Init(int count, int max) {
    if (!m_DispValue) m_DispValue = Shared<DispValue>::Make();
    m_DispValue->m_Max = max;
    Init(count);
}
void UITextFraction::Init(int count) {
    if (!m_DispValue) m_DispValue = Shared<DispValue>::Make();
    m_DispValue->m_Count = count;
    SetupDispData();
}
void UITextFraction::Init(const Shared<DispValue>& value) {
    if (!value) return;
    m_DispValue = value;
    SetupDispData();
}
void UITextFraction::SetupDispData() {
    if (m_DispValue) Show(std::to_string(m_DispValue->m_Count), std::to_string(m_DispValue->m_Max));
    else Init();
}

void UITextFraction::InitColor() {
    if (IsOneText() || m_DefColors.empty()) return;
    SetColorCount(m_DefColors[0]);
    SetColorMax(m_DefColors[1]);
}
void UITextFraction::SetColor(UI_KIND kind, const Color& clr) {
    if (auto text = TextOf(kind)) text->Color = clr;
}

}  // namespace UICommon

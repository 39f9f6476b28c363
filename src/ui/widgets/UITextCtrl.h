// Labels that screens write to: a text with its followers, and a pair of numbers.
#pragma once
#include "engine/Graphics.h"

namespace UICommon {

// A main text, and sub texts (shadows, units) that take its colour.
class UITextCtrl : public engine::Component {
    COMPONENT(UITextCtrl, engine::Component)
    MEMBER_ENUM(TEXT_COLOR, NONE = -1, DEFAULT, RED, GREEN, YELLOW, NUM)

    void SetText(const std::string& text);
    std::string GetMainText() const { return Ref_MainText ? Ref_MainText->Text : std::string(); }
    const std::string& DefaultMainText();  // as the template had it: "[num]回", for instance
    void ChangeColor(TEXT_COLOR color);
    void ChangeColor(const engine::Color& color);
    void ChangeColor_Sub();  // back to their own
    void ChangeColor_Sub(const engine::Color& color);
    void ChangeTextAnchor(engine::TextAnchor textAnchor);
    void OnCreate() override;

    engine::Ref<engine::Label> Ref_MainText;
    List<engine::Ref<engine::Label>> Ref_SubTextList;

private:
    void ReadDefaults();  // before the first change, which may come while the text is still hidden: before its creation hook
    engine::Color m_MainTextColor;
    std::vector<engine::Color> m_SubTextColorList;
    bool m_IsGetDefaltColor = false;
    std::string m_DefaultMainText;
};

// A count and its maximum, in two texts or in one with a separator.
class UITextFraction : public engine::Component {
    COMPONENT(UITextFraction, engine::Component)
    MEMBER_ENUM(UI_KIND, NONE = -1, COUNT, MAX, NUM)
    struct DispValue {
        int m_Count = 0, m_Max = 0;
    };
    void Init();  // shows "-"
    void Init(int count, int max);
    void Init(int count);
    void Init(const Shared<DispValue>& value);  // shares the caller's record
    void SetupDispData();
    void InitColor();
    void SetColorCount(const engine::Color& clr) { SetColor(UI_KIND::COUNT, clr); }
    void SetColorMax(const engine::Color& clr) { SetColor(UI_KIND::MAX, clr); }
    void OnCreate() override;

    List<engine::Ref<engine::SceneObject>> ref_UIObjList;  // by UI_KIND
    std::string SplitText = "/";                           // in a single text

private:
    bool IsOneText() const { return ref_UIObjList.size() == 1 && !SplitText.empty(); }
    engine::Ref<engine::Label> TextOf(UI_KIND kind) const;
    void Show(const std::string& count, const std::string& max);
    void SetColor(UI_KIND kind, const engine::Color& clr);
    Shared<DispValue> m_DispValue;
    std::vector<engine::Color> m_DefColors;
};

}  // namespace UICommon

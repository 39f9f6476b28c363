// An element on a parameter board: its picture, what it brings and what it costs.
#pragma once
#include "labo/rules/Board.h"
#include "ui/base/UIOutGameBase.h"

namespace UICommon {
class UIIcon;
class UITextCtrl;
}  // namespace UICommon

namespace OutGame {

class UILaboBoardElementBase : public UICommon::UIOutGameBase {
    COMPONENT(UILaboBoardElementBase, UICommon::UIOutGameBase)
    void InitElement(Row<DB::DBBoardElement> element, const CharaData& kaiju, bool isOpen);  // on a closed board nothing can be chosen
    bool IsRelease() const { return m_State.isReleased; }
    bool IsSelect() const { return m_State.isSelectable; }
    bool IsReleaseOrSelect() const { return IsRelease() || IsSelect(); }
    Row<DB::DBBoardElement> Element() const { return m_Element; }
    const std::string& InWords() const { return m_InWords; }  // what it brings, and what it costs until it is released

    engine::Ref<UICommon::UITextCtrl> m_UINameTop, m_UINameUnder;
    engine::Ref<engine::SceneObject> m_UISelectObj, m_UISelectReleaseObj;

protected:
    virtual void ShowPicture(const CharaData&) {}
    virtual std::string LookOf() const { return {}; }  // begins the names of its animator's states

private:
    void ShowTexts(const CharaData& kaiju);
    std::string m_InWords;
    Row<DB::DBBoardElement> m_Element;
    Labo::ElementState m_State{};
};

// Raises a parameter, or allows something.
class UILaboBoardElement : public UILaboBoardElementBase {
    COMPONENT(UILaboBoardElement, UILaboBoardElementBase)
    void ShowPicture(const CharaData& kaiju) override;
    engine::Ref<UICommon::UIIcon> m_UIIcon;
};

// The player chooses what it raises.
class UILaboBoardFreeElement : public UILaboBoardElementBase {
    COMPONENT(UILaboBoardFreeElement, UILaboBoardElementBase)
};

// Costs another kaiju of the same kind.
class UILaboBoardKaijuElement : public UILaboBoardElementBase {
    COMPONENT(UILaboBoardKaijuElement, UILaboBoardElementBase)
    void ShowPicture(const CharaData& kaiju) override;
    std::string LookOf() const override;
    engine::Ref<UICommon::UIIcon> m_UIIcon;
};

}  // namespace OutGame

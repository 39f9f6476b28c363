// Turns the chapters of the story: two arrows, the chapter's title, and a dot for each chapter.
#pragma once
#include <array>

#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UITextCtrl.h"

namespace UICommon {
class LineupContent;
}

namespace OutGame {

class UIQuestPageObjButton : public engine::Component {
    COMPONENT(UIQuestPageObjButton, engine::Component)
    MEMBER_ENUM(STATE, NONE = -1, OFF, ON, DISABLE, NUM)
    void SetButtonState(STATE state);
    STATE GetState() const { return m_State; }

    std::array<engine::Ref<engine::SceneObject>, 3> ref_BtnObj;  // by STATE

private:
    STATE m_State = STATE::NONE;
};

class UIQuestPageCtrl : public UICommon::UIOutGameBase {
    COMPONENT(UIQuestPageCtrl, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, LEFT, RIGHT, NUM)
    void SetPages(int count, int openCount);  // the others can't be turned to
    void FocusPage(int page);                 // the first one where that isn't open
    bool DispUpdate();                        // an arrow was pressed; it may have led nowhere
    int GetCrntPage() const { return m_CrntPage; }
    void OnCreate() override;

    engine::Ref<UIQuestPageObjButton> tmpl_PageDot;
    engine::Ref<UICommon::LineupContent> ref_Content;
    engine::Ref<UICommon::UITextCtrl> m_ChapterTitle;

private:
    void AddPage(UIQuestPageObjButton::STATE state);
    bool IsOpen(int page) const;
    void DispChange(int page);
    std::vector<engine::Ref<UIQuestPageObjButton>> m_PageDots;
    int m_CrntPage = 0;
};

}  // namespace OutGame

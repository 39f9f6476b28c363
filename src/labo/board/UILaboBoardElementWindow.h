// The windows that release an element: one for each thing that it can cost.
#pragma once
#include "labo/board/UILaboBoardWindow.h"

namespace OutGame {

class UIKaijuListCell;

class UILaboBoardElementWindow : public UILaboBoardWindow {
    COMPONENT(UILaboBoardElementWindow, UILaboBoardWindow)
    // freeElementId: what was chosen for a free one; material: the kaiju that is given, or none
    void SetupDisplay(const Shared<User::UserCharaData>& charaData, Row<DB::DBBoardElement> element, u64 freeElementId,
                      const Shared<User::UserCharaData>& material);
    const Labo::ElementChoice& Choice() const { return m_Choice; }
    const Labo::ElementPlan& Plan() const { return m_Plan; }
    std::vector<std::string> MaterialNames() const { return Labo::MaterialNames(*m_Element, m_Choice, m_Plan); }
    engine::Ref<UICommon::UITextCtrl> m_UITextParamName, m_UITextParamValue, m_UITexNeedGold;

protected:
    void ShowPlan();
    virtual void ShowPrice() {}
    Shared<User::UserCharaData> m_CharaData;
    Row<DB::DBBoardElement> m_Element;
    Labo::ElementChoice m_Choice;
    Labo::ElementPlan m_Plan;
};

// Strengthening factors: those of the kaiju, or the ones that fit all, come first.
class UILaboBoardElementReleaseWindow : public UILaboBoardElementWindow {
    COMPONENT(UILaboBoardElementReleaseWindow, UILaboBoardElementWindow)
    void SetSelectBtn(int index) override;
    void ShowPrice() override;
    engine::Ref<UICommon::UITextCtrl> m_UITextNeedFocter, m_UITexPossessionFocter, m_UITextUseFocter, m_UITextPossessionAllPurpose,
        m_UITextUseAllPurpose;
};

// Another kaiju of the same kind.
class UILaboBoardElementReleaseCharaWindow : public UILaboBoardElementWindow {
    COMPONENT(UILaboBoardElementReleaseCharaWindow, UILaboBoardElementWindow)
    void ShowPrice() override;
    engine::Ref<UICommon::UITextCtrl> m_UITextInfo;
    engine::Ref<engine::SceneObject> m_IconPos, m_SelectObj;
    engine::Ref<UIKaijuListCell> m_UIKaijuCellBase;

private:
    engine::Ref<UIKaijuListCell> m_Cell;
};

// An item, or gold alone.
class UILaboBoardElementReleaseItemWindow : public UILaboBoardElementWindow {
    COMPONENT(UILaboBoardElementReleaseItemWindow, UILaboBoardElementWindow)
    void ShowPrice() override;
    engine::Ref<UILaboBoardCost> m_Content;
};

}  // namespace OutGame

// Shows the parameter boards of a kaiju, one at a time.
#pragma once
#include "assets/SimpleComponent.h"
#include "ui/base/UITabBar.h"
#include "ui/base/UIWindowBase.h"

class CharaData;
namespace OutGame {
class UILaboBoardPanel;
}

namespace UIDetail {

ENUM(BoardTab, Board_1 = 0, Board_2, Board_3, Num)

class UIBoardTabs : public UICommon::UITabBar<BoardTab> {
    COMPONENT(UIBoardTabs, UICommon::UITabBar<BoardTab>)
};

class UIParameterBoardWindow : public UICommon::UIWindowBase {
    COMPONENT(UIParameterBoardWindow, UICommon::UIWindowBase)
    engine::Routine Load();  // the board, before the window opens
    void Open(const Shared<CharaData>& charaData);
    void OnFrame() override;
    void OnDestroy() override;

    engine::Ref<UIBoardTabs> ref_UIPageBtns;
    engine::Ref<engine::SceneObject> ref_UIBoardAttach;

private:
    void ShowBoard();
    std::shared_ptr<SimpleComponent<OutGame::UILaboBoardPanel>> m_Board;
    Shared<CharaData> m_CharaData;
};

}  // namespace UIDetail

// One of a kaiju's parameter boards: its elements, and the lines that lead from one to the next.
#pragma once
#include <map>

#include "engine/Animator.h"
#include "labo/board/UILaboBoardElement.h"
#include "units/Point2.h"

namespace OutGame {

// A cell of the board, with the lines that begin there.
class UILaboBoardElementPos : public engine::Component {
    COMPONENT(UILaboBoardElementPos, engine::Component)
    GridMap::Point2 m_Pos;
    void ResetLine();
    void InitLine(const DB::DBBoardElement& next, bool isReleaseOrSelect);
    engine::Ref<engine::SceneObject> m_ElementAttach;
    engine::Ref<engine::Animator> m_LineObjV, m_LineObjW;

private:
    std::map<int, engine::Ref<engine::Animator>> m_FirstLines;  // of the first cell: by the row that they lead to
};

class UILaboBoardPanel : public UICommon::UIOutGameBase {
    COMPONENT(UILaboBoardPanel, UICommon::UIOutGameBase)
    void InitPanel(const Shared<CharaData>& charaData, int boardNo, bool isOpen);
    bool IsClickElement();
    engine::Ref<UILaboBoardElementBase> SelectUILaboBoaradElement() const;  // the one tapped last, or none

    engine::Ref<engine::SceneObject> m_Overview;  // the board in words
    engine::Ref<UILaboBoardElementPos> m_ElementPosBase;
    engine::Ref<UILaboBoardElement> m_UIElementBase;
    engine::Ref<UILaboBoardFreeElement> m_UIFreeElementBase;
    engine::Ref<UILaboBoardKaijuElement> m_UIKaijuElementBase;

private:
    engine::Ref<UILaboBoardElementPos> PosOf(const DB::DBBoardElement& element);
    engine::Ref<UILaboBoardElementBase> MakeElement(const DB::DBBoardElement& element,
                                                    const engine::Ref<engine::SceneObject>& parent) const;
    std::map<std::pair<int, int>, engine::Ref<UILaboBoardElementPos>> m_ElementPosDic;
    std::vector<engine::Ref<UILaboBoardElementBase>> m_UIElements;
    int m_SelectIdx = -1;
};

}  // namespace OutGame

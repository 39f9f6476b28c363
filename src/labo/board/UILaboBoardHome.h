// The kaiju beside its parameter boards: its values, what it has to pay with, and the tabs of the boards.
#pragma once
#include <array>

#include "ui/base/UITabBar.h"

class CharaData;
enum class BoardParameterType : int;
namespace DB {
struct DBBoardElement;
struct DBFreeElement;
}  // namespace DB
namespace UICommon {
class UITextCtrl;
}

namespace OutGame {

class UIKaijuListCell;

ENUM(LaboBoardBtn, NONE = -1, Board_1, Board_2, Board_3, CharaChange, NickName, BoardRelease, CharaDetail, FactorShop, NUM)
ENUM(LaboBoardParam, HP = 0, Movability, AttackRange, Attack, DefenseShort, DefenseLong, AttackSp, HitRate, AvoidRate, Luck, Num)

class UILaboBoardHome : public UICommon::UITabBar<LaboBoardBtn> {
    COMPONENT(UILaboBoardHome, UICommon::UITabBar<LaboBoardBtn>)
    void InitBoard(const Shared<CharaData>& charaData, int boardNo);
    // How the kaiju's values would change.
    void SelectElement(const CharaData& kaiju, const DB::DBBoardElement& element);
    void SelectFreeElement(const CharaData& kaiju, u64 chosenId, const DB::DBFreeElement& element);  // chosenId: in place of which one
    LaboBoardBtn GetBtnKind() { return ClickBtn<LaboBoardBtn>(); }
    int TabKind() const { return Idx(GetSeletTab()) + 1; }  // the board's number

    engine::Ref<UIKaijuListCell> m_UIKaijuCellBase;
    engine::Ref<engine::SceneObject> m_IconPos, m_LockObj, m_PanelAttach, m_NickNameLockObj;
    engine::Ref<UICommon::UITextCtrl> m_UITextLock, m_UITextNickName, m_UITextFactor, m_UITextAllPurposeFactor;
    std::array<engine::Ref<UICommon::UITextCtrl>, 10> m_UITextParams;  // by LaboBoardParam
    engine::Color m_ParamPreviewColor{1, 1, 0, 1};                     // of a value that would rise

private:
    void ShowLock(const CharaData& kaiju, int boardNo);
    void SetDefaultParamText(const CharaData& kaiju);
    void PreviewParamText(const CharaData& kaiju, BoardParameterType type, int rise);
    engine::Ref<UIKaijuListCell> m_Icon;
};

}  // namespace OutGame

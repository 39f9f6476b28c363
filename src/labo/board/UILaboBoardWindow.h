// The windows that open boards and their elements: what it costs, and whether he can pay.
#pragma once
#include <array>

#include "labo/rules/Board.h"
#include "ui/base/UIWindowBase.h"
#include "ui/widgets/RewardSlot.h"

namespace UICommon {
class UIIconPresetReward;
class UITextCtrl;
}  // namespace UICommon

namespace OutGame {

class UILaboBoardWindow : public UICommon::UIWindowBase {
    COMPONENT(UILaboBoardWindow, UICommon::UIWindowBase)
    enum class BTN_KIND { Cancel, Ok, Select, NUM };  // Select: another material
    engine::Wait<BTN_KIND> Answer();                  // the window stays open

protected:
    static constexpr int FirstChoice = 2;  // the buttons behind Cancel and Ok
    void SetOkEnable(bool isEnable);
    void ShowChosen(int button, bool isChosen);
};

// What one choice costs.
class UILaboBoardCost : public engine::Component {
    COMPONENT(UILaboBoardCost, engine::Component)
    void Init(const Labo::Need& need);
    engine::Ref<UICommon::UIIconPresetReward> m_IconPreset;
    engine::Ref<engine::SceneObject> m_IconPos;
    engine::Ref<UICommon::UITextCtrl> m_UITextNeedNum;

private:
    UICommon::RewardSlot m_Icon;
};

// Opens a board, for the one price or the other.
class UILaboBoardReleaseWindow : public UILaboBoardWindow {
    COMPONENT(UILaboBoardReleaseWindow, UILaboBoardWindow)
    void SetupDisplay(const CharaData& kaiju, const DB::DBParameterBoard& board);
    void SetUseCostType(LaboBoardCostType cost);
    LaboBoardCostType GetSelectUseCostType() const { return m_SelectUseCostType; }
    std::string SelectCostName() const;
    const Labo::Plan& Plan() const { return m_Plans[static_cast<size_t>(Idx(m_SelectUseCostType))]; }
    void SetSelectBtn(int index) override;

private:
    std::array<Labo::Plan, 2> m_Plans;  // by LaboBoardCostType
    LaboBoardCostType m_SelectUseCostType = LaboBoardCostType::Cost;
};

// What he has of the paid currency, and what remains.
class UILaboBoardCheckWindow : public UILaboBoardWindow {
    COMPONENT(UILaboBoardCheckWindow, UILaboBoardWindow)
    void SetupDisplayCheck(const Labo::Need& need);
    engine::Ref<UICommon::UITextCtrl> m_UITextMain, m_UITextCurrnecy, m_UITextCurrnecyAfter;
};

}  // namespace OutGame

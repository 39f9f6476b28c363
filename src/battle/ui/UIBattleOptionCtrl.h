// The battle's bar of buttons. Its mode decides which of them are there, and which take a tap; it only tells what was pressed.
#pragma once
#include "battle/ui/BattleHud.h"
#include "engine/Animator.h"
#include "engine/Graphics.h"
#include "engine/Widgets.h"
#include "ui/base/ButtonLatch.h"

namespace UIBattle {

class UIBattleOptionCtrl : public engine::Component {
    COMPONENT(UIBattleOptionCtrl, engine::Component)
    MEMBER_ENUM(BTN_KIND, MENU = 0, CAMERA, ROTATE, SPEED_UP, AUTO_PLAY, SKIP, TURN_END, Num)
    using DISP_MODE = BattleHud::DISP_MODE;

    void ChangeDispMode(DISP_MODE mode);  // out of the tutorial's only to its second one, or to the hero's attack
    bool IsBtnClick(BTN_KIND kind) const { return m_Clicks.IsTrig(kind); }
    bool IsBtnEnable(BTN_KIND kind) const;
    void SetBtnStatus(BTN_KIND kind, bool is_visible, bool is_enable);
    void SetIdle(BTN_KIND kind, bool isIdle);  // it takes no tap now, whatever the mode says
    void SetSpeed(int speed);
    void SetAutoPlay(bool isOn);
    void HideAutoPlay() { m_IsChange = m_IsAutoPlayHidden = true; }  // until another mode
    engine::Ref<engine::SceneObject> GetButtonObject(BTN_KIND kind) const;

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

    List<engine::Ref<engine::Button>> m_OptionBtnList;  // by BTN_KIND
    engine::Ref<engine::Label> m_SpeedText;

private:
    void ShowMode();
    DISP_MODE m_DispMode = DISP_MODE::OPERATION_PHASE;
    bool m_IsChange = false, m_IsAutoPlayHidden = false;
    std::array<bool, static_cast<size_t>(BTN_KIND::Num)> m_IsIdle{};
    ButtonLatch<BTN_KIND> m_Clicks;
};

}  // namespace UIBattle

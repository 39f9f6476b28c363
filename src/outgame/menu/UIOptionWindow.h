// The player's settings. Volumes and quality change at once; all is kept when the window closes, and the server gets the
// notification switches that have changed.
#pragma once
#include "engine/Widgets.h"
#include "net/api/enums.h"
#include "ui/widgets/UIRadioButton.h"

namespace UICommon {

class UIOptionWindow : public engine::Component {
    COMPONENT(UIOptionWindow, engine::Component)
    MEMBER_ENUM(STATE, CONTROL = 0, SAVE, END, NUM)
    static constexpr const char* DATA_PATH = "UI/Option/pfb_ui_Option";

    bool Init();
    bool IsEnd() const { return m_State == STATE::END; }

    void OnButton_Close();
    void OnSlider_Sound_BGM();
    void OnSlider_Sound_SE();
    void OnSlider_Sound_Voice();
    void OnToggle_Attack();
    void OnToggle_ForceViewDemo() { OnToggle(m_Toggle_ForceViewDemo); }
    void OnToggle_PreparePhase() { OnToggle(m_Toggle_PreparePhase); }
    void OnToggle_Push_Stamina() { OnToggle(m_Toggle_Push_Stamina); }
    void OnToggle_Push_Reserve() { OnToggle(m_Toggle_Push_Reserve); }
    void OnToggle_Push_WatchEnd() { OnToggle(m_Toggle_Push_WatchEnd); }
    void OnToggle_Push_BidOutside() { OnToggle(m_Toggle_Push_BidOutside); }
    void OnToggle_Push_BidWin() { OnToggle(m_Toggle_Push_BidWin); }
    void OnToggle_Push_BidAdvance() { OnToggle(m_Toggle_Push_BidAdvance); }
    void OnToggle_Push_DueDate() { OnToggle(m_Toggle_Push_DueDate); }
    void OnFrame() override;

    engine::Ref<engine::Slider> m_Slider_Sound_BGM, m_Slider_Sound_SE, m_Slider_Sound_Voice;
    engine::Ref<engine::Label> m_Text_Sound_BGM, m_Text_Sound_SE, m_Text_Sound_Voice;
    engine::Ref<UIRadioButton> m_Radio_Quality;
    engine::Ref<engine::Toggle> m_Toggle_Attack, m_Toggle_ForceViewDemo, m_Toggle_PreparePhase, m_Toggle_Push_Stamina;
    engine::Ref<engine::Toggle> m_Toggle_Push_Reserve, m_Toggle_Push_WatchEnd, m_Toggle_Push_BidOutside, m_Toggle_Push_BidWin,
        m_Toggle_Push_BidAdvance, m_Toggle_Push_DueDate;

private:
    static bool IsNetworkActive();
    void State_Control();
    engine::Routine Save();
    engine::Routine SendPushSetting();
    void SetToggle(const engine::Ref<engine::Toggle>& toggle, bool isOn);
    bool IsHisChange(const engine::Ref<engine::Control>& control);
    void OnToggle(const engine::Ref<engine::Toggle>& toggle);
    std::array<engine::Ref<engine::Toggle>, 6> ServerToggles() const;  // PushSettingNo 1 to 6

    STATE m_State = STATE::NUM;                                      // not opened yet
    bool m_IsSetting = false;                                        // switches are being set in code: they stay silent
    bool m_IsVolumeChangeSE = false, m_IsVolumeChangeVoice = false;  // a sample plays when the finger is lifted
    bool m_IsUnsaved = false;                                        // the player has changed something
};

}  // namespace UICommon

// The message window of stories and tutorials: who speaks, what he says letter by letter, and buttons to skip the scene, to let
// pages turn by themselves, and for the log of all that was said.
#pragma once
#include "core/TState.h"
#include "script/Records.h"
#include "ui/base/UIOutGameBase.h"

namespace TextUtil {
class CaptionCtrl;
}

namespace OutGame {

class UIWindowLog : public UICommon::UIOutGameBase {
    COMPONENT(UIWindowLog, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, PAGE_TOP, PAGE_BOTTOM, RETURN, NUM)
    void AddLog(const std::string& str);
    bool IsClick() override;
    void OnStart() override;
    engine::Ref<engine::Label> m_Text;
};

class UIWindowStory : public UICommon::UIOutGameBase {
    COMPONENT(UIWindowStory, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, TEXT_FEED, SKIP, AUTO, LOG_DISP, NUM)
    MEMBER_ENUM(MAIN_STATE, IDLE = 0, LOG)
    using SPEAKER_NAME_FRAME_TYPE = CommandScript::SpeakerNameFrame;

    void SetMessage(const std::string& str);
    void SetSpeakerName(const std::string& str);
    void SetSpeakerSprite(const std::shared_ptr<engine::Sprite>& sprite);
    void SetCharaWindowSprite(const std::shared_ptr<engine::Sprite>& sprite);
    void SetCharaWindowVisible(bool isVisible);
    void SetSpeakerNameFrame(SPEAKER_NAME_FRAME_TYPE frameType);
    bool CheckMessageFinished(bool forceFinish);  // whether all was typed; forceFinish: shows the rest now
    bool IsSkipRequest() const { return m_IsSkipRequest; }
    bool IsModal() const;  // a tap is for the window itself
    bool IsClick() override;
    BTN_KIND GetClickBtn() const;
    void EnableButton(BTN_KIND btn, bool isEnable);

    void OnCreate() override;
    void OnFrame() override;

    engine::Ref<engine::Image> m_SpeakerIcon, m_EnemyIcon;  // beside the name; the one who is spoken of
    engine::Ref<engine::Label> m_SpeakerName, m_Message;
    engine::Ref<TextUtil::CaptionCtrl> m_CaptionCtrl;
    engine::Ref<UIWindowLog> m_Log;
    std::array<engine::Ref<engine::SceneObject>, 2> m_SpeakerNameFrame;  // by its type

private:
    void ShowAuto();
    void State_Idle();
    void State_Log();
    bool m_IsSkipRequest = false;
    engine::Color m_DefaultSpeakerNameColor;
    TState<MAIN_STATE> m_MainState;
};

}  // namespace OutGame

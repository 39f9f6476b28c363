// The first scene: prepares the device's services, the server's addresses, the asset archives, the master data and the
// sounds, and hands over to the title. What fails there is told and offered again, or left to the title screen.
#pragma once
#include "engine/Graphics.h"
#include "engine/Widgets.h"
#include "net/AccessPoint.h"

enum class TutorialStep : int;

class BootSequence : public engine::Component {
    COMPONENT(BootSequence, engine::Component)
    MEMBER_ENUM(State, None = 0, AccessPointSelect, ChangeScene, End, Num)

    static inline bool IsConnenting = false;  // the preparation runs
    engine::Wait<bool> InitAsync();           // false: the title comes next
    static std::string GetResourceDirPrefix(AccessPoint point);
    void ChangeSceneByFailedToBoot();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override { IsConnenting = false; }  // an error popup may have ended it anywhere

    // ---- The developers' panel, hidden unless a scene shows it (BootSequence_Panel.cpp)
    void OnDropdownChange(int value);
    void OnTutorialToggle(bool on);
    void OnClickOk();
    void OnClickDelete();
    static void ForgetPlayer();  // all that the device keeps of him
    void OnClickOpenSetting();
    void OnClickTutorialSetting();
    void OnClickUserNameSetting();
    void OnClickSettingClose();
    void OnServiceStatusDropdownChange(int value);

    engine::Ref<engine::Dropdown> m_AccessDropdown, m_TutorialSettigDropdown, m_ServiceStatusDropdown;
    engine::Ref<engine::SceneObject> m_OkBtn, m_DeleteBtn, m_SettingOpenObj, m_OtherSettingObj, m_ConnectingObj;
    engine::Ref<engine::Label> m_Msg;
    engine::Ref<engine::Toggle> m_DebugModeToggle, m_TutorialToggle;
    engine::Ref<engine::InputField> m_UserNameInputField;

private:
    engine::Routine Start();
    engine::Wait<bool> GetDomain();
    engine::Wait<bool> InitData();  // the archives, and the master data that comes with them
    engine::Wait<bool> InitAssetBundle();
    engine::Routine InitDataOfServer();
    engine::Wait<bool> AskRetry();
    engine::Routine TutorialSetting(TutorialStep step);
    engine::Routine UserNameSetting(std::string userName);
    void SetStepMsg(const std::string& text);
    void HidePanel();

    State m_State = State::None;
    bool m_IsInit = false;
};

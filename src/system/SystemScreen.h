// What lies above every scene: the connecting indicator, the error popups of the server client and the asset
// archives, the input blocker, and the back key for all screens.
#pragma once
#include <set>

#include "core/SingletonMonoBehaviour.h"
#include "core/TState.h"

namespace UICommon {
class UIWindowBase;
}
namespace UIError {
class UIErrorWindow_OneDecision;
class UIErrorWindow_TwoDecision;
}  // namespace UIError

class SystemScreen : public SingletonMonoBehaviour<SystemScreen> {
    COMPONENT(SystemScreen, engine::Component)
    MEMBER_ENUM(WINDOW_STATE, IDLE = 0, POPUP_DISP, POPUP_END)

    void Init();
    engine::Routine InitAsync();
    const engine::Ref<engine::SceneObject>& GetCanvas() const { return m_Canvas; }

    // Each opens a popup, unless one is open: then it answers false, and the caller asks again later.
    bool PopupNetworkCommonError(const std::string& errorCode);
    bool PopupNetworkBadSignal();
    bool PopupNetworkTimeOutError();
    bool PopupNetworkLoginError();
    bool PopupNetworkMaintenance();
    bool PopupVersionError();
    bool PopupServiceEnd();
    bool PopupNetworkRelogin();
    bool PopupResourceUpdate();
    bool PopupDownloadError(const std::string& msg);
    bool StartPopupOne(const std::string& title, const std::string& msg, const std::string& button, const std::string& dbgText);
    bool StartPopupTwo(const std::string& title, const std::string& msg, const std::string& left, const std::string& right,
                       const std::string& dbgText);
    // The answer of the last popup, once it has closed, until the next one opens.
    bool IsEndPopup() const { return m_ResultFixed >= 0; }
    bool IsEndPopupLeft() const { return m_ResultFixed == 0; }  // or the only button, or the back key
    bool IsEndPopupRight() const { return m_ResultFixed == 1; }

    // True in the one frame in which the key went down, until somebody acts on it. To ask uses nothing up; whoever acts says so,
    // and nobody else does in this frame. A window or a part with buttons says it by itself when it goes.
    bool IsBackKey() const { return m_IsBackKeyTrig && !IsInputBlockerActive(); }
    static void UseBackKey() {
        if (Exists()) I()->m_IsBackKeyTrig = false;
    }
    bool IsBackKeyWithoutTutorial() const;  // the back key does nothing while the tutorial speaks

    void SetInputBlocker(bool on);
    bool IsInputBlockerActive() const { return m_InputBlocker && m_InputBlocker->ActiveSelf(); }
    bool IsDowloadError() const { return m_IsFatalError; }
    void ClearNetworkStatus();
    void ClearAllError();
    void UpdateHierachy();

    void OnCreate() override { Init(); }
    void OnFrame() override;

private:
    void CreateParts();
    bool IsPopupOpen(const std::string& title);
    void ShowPopup(const engine::Ref<UICommon::UIWindowBase>& window);
    void UpdateBackKey();
    void UpdateFatalError();
    void TellOfFiles();
    void UpdateConnecting();
    void StatePopupDisp();
    void StatePopupEnd();

    engine::Ref<engine::SceneObject> m_Canvas, m_ConnectingObj, m_InputBlocker;
    engine::Ref<UIError::UIErrorWindow_OneDecision> m_UIErrorWindowOne;
    engine::Ref<UIError::UIErrorWindow_TwoDecision> m_UIErrorWindowTwo;
    engine::Ref<UICommon::UIWindowBase> m_CurWindow;
    std::set<std::string> m_Waiting;  // the titles of those that ask for their turn, logged once
    int m_ResultReserved = -1, m_ResultFixed = -1;
    bool m_IsFatalError = false, m_IsInit = false;
    bool m_IsBackKeyTrig = false, m_IsBackKeyPrev = false;
    TState<WINDOW_STATE> m_WindowState;
};

// The title screen: a caution, then the buttons. Each long action is a routine; while it runs the screen's state takes no
// input. However it ends, the buttons come back, unless it leads to another scene.
#pragma once
#include <memory>
#include <optional>

#include "core/TState.h"
#include "engine/Describe.h"

template <class T>
class SimpleComponent;
namespace UICommon {
class CanvasCtrl;
class UIPreparedAnim;
class UILoading;
class UIServiceCloseDialog;
class UISimpleDialog;
}  // namespace UICommon

namespace OutGame {

class UITitleMain;

class TitleMain : public engine::Component {
    COMPONENT(TitleMain, engine::Component)
    MEMBER_ENUM(UI_PARTS_KIND, NONE = -1, CAUTION, MAIN, FADE, INITIAL_AGREE_CHECK, NUM)
    MEMBER_ENUM(SCREEN_STATE, NONE = -1, WAIT, CAUTION__INIT, CAUTION__UPDATE, CAUTION__END, MAIN__INIT, MAIN__FADE_IN, MAIN__UPDATE,
                CONFIRM_QUIT, MOVE_ACCOUT, CLEAR_CACHE, FULL_DOWNLOAD, EXTEND_CACHE_EXPIRATION, OP_MOVIE, BOOT_ERROR, NUM)

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override { PartsDestroy(); }

    static bool IsFullDownloadTarget(const std::string& path);

    engine::Ref<UICommon::CanvasCtrl> ref_CanvasCtrl;
    float m_CautionTime = 3;

private:
    template <class T>
    using Holder = std::shared_ptr<SimpleComponent<T>>;

    engine::Routine ObjectLoad();
    void PartsDestroy();
    void CheckSwipe();
    void State_CautionInit();
    void State_CautionUpdate();
    void State_CautionEnd();
    void State_MainInit();
    void State_MainFadeIn();
    void State_MainUpdate();
    engine::Routine StartBGM(float seconds);
    void PlayBGM();
    engine::Routine FadeWindow(bool isToBlack);  // awaits the end of it
    void Begin(SCREEN_STATE state, engine::Routine action);
    void ShowButtons();
    engine::Routine MoveAccount();
    // ---- TitleMain_Login.cpp. What answers false has told the player why.
    engine::Routine RequestLogin();
    engine::Wait<bool> LogIn();
    engine::Wait<bool> BeginAnew();
    engine::Wait<bool> CheckTerms();
    engine::Wait<bool> LoadPlayer();
    engine::Routine EnterGame();
    engine::Wait<bool> PlayStartTutorial();
    engine::Wait<bool> UserNameEntry();
    engine::Routine RestoreBattle();  // or give it up
    engine::Routine GiveUpArenaBattle();
    void GoHome();
    // ---- TitleMain_Tools.cpp
    engine::Routine ClearCache();
    engine::Routine FullDownload();
    engine::Routine ExtendCacheExpiration();
    // Handles archives one by one behind a progress screen; the player may cancel between two.
    engine::Routine EachArchive(std::vector<std::string> names, bool isDownload, std::string doneMessage);
    engine::Wait<bool> DownloadArchive(std::string name);
    engine::Routine BootError();
    engine::Routine ServiceClose();
    engine::Routine TermsServiceAgree();
    engine::Routine TermsService(SCREEN_STATE next_state);
    // ---- TitleMain_Movie.cpp
    engine::Routine OpMovie();
    engine::Routine PlayMovie(bool stayEndFadeOut);

    TState<SCREEN_STATE> m_State;
    Holder<engine::SceneObject> m_Caution;
    Holder<UITitleMain> m_UIMain;
    Holder<UICommon::UIPreparedAnim> m_UIFade;
    Holder<UICommon::UIServiceCloseDialog> m_ServiceCloseDialog;
    float m_DispTime = 0;
    std::optional<engine::RoutineHandle> m_Action;  // what a button began
    engine::RoutineHandle m_BgmRoutine;
    bool m_IsBootError = false, m_IsSwipe = false, m_IsBackKey = false;
    engine::Vector2 m_InputStart;
};

}  // namespace OutGame

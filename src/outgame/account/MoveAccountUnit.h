// What both sides of an account's move share: windows of which one is open, and a request that is stepped with them. The
// owner loads it with Init, begins with ExecUnit and calls Update once a frame until IsEnd.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "assets/SimpleComponent.h"
#include "core/SoundMgr.h"
#include "ui/dialogs/Dialogs.h"

namespace UICommon {
class CanvasCtrl;
}

namespace OutGame {

class MoveAccountUnit : public engine::Object {
public:
    ~MoveAccountUnit() override { Destroy(); }
    virtual engine::Routine Init(engine::Ref<UICommon::CanvasCtrl> canvasCtrl);
    void Update();
    bool IsEnd() const { return m_IsEnd; }
    void End();
    void Destroy();
    static bool CheckPass(const std::string& pass);  // 7 to 16 letters, digits, "-" and "_", with a letter and a digit

protected:
    MoveAccountUnit() : m_UICommonWindow(Add<UICommon::UISimpleDialog>("UI/Common/Window/pfb_ui_Window_One")) {}
    using SE = Sound::SoundMgr::SYSTEM_SE;
    template <class T>
    using Window = std::shared_ptr<SimpleComponent<T>>;
    template <class T>
    Window<T> Add(const char* path) {
        auto window = SimpleComponent<T>::Make();
        m_Windows.push_back({window, path});
        return window;
    }
    void Begin();
    template <class T>
    void Open(const Window<T>& window) {
        CloseWindow();
        window->SetActive(true);
        if (window->Ctrl()) window->Ctrl()->InWindow();
    }
    void CloseWindow();
    bool IsNoticeRead(bool isFirst, const char* text);  // opens it in the first frame of a state; true when it was closed
    void TellOnlyHere(bool isFirst);                    // the player of a server on this device can't move
    static void Play(SE se) { Sound::SoundMgr::I()->PlaySystemSE(se); }
    virtual void UpdateState(float seconds) = 0;
    virtual void Idle() = 0;

    // Runs on the canvas: a routine of one's own, held here, would never let go of this unit.
    void Send(engine::Routine request);
    engine::Ref<UICommon::CanvasCtrl> m_CanvasCtrl;

private:
    struct Entry {
        std::shared_ptr<SimpleComponentBase> window;
        const char* path;
    };
    Window<engine::SceneObject> m_UIBg = SimpleComponent<engine::SceneObject>::Make();
    std::vector<Entry> m_Windows;
    Window<UICommon::UISimpleDialog> m_UICommonWindow;
    engine::RoutineHandle m_Request;
    bool m_IsEnd = false;
};

}  // namespace OutGame

// The base of all screens of the out-game scenes. The screen stack (OutGameCtrl) makes one from its template, waits until it
// has loaded, begins it; covers and uncovers it; and takes it apart. A screen derives from StateScreen and says what it
// consists of, what it asks the server first, and what it does while it is in use. menu/MenuOthersMain.cpp is a short one.
#pragma once
#include "assets/SimpleComponent.h"
#include "outgame/ScreenKind.h"
#include "ui/base/CanvasCtrl.h"
#include "ui/base/UIBase.h"

namespace OutGame {

class UIMainUICtrl;
class UIOutGameUnitCtrl;

class OutGameBase : public UIBase {
    COMPONENT(OutGameBase, UIBase)
    using SCREEN_KIND = OutGameDef::SCREEN_KIND;
    using LAYER = UICommon::CanvasCtrl::PRIORTY_GROUP;
    template <class T>
    using Holder = std::shared_ptr<SimpleComponent<T>>;

    // ---- By the stack
    virtual void MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl);  // starts the load
    void Begin();                                                                  // loaded, and on top for the first time
    virtual void Init() { m_ScreenKind = SCREEN_KIND::NONE; }
    void SetEnable(bool flag) { DispUIObject(flag); }
    virtual void DispUIObject(bool is_disp);  // uncovered, or covered
    void Leave();                             // goes out of use; before the next one shows itself
    virtual void SetAsFirstSibling() {}
    void Destroy();
    Prop<bool> prop_IsLoaded;

    SCREEN_KIND GetScreenKind() const { return m_ScreenKind; }
    engine::Ref<UIMainUICtrl> MainUI() const;  // the header
    const std::shared_ptr<UIOutGameUnitCtrl>& Unit() const { return m_ref_MainUnitHdl; }
    engine::Ref<UICommon::CanvasCtrl> CanvasCtrl() const;
    void OnEnable() override;
    void OnLateFrame() override { m_ScreenKind = SCREEN_KIND::NONE; }
    void OnDestroy() override { Destroy(); }

protected:
    // ---- What a screen says. Only OnLoaded is needed.
    virtual engine::Wait<bool> Prepare() { co_return true; }  // before its parts load; false: it doesn't open
    virtual void OnLoaded() {}                                // all is there and shown: the first state
    virtual void OnUncovered() { OnLoaded(); }                // in use again
    virtual void OnLeave() {}                                 // covered or removed: what it changed in header and bars goes back
    virtual void PartsDestroy();                              // may run twice
    void ShowParts(bool isShown);

    // Whether the header has this frame's click. Its return button has then led back.
    bool IsHeaderClick();
    void ChangeScreen(SCREEN_KIND kind, bool is_disp = false);  // a screen that is being replaced leads nowhere
    bool IsInUse() const { return m_IsInUse; }

    engine::Routine LoadParts();  // comes after Prepare by itself; earlier for those that Prepare works with

    std::shared_ptr<UIOutGameUnitCtrl> m_ref_MainUnitHdl;
    SCREEN_KIND m_ScreenKind = SCREEN_KIND::NONE;  // where to go, for this frame
    std::string m_ScreenName;                      // the header's title; empty: a screen without the header

private:
    template <class T>
    friend class PartOf;
    struct Part {
        std::shared_ptr<SimpleComponentBase> m_Holder;
        std::string m_Path;
        LAYER m_Layer;
        bool m_IsShown;  // while the screen is in use
    };
    engine::Routine Load();
    std::vector<Part> m_Parts;
    size_t m_LoadedParts = 0;
    bool m_IsInUse = false;
};

// A template that a screen consists of. It is there when OnLoaded runs, and goes with the screen:
//
//     PartOf<UINotice> m_UIMain{this, "UI/Notice/pfb_ui_Notice", LAYER::NORMAL};
//     ...
//     if (m_UIMain->IsClick()) m_Window.Open();
//     if (co_await m_Question.Ask() == UISimpleDialog::BTN_KIND::YES) ...
//
// The canvas's upper layers hold windows: hidden until the screen opens them, and when it is covered. So is a part of the lower
// ones that isn't isShown. Without a layer a part lies below the screen's own object.
template <class T>
class PartOf {
public:
    PartOf() = default;  // none
    PartOf(OutGameBase* screen, std::string path, OutGameBase::LAYER layer, bool isShown = true) {
        screen->m_Parts.push_back({m_Holder, std::move(path), layer, isShown && layer < OutGameBase::LAYER::DETAIL});
    }
    const engine::Ref<T>& operator->() const { return m_Holder->Ctrl(); }
    const engine::Ref<T>& Ctrl() const { return m_Holder->Ctrl(); }
    explicit operator bool() const { return bool(m_Holder->Ctrl()); }
    operator const OutGameBase::Holder<T>&() const { return m_Holder; }
    const engine::Ref<engine::SceneObject>& Inst() const { return m_Holder->Inst(); }
    void SetActive(bool isActive) const { m_Holder->SetActive(isActive); }
    void Open() const {
        SetActive(true);
        Ctrl()->InWindow();
    }
    void Close() const { SetActive(false); }
    // For a part without a screen: whoever has it loads it and takes it apart.
    engine::Routine Load(std::string path, engine::Ref<engine::SceneObject> parent) const { return m_Holder->LoadAsyncWait(path, parent); }
    void Dispose() const { m_Holder->Dispose(); }
    // Opens a window, waits for one of its buttons and closes it. Ask answers which one.
    auto Ask() const { return Answer(m_Holder); }
    engine::Routine Show() const { return Until(m_Holder); }

private:
    template <class W = T>
    static engine::Wait<typename W::BTN_KIND> Answer(OutGameBase::Holder<W> window) {
        window->SetActive(true);
        window->Ctrl()->InWindow();
        UICommon::Asking asking(window->Inst());
        do co_await engine::NextFrame();
        while (!window->Ctrl()->IsClick());
        auto button = window->Ctrl()->template ClickBtn<typename W::BTN_KIND>();
        window->SetActive(false);
        co_return button;
    }
    static engine::Routine Until(OutGameBase::Holder<T> window) { static_cast<void>(co_await Answer(window)); }
    OutGameBase::Holder<T> m_Holder = SimpleComponent<T>::Make();
};

}  // namespace OutGame

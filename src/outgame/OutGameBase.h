// The base of all screens of the out-game scenes. The screen stack loads one from its template, hands it the shared parts and
// waits for prop_IsLoaded; covers and uncovers it; and takes it apart:
//
//     void MenuHomeMain::MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) {
//         Base::MakeScreen(unit_ctrl);
//         StartRoutine(ObjectLoad());
//     }
//     Routine MenuHomeMain::ObjectLoad() {
//         co_await LoadParts({{m_UIMain, "UI/Menu/pfb_ui_Menu_Home", LAYER::NORMAL}, {m_UIBg, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM}});
//         ...
//         prop_IsLoaded(true);
//     }
#pragma once
#include "assets/SimpleComponent.h"
#include "outgame/OutGameDef.h"
#include "ui/base/CanvasCtrl.h"
#include "ui/base/UIBase.h"

namespace OutGame {

class UIMainUICtrl;
class UIOutGameUnitCtrl;

class OutGameBase : public UIBase {
    COMPONENT(OutGameBase, UIBase)
    using SCREEN_KIND = OutGameDef::SCREEN_KIND;

    virtual void MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl);
    virtual void Init() { m_ScreenKind = SCREEN_KIND::NONE; }
    void SetEnable(bool flag) { DispUIObject(flag); }
    virtual void DispUIObject(bool) {}  // what the screen owns outside its own object; called again when it is uncovered
    virtual void PartsDestroy();        // may run twice
    virtual void SetAsFirstSibling() {}
    SCREEN_KIND GetScreenKind() const { return m_ScreenKind; }
    void Destroy();
    Prop<bool> prop_IsLoaded;

    void OnEnable() override;
    void OnLateFrame() override { m_ScreenKind = SCREEN_KIND::NONE; }
    void OnDestroy() override { Destroy(); }

protected:
    using LAYER = UICommon::CanvasCtrl::PRIORTY_GROUP;
    template <class T>
    using Holder = std::shared_ptr<SimpleComponent<T>>;
    struct Part {
        std::shared_ptr<SimpleComponentBase> m_Holder;
        std::string m_Path;
        LAYER m_Layer;  // of the canvas; NONE: below the screen's own object
    };
    engine::Routine LoadParts(std::vector<Part> parts);  // together; they go with the screen

    engine::Ref<UIMainUICtrl> MainUI() const;  // the header
    engine::Ref<UICommon::CanvasCtrl> CanvasCtrl() const;
    void ChangeScreen(SCREEN_KIND kind);  // and hide this one
    void ReturnByHeader();                // where the header's clicked button leads
    std::shared_ptr<UIOutGameUnitCtrl> m_ref_MainUnitHdl;
    SCREEN_KIND m_ScreenKind = SCREEN_KIND::NONE;  // where to go, for this frame
    std::string m_ScreenName;                      // the header's title

private:
    std::vector<std::shared_ptr<SimpleComponentBase>> m_Parts;
};

}  // namespace OutGame

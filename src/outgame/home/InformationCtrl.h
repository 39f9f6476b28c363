// A page of the game's information site in a dialog:
//
//     co_await m_Information->ObjectLoad(top, {});
//     co_await m_Information->UntilClosed();
#pragma once
#include "assets/SimpleComponent.h"
#include "engine/WebView.h"
#include "ui/dialogs/Dialogs.h"

namespace OutGame {

class InformationCtrl : public engine::Object {
public:
    explicit InformationCtrl(const char* dialog = "UI/MainHome/pfb_ui_MainMenu_Information", const char* frontPage = "#Info")
        : m_Dialog(dialog), m_FrontPage(frontPage) {}
    ~InformationCtrl() override { Destroy(); }
    void SetPresetLoadPath(const std::string& path) { m_PresetLoad = path; }  // for the next load without a path
    void SetFitTargetRectTf(const engine::Ref<engine::SceneObject>& rtf, float safe_area_ratio);
    // A path below the site, or a whole address; none: the front page.
    engine::Routine ObjectLoad(engine::Ref<engine::SceneObject> attach_tf, Text path, bool isAddress = false);
    engine::Routine UntilClosed();
    void Destroy();

private:
    void CallWindow();
    engine::WebView::Margins GetMargins() const;
    const char *m_Dialog, *m_FrontPage;
    std::shared_ptr<SimpleComponent<UICommon::UISimpleDialog>> m_UIInformation = SimpleComponent<UICommon::UISimpleDialog>::Make();
    engine::Ref<engine::WebView> m_WebView;
    std::string m_Path, m_PresetLoad;
    engine::Ref<engine::SceneObject> m_FitRtf, m_TragetRtf;  // the canvas; the page's place in the dialog
    float m_SafeAreaRatio = 1;
};

}  // namespace OutGame

// A page of the game's information site in a dialog. Its owner loads it, calls Update until IsEnd, then Init or Destroy.
#pragma once
#include "assets/SimpleComponent.h"
#include "engine/WebView.h"
#include "ui/dialogs/Dialogs.h"

namespace OutGame {

class InformationCtrl : public engine::Object {
public:
    ~InformationCtrl() override { Destroy(); }
    void Init();                                                              // ready for the next page
    void SetPresetLoadPath(const std::string& path) { m_PresetLoad = path; }  // for the next load without a path
    void SetFitTargetRectTf(const engine::Ref<engine::SceneObject>& rtf, float safe_area_ratio);
    engine::Routine ObjectLoad(engine::Ref<engine::SceneObject> attach_tf, Text path);  // a path below the site; none: the front page
    bool IsLoaded() const { return m_IsLoaded; }
    bool IsEnd() const { return m_IsEnd; }
    void Update();
    void Destroy();

private:
    void CallWindow();
    engine::WebView::Margins GetMargins() const;
    std::shared_ptr<SimpleComponent<UICommon::UISimpleDialog>> m_UIInformation = SimpleComponent<UICommon::UISimpleDialog>::Make();
    engine::Ref<engine::WebView> m_WebView;
    std::string m_Path, m_PresetLoad;
    bool m_IsLoaded = false, m_Is1stUpdate = true, m_IsEnd = false;
    engine::Ref<engine::SceneObject> m_FitRtf, m_TragetRtf;  // the canvas; the page's place in the dialog
    float m_SafeAreaRatio = 1;
};

}  // namespace OutGame

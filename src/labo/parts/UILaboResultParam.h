// The base of the panels that tell what came out: labels, and a button that ends them.
#pragma once
#include "ui/base/Show.h"
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

class UILaboResultParam : public UICommon::UIOutGameBase {
    COMPONENT(UILaboResultParam, UICommon::UIOutGameBase)
    bool IsClickWithTime();  // its button, or the back key
    void ApplyDataToDisp();  // "-" everywhere
    engine::Ref<engine::SceneObject> TutorialResultBtnObj() { return GetBtnObj(0); }
    template <class E>
    void SetText(E label, const std::string& text) {
        if (static_cast<size_t>(Idx(label)) < ref_ObjList.size()) Write(ref_ObjList[static_cast<size_t>(Idx(label))], text);
    }
    void OnStart() override { SetupButton(); }

    List<engine::Ref<UICommon::UITextCtrl>> ref_ObjList;
};

}  // namespace OutGame

// The base of bars and panels that show one or some of several parts.
#pragma once
#include "engine/Describe.h"

namespace UICommon {

class UIDispObjCtrlBase : public engine::Component {
    COMPONENT(UIDispObjCtrlBase, engine::Component)
    void OnceMakeParts();  // from the templates, hidden
    engine::Ref<engine::SceneObject> GetParts(int index) const;
    void DispObject(int index, bool is_disp);

    List<engine::Ref<engine::SceneObject>> ref_UIObjList;
    List<engine::Ref<engine::SceneObject>> tmpl_Parts;
    engine::Ref<engine::SceneObject> ref_AttachTf;  // parts are made only where it is set
    bool m_SwitchingDisp = false;                   // showing a part hides the one before

protected:
    int m_DispIndex = 0;
};

}  // namespace UICommon

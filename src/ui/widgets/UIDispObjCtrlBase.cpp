#include "ui/widgets/UIDispObjCtrlBase.h"

#include "engine/Template.h"

using engine::Ref;
using engine::SceneObject;

namespace UICommon {

DESCRIBE(UIDispObjCtrlBase) {
    FIELD(ref_UIObjList);
    FIELD(tmpl_Parts);
    FIELD(ref_AttachTf);
    FIELD(m_SwitchingDisp);
}

void UIDispObjCtrlBase::OnceMakeParts() {
    if (!ref_UIObjList.empty() || !ref_AttachTf) return;
    for (auto& part : tmpl_Parts) {
        auto copy = engine::Instantiate(part, &Owner());
        if (!copy) continue;
        copy->SetActive(false);
        ref_UIObjList.push_back(copy);
    }
}
Ref<SceneObject> UIDispObjCtrlBase::GetParts(int index) const {
    return index >= 0 && static_cast<size_t>(index) < ref_UIObjList.size() ? ref_UIObjList[static_cast<size_t>(index)] : nullptr;
}
void UIDispObjCtrlBase::DispObject(int index, bool is_disp) {
    auto part = GetParts(index);
    if (!part) return;
    part->SetActive(is_disp);
    if (auto before = GetParts(m_DispIndex); before && m_SwitchingDisp && index != m_DispIndex) before->SetActive(false);
    m_DispIndex = index;
}

}  // namespace UICommon

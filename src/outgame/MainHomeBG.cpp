#include "outgame/MainHomeBG.h"

#include "engine/Template.h"

namespace OutGame {

DESCRIBE(MainHomeBG) { FIELD(tmpl_ObjAry).Entries<MainHomeBG::OBJECT_KIND>(); }

void MainHomeBG::OnCreate() {
    if (tmpl_ObjAry.size() != 2) return;
    for (auto& object : tmpl_ObjAry)
        if (object) m_InstAry.push_back(engine::Instantiate(object, &Owner()));
}
void MainHomeBG::OnDestroy() {
    for (auto& object : m_InstAry)
        if (object) object->Destroy();
    m_InstAry.clear();
}

engine::Routine MainHomeBGCtrl::IfNeededObjectLoad(engine::Ref<engine::SceneObject> parent_tf) {
    if (!m_IsLoaded) co_await m_UIBg->LoadAsyncWait("UI/MainHome/pfb_ctl_MainHome_BackGround", parent_tf);
    SetDisp(true);
    m_IsLoaded = true;
}

}  // namespace OutGame

// The planet and the stars behind the home screen and the tower. They stay while the scene does.
#pragma once
#include <array>

#include "assets/SimpleComponent.h"

namespace OutGame {

class MainHomeBG : public engine::Component {
    COMPONENT(MainHomeBG, engine::Component)
    MEMBER_ENUM(OBJECT_KIND, NONE = -1, PLANET, SPACE, NUM)
    void OnCreate() override;
    void OnDestroy() override;
    List<engine::Ref<engine::SceneObject>> tmpl_ObjAry;  // by OBJECT_KIND

private:
    std::vector<engine::Ref<engine::SceneObject>> m_InstAry;
};

class MainHomeBGCtrl : public engine::Object {
public:
    // A second call only shows it again.
    engine::Routine IfNeededObjectLoad(engine::Ref<engine::SceneObject> parent_tf);
    void SetDisp(bool is_disp) { m_UIBg->SetActive(is_disp); }
    void Destroy() { m_UIBg->Dispose(); }

private:
    std::shared_ptr<SimpleComponent<MainHomeBG>> m_UIBg = SimpleComponent<MainHomeBG>::Make();
    bool m_IsLoaded = false;
};

}  // namespace OutGame

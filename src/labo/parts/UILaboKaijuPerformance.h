// A working Labo in three pictures: in progress, done, over. A tap shortens the first and ends the last.
#pragma once
#include "engine/Graphics.h"
#include "ui/base/UIOutGameBase.h"

namespace OutGame {

class UILaboKaijuPerformance : public UICommon::UIOutGameBase {
    COMPONENT(UILaboKaijuPerformance, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, DESIDE, NUM)
    MEMBER_ENUM(CAT_KIND, NONE = -1, PROGRESS, RESULT, SCREEN_END, NUM)
    void SetTitle(const std::string& title);
    bool IsPerformanceEnd() const { return m_IsEnd; }
    void OnEnable() override;  // begins

    engine::Ref<engine::Label> ref_Title;
    List<engine::Ref<engine::SceneObject>> ref_CatList;  // by CAT_KIND

private:
    engine::Routine Perform();
    bool m_IsEnd = false;
};

}  // namespace OutGame

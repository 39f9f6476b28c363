// A scrolled content that is as high as its text.
#pragma once
#include "engine/Graphics.h"

namespace UICommon {

class UIResizeScrollContent : public engine::Component {
    COMPONENT(UIResizeScrollContent, engine::Component)
    void SetUpTextArea(const std::string& text);
    void ResetSize();
    void OnCreate() override { ResetSize(); }

    engine::Ref<engine::Label> ref_Text;
};

}  // namespace UICommon

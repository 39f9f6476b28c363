#include "ui/lists/UIResizeScrollContent.h"

namespace UICommon {

DESCRIBE(UIResizeScrollContent) { FIELD(ref_Text); }

void UIResizeScrollContent::ResetSize() {
    if (ref_Text) Place().SetHeight(ref_Text->PreferredHeight());
}
void UIResizeScrollContent::SetUpTextArea(const std::string& text) {
    if (!ref_Text) return;
    ref_Text->Text = text;
    ResetSize();
}

}  // namespace UICommon

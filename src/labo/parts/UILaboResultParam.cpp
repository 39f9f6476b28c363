#include "labo/parts/UILaboResultParam.h"

#include "system/SystemScreen.h"

namespace OutGame {

DESCRIBE(UILaboResultParam) {
    FIELD(ref_BtnList).Entries({"OK"});
    FIELD(ref_ObjList);
    d.Blocker();
}

bool UILaboResultParam::IsClickWithTime() { return IsClick() || SystemScreen::I()->IsBackKeyWithoutTutorial(); }
void UILaboResultParam::ApplyDataToDisp() {
    for (auto& label : ref_ObjList) Write(label, "-");
}

}  // namespace OutGame

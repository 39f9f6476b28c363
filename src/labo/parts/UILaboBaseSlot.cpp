#include "labo/parts/UILaboBaseSlot.h"

#include "masterdata/DBCharaParam.h"
#include "ui/base/Show.h"

namespace OutGame {

DESCRIBE(UILaboBaseSlot) {
    FIELD(EMPTY);
    FIELD(KAIJU).Hidden();
    FIELD(ref_StencilObj);
}

void UILaboBaseSlot::OnCreate() {
    if (KAIJU) KAIJU->IsInputActive = KAIJU->Is1stAuto = false;
}

void UILaboBaseSlot::SetupSlot(const Shared<CharaData>& kaiju) {
    auto param = kaiju ? kaiju->BaseParam() : nullptr;
    Show(EMPTY, !param);
    Show(KAIJU, bool(param));
    if (!KAIJU) return;
    if (param) KAIJU->Init(param->GetDispCharaParam());
    else KAIJU->Delete();
}
bool UILaboBaseSlot::IsCharaLoeaded() const { return !KAIJU || !KAIJU->IsLoading(); }
void UILaboBaseSlot::DispChara(bool isShown) {
    if (KAIJU) KAIJU->DispModel(isShown);
}
void UILaboBaseSlot::DispCharaBaseStcl(bool isShown) { Show(ref_StencilObj, isShown); }
void UILaboBaseSlot::SetCameraPos(const engine::Vector3& pos) {
    if (KAIJU) KAIJU->SetPosition(pos.x, pos.y, pos.z);
}

}  // namespace OutGame

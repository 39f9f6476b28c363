#include "outgame/OutGameBase.h"

#include "outgame/OutGameCtrl.h"
#include "outgame/UIMainUICtrl.h"
#include "outgame/UIOutGameUnitCtrl.h"

namespace OutGame {

DESCRIBE(OutGameBase) {}

void OutGameBase::MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) {
    if (unit_ctrl) m_ref_MainUnitHdl = unit_ctrl;
    m_ScreenKind = SCREEN_KIND::NONE;
}

engine::Routine OutGameBase::LoadParts(std::vector<Part> parts) {
    LoadObjList list;
    for (auto& part : parts) {
        list.AddLoadAsync(part.m_Holder, part.m_Path,
                          part.m_Layer == LAYER::NONE ? engine::Ref(&Owner()) : engine::Ref<engine::SceneObject>());
        m_Parts.push_back(part.m_Holder);
    }
    co_await list.WaitAsync();
    for (auto& part : parts) {
        if (!part.m_Holder->Inst()) Log::Error("a part of the screen is missing: ", part.m_Path);
        else if (part.m_Layer != LAYER::NONE && CanvasCtrl()) CanvasCtrl()->MediateAttach(part.m_Holder->Inst(), part.m_Layer);
    }
}
void OutGameBase::PartsDestroy() {
    for (auto& part : m_Parts) part->Dispose();
    m_Parts.clear();
}

engine::Ref<UIMainUICtrl> OutGameBase::MainUI() const {
    return m_ref_MainUnitHdl ? m_ref_MainUnitHdl->prop_MainUI() : engine::Ref<UIMainUICtrl>();
}
engine::Ref<UICommon::CanvasCtrl> OutGameBase::CanvasCtrl() const {
    return m_ref_MainUnitHdl ? m_ref_MainUnitHdl->prop_CanvasCtrl() : engine::Ref<UICommon::CanvasCtrl>();
}
void OutGameBase::ChangeScreen(SCREEN_KIND kind) {
    m_ScreenKind = kind;
    OutGameCtrl::I()->ChangeScreen(kind, false);
}
void OutGameBase::ReturnByHeader() { ChangeScreen(MainUI()->GetSelectScreen()); }

void OutGameBase::OnEnable() {
    if (auto header = MainUI()) header->SetTitle(m_ScreenName);
}
void OutGameBase::Destroy() {
    PartsDestroy();
    m_ref_MainUnitHdl = nullptr;
}

}  // namespace OutGame

#include "outgame/UserRankUpCtrl.h"

#include "core/SystemSE.h"

namespace OutGame {

engine::Routine UserRankUpCtrl::LoadObject(engine::Ref<engine::SceneObject> AttachTf) {
    m_IsLoading = true;
    LoadObjList list;
    list.AddLoadAsync(m_UIRankup, "UI/Battle/Result/pfb_ui_Result_rankup", AttachTf);
    list.AddLoadAsync(m_UITouchArea, "UI/Common/BasicUI/pfb_ui_BasicUI_TouchArea", AttachTf);
    co_await list.WaitAsync();
    if (m_IsLoaded || m_IsEnd) co_return;
    if (auto button = m_UITouchArea->Ctrl()) {
        button->OnClick.Add([weak = weak_from_this()] {
            if (auto self = std::static_pointer_cast<UserRankUpCtrl>(weak.lock())) self->OnClick();
        });
    }
    m_IsLoaded = true;
}

void UserRankUpCtrl::Update() {
    if (!m_IsLoaded || !m_IsPlay || m_IsEnd) return;
    if (std::exchange(m_Is1stUpdate, false)) {
        SetDisp(true);
        if (auto rankUp = m_UIRankup->Ctrl()) rankUp->Init(prop_PrevRank(), prop_NextRank(), true);
    }
    if (!std::exchange(m_IsClick, false)) return;
    PlaySE(SYSTEM_SE::DECIDE);
    SetDisp(false);
    m_IsEnd = true;
    m_IsPlay = m_IsLoading = false;
    Destroy();
}
void UserRankUpCtrl::SetDisp(bool isShown) {
    m_UIRankup->SetActive(isShown);
    m_UITouchArea->SetActive(isShown);
}
void UserRankUpCtrl::Destroy() {
    m_IsEnd = true;
    m_UIRankup->Dispose();
    m_UITouchArea->Dispose();
}

}  // namespace OutGame

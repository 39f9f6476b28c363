#include "quest/tower/UITowerLayerCtrl.h"

#include "core/ByName.h"
#include "core/TimeText.h"
#include "engine/AltText.h"
#include "masterdata/DBTower.h"
#include "ui/base/Show.h"

namespace OutGame {

DESCRIBE(UITowerLayerCtrl) {
    FIELD(m_TopPfbParent);
    FIELD(m_DateText);
    METHOD(OnClickDetail).On("OnClick", "m_DetailBtnObj");
    FIELD(m_DetailBtnObj).Hidden();
    FIELD(ref_CloseText).Hidden();
    FIELD(ref_BtnList).Entries<LAYER_BTN_KIND>();
    FIELD(ref_LockList).None();
}

void UITowerLayerCtrl::OnCreate() {
    Base::OnCreate();
    SetupButton();
}
void UITowerLayerCtrl::OnEnable() {
    Base::OnEnable();
    Play(ANIM_STATE::IN);
}

void UITowerLayerCtrl::Play(ANIM_STATE state) {
    static constexpr ByName<ANIM_STATE, const char*> Anims = {{ANIM_STATE::IN, "In"},
                                                              {ANIM_STATE::IN_LOOP, ""},
                                                              {ANIM_STATE::OUT, "Out"},
                                                              {ANIM_STATE::WAIT, "Wait"},
                                                              {ANIM_STATE::WAIT_LOOP, "Wait_Loop"}};
    m_AnimState = state;
    if (m_AnimCtrl) m_AnimCtrl->Play(Anims[state]);
}
void UITowerLayerCtrl::OnFrame() {
    Base::OnFrame();
    if (!IsEnd()) return;
    if (m_AnimState == ANIM_STATE::IN || m_AnimState == ANIM_STATE::OUT) m_AnimState = ANIM_STATE::IN_LOOP;
    else if (m_AnimState == ANIM_STATE::WAIT) m_AnimState = ANIM_STATE::WAIT_LOOP;
}

engine::Routine UITowerLayerCtrl::LoadTopChara(Quest::OpenTower tower) {
    auto& data = *tower.m_DBTower;
    Write(m_DateText, PeriodText(tower.m_StartDate, tower.m_EndDate) + "まで");
    Show(m_DetailBtnObj, data.m_ReawerdCharaParamId != 0);
    Show(m_TopPfbParent, false);
    if (!m_TopPfbParent || data.m_TopPfbPath.empty()) co_return;
    m_TopPfb->Dispose();
    co_await m_TopPfb->LoadAsyncWait(data.m_TopPfbPath, m_TopPfbParent);
    if (!m_TopPfb->Inst()) {
        Log::Error("Not Found:", data.m_TopPfbPath);
        co_return;
    }
    m_TopPfb->SetActive(true);
    engine::AltText::Set(*m_TopPfb->Inst(), data.m_Name);
    m_TopPfbParent->SetActive(true);
}

void UITowerLayerCtrl::LockLayer(const std::vector<bool>& locked) {
    for (size_t i = 0; i < ref_BtnList.size(); ++i) {
        Show(ref_BtnList[i], i < locked.size());
        if (i < ref_LockList.size()) Show(ref_LockList[i], i < locked.size() && locked[i]);
    }
}
void UITowerLayerCtrl::TowerClose() {
    LockLayer({});
    Show(ref_CloseText, true);
    Show(m_TopPfbParent, false);
    Show(m_DateText, false);
    Show(m_DetailBtnObj, false);
}

void UITowerLayerCtrl::LightTab() const {
    for (size_t i = 0; i < ref_BtnList.size(); ++i) {
        if (!ref_BtnList[i]) continue;
        bool isOn = static_cast<int>(i) == m_SelectTab;
        if (auto anim = ref_BtnList[i]->Get<engine::Animator>()) UIAnimatorCtrl(anim, 0).Play(isOn ? "Selecting" : "Defalut");
        engine::AltText::SetState(*ref_BtnList[i], isOn ? "on" : "");
    }
}
void UITowerLayerCtrl::SetClickTab(int layer) {
    bool wasOpen = std::exchange(m_SelectTab, layer) >= 0;
    LightTab();
    if (!wasOpen) Play(ANIM_STATE::WAIT);
}
void UITowerLayerCtrl::ReturnSelectLayer() {
    m_SelectTab = -1;
    LightTab();
    Play(ANIM_STATE::OUT);
}
void UITowerLayerCtrl::ReturnFriendSelect() {
    Play(ANIM_STATE::WAIT_LOOP);
    LightTab();
}

}  // namespace OutGame

// The tabs of a tower's layers, over the picture of the kaiju that can be won.
#pragma once
#include "assets/SimpleComponent.h"
#include "quest/rules/Tower.h"
#include "ui/base/ButtonLatch.h"
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

class UITowerLayerCtrl : public UICommon::UIOutGameBase {
    COMPONENT(UITowerLayerCtrl, UICommon::UIOutGameBase)
    MEMBER_ENUM(LAYER_BTN_KIND, NONE = -1, LAYER_01, LAYER_02, LAYER_03, LAYER_04, LAYER_05, NUM)
    MEMBER_ENUM(ANIM_STATE, NONE = -1, IN, IN_LOOP, OUT, WAIT, WAIT_LOOP, NUM)  // from OUT the tabs are in the middle again
    engine::Routine LoadTopChara(Quest::OpenTower tower);
    void LockLayer(const std::vector<bool>& locked);  // by layer
    void TowerClose();                                // none is open
    void SetClickTab(int layer);
    void ReturnSelectLayer();
    void ReturnFriendSelect();  // the screen is uncovered
    bool IsTrigDetailBtn() const { return m_Latch.IsTrig(Btn::Detail); }
    ANIM_STATE GetAnimState() const { return m_AnimState; }
    void OnClickDetail() { m_Latch.Press(Btn::Detail); }
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDestroy() override { m_TopPfb->Dispose(); }

    List<engine::Ref<engine::SceneObject>> ref_LockList;
    engine::Ref<engine::SceneObject> ref_CloseText, m_TopPfbParent, m_DetailBtnObj;
    engine::Ref<UICommon::UITextCtrl> m_DateText;

private:
    enum class Btn { Detail, Num };
    void Play(ANIM_STATE state);
    void LightTab() const;
    std::shared_ptr<SimpleComponent<engine::SceneObject>> m_TopPfb = SimpleComponent<engine::SceneObject>::Make();
    int m_SelectTab = -1;
    ANIM_STATE m_AnimState = ANIM_STATE::NONE;
    ButtonLatch<Btn> m_Latch;
};

}  // namespace OutGame

// The kaiju of all open towers, of which the player chooses the one to win.
#pragma once
#include "assets/SimpleComponent.h"
#include "quest/rules/Tower.h"
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UITextCtrl.h"

class ScrollSnapSelector;
namespace UITeam {
class UITeamSelectBtn;
}

namespace OutGame {

// The banner of a tower.
class UITowerKaijuParam : public UIBase {
    COMPONENT(UITowerKaijuParam, UIBase)
    u64 m_CharaParamId = 0, m_DnaNum = 0;
    bool m_IsNew = false;       // the player has no DNA of it
    bool m_IsSelected = false;  // its tower has been explored
    std::string m_Period;       // in which the tower is open
};

class UITowerKaijuSelect : public UICommon::UIOutGameBase {
    COMPONENT(UITowerKaijuSelect, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, OK, DETAIL = 2, NUM)
    MEMBER_ENUM(ANIM_STATE, NONE = -1, IN, LOOP, OUT, END, NUM)
    engine::Routine LoadKaijuSelectTop(std::vector<Quest::OpenTower> towers);
    void SetRewardKaijuData(const std::vector<Quest::OpenTower>& towers) const;
    size_t GetSelectIndex() const;
    bool IsSelectKaiju() const;  // can't be chosen again
    void AnimIn() { Play(ANIM_STATE::IN); }
    void AnimOut() { Play(ANIM_STATE::OUT); }
    ANIM_STATE GetAnimState() const { return m_AnimState; }
    void OnClickLeft() { Turn(-1); }
    void OnClickRight() { Turn(1); }
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override { Clear(); }

    engine::Ref<ScrollSnapSelector> ref_ScrollSnapSelector;
    List<engine::Ref<UITeam::UITeamSelectBtn>> ref_KaijuSelectBtn;
    engine::Ref<UICommon::UITextCtrl> ref_DateText;
    engine::Ref<engine::Label> ref_DnaText;
    engine::Ref<engine::SceneObject> ref_NewIcon, ref_SelectText;

private:
    void Clear();
    void InitKaijuSelect();
    void SetKaijuSelectBtn() const;
    void SetDispKaijuSelect() const;
    engine::Ref<UITowerKaijuParam> Shown() const;
    void Turn(int step);
    void Play(ANIM_STATE state);
    std::vector<std::shared_ptr<SimpleComponent<UITowerKaijuParam>>> m_Banners;
    std::vector<u64> m_TowerIds;  // of the banners
    ANIM_STATE m_AnimState = ANIM_STATE::NONE;
    size_t m_ShownIndex = 0;
};

}  // namespace OutGame

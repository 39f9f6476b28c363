// What a side's panel consists of: an icon for each member, the sheet that tells more of the selected one, the hero's button.
#pragma once
#include "battle/ui/UIBattleGauge.h"
#include "battle/ui/UIKaijuStatusDispData.h"
#include "engine/Widgets.h"
#include "masterdata/enums/Chara.h"
#include "ui/base/UIAnimatorCtrl.h"
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UIIcon.h"

namespace UIBattle {

class UITeamStatus;

struct UIKaijuStatusDispContents {
    UIKaijuStatusDispData BaseData;
    int Hp = 0, Sp = 0;
    bool IsLeader = false;
    std::vector<StatusAilment> Ailments;  // in the order in which they came
    CompatibilityType Type() const;
};

class UITeamMember : public engine::Component {
    COMPONENT(UITeamMember, engine::Component)
    MEMBER_ENUM(STATUS, NONE = -1, DEAD, NORMAL, END, NUM)
    using SceneRef = engine::Ref<engine::SceneObject>;
    using ImageRef = engine::Ref<engine::Image>;
    void Init(int index, const UIKaijuStatusDispContents& contents, bool isLeftToRight);
    void Change(const UIKaijuStatusDispContents& contents);  // another kaiju in its place
    void SetStatus(STATUS status);
    void SetHp(float hp, float hp_max);
    void SetSp(float sp);
    void SetDispCursor(bool isOn);
    void SetSelectEnable(bool flag);  // whether a tap selects it
    void EnableSkillButton(bool flag);
    void SetSkillEnable(bool flag);  // whether a press counts
    bool IsEnableSkillButton() const { return Ref_SkillButton && Ref_SkillButton->ActiveSelf(); }
    bool IsSkillButtonDown() const { return m_IsSkillButtonDown; }  // in this frame

    void OnClick();
    void OnLongPress();
    void OnSkillButtonDown() { m_IsSkillButtonDown = true; }
    void OnLateFrame() override { m_IsSkillButtonDown = false; }

    engine::Ref<UITeamStatus> m_UITeamStatusObj;
    engine::Ref<ButtonEx> Ref_Button;
    engine::Ref<UICommon::UIKaijuIcon> Ref_Icon;
    SceneRef Ref_CursorObj, Ref_ReadyObj, Ref_KnockoutObj, Ref_LeaderSprite, Ref_SkillButton;
    ImageRef Ref_CompatiSprite, Ref_RarityFrameSprite;
    engine::Ref<UIBattleGauge> m_HpGauge, m_SpGauge;
    engine::Color DeadColor{0.3f, 0.3f, 0.3f, 1}, NormalColor{1, 1, 1, 1}, EndColor{0.5f, 0.5f, 0.5f, 1};

private:
    int m_Index = 0;
    bool m_IsLeft = true, m_IsSkillButtonDown = false;
};

class UITeamStatusPanel : public engine::Component {
    COMPONENT(UITeamStatusPanel, engine::Component)
    MEMBER_ENUM(PANEL_ANIM_KIND, NONE = -1, ONE_SHOT, MOVE__OUT_SIDE_POS, MOVE__IN_SIDE_POS, LOOP__IN_SIDE_POS, NUM)
    using ImageRef = engine::Ref<engine::Image>;
    void Show(const UIKaijuStatusDispContents& contents, bool isAnim);  // isAnim: the values move to theirs
    void Play(PANEL_ANIM_KIND kind);
    void OnCreate() override;

    engine::Ref<engine::Label> PersonalName, Hp, Lv;
    engine::Ref<UIBattleGauge> m_HpGauge, m_SpGauge;
    ImageRef ref_CompatiSprite, ref_RarityFrameSprite, ref_RarityBarSprite, ref_RarityStarSprite;
    engine::Ref<engine::SceneObject> ref_LeaderSprite;
    engine::Ref<AilmentCtrl> ref_AilmentArea;

private:
    std::optional<UIAnimatorCtrl> m_AnimCtrl;
    PANEL_ANIM_KIND m_PanelAnimState = PANEL_ANIM_KIND::NONE;
};

// The hero's special attack: his icon, the points that the team has for it, and a button once they suffice.
class UIBattleGeldaSpButton : public engine::Component {
    COMPONENT(UIBattleGeldaSpButton, engine::Component)
    void Init(u64 chara_param_id, int gauge_max, CompatibilityType type, Rarity rarity);
    void SetGaugeValue(float gsp);
    void SetVisibleBootButton(bool flag);
    void OnClick();
    void OnDetailButton();  // also a long press

    engine::Ref<UITeamStatus> m_UITeamStatusObj;
    engine::Ref<UICommon::UIKaijuIcon> Icon;
    engine::Ref<engine::Image> CompatiSprite, RarityFrameSprite;
    engine::Ref<UIBattleGauge> Gauge;
    engine::Ref<ButtonEx> BootButton;
    engine::Ref<engine::Button> DetailButton;
};

}  // namespace UIBattle

#include "battle/ui/UITeamMember.h"

#include "battle/ui/UIBattleCommon.h"
#include "battle/ui/UITeamStatus.h"
#include "engine/AltText.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "ui/base/Show.h"

namespace UIBattle {

DESCRIBE(UITeamMember) {
    FIELD(m_UITeamStatusObj).Above();
    FIELD(Ref_Button);
    FIELD(Ref_Icon);
    FIELD(Ref_CursorObj).Hidden();
    FIELD(Ref_ReadyObj);
    FIELD(Ref_KnockoutObj).Hidden();
    FIELD(Ref_LeaderSprite).Hidden();
    FIELD(Ref_SkillButton).Each<engine::Button>().Hidden();
    FIELD(Ref_CompatiSprite);
    FIELD(Ref_RarityFrameSprite);
    FIELD(m_HpGauge);
    FIELD(m_SpGauge);
    FIELD(DeadColor);
    FIELD(NormalColor);
    FIELD(EndColor);
    METHOD(OnClick).On("OnClick", "Ref_Button");
    METHOD(OnLongPress).On("m_OnLongPress", "Ref_Button");
    METHOD(OnSkillButtonDown).On("OnClick", "Ref_SkillButton");
}
DESCRIBE(UITeamStatusPanel) {
    d.Needs<engine::Animator>();
    FIELD(PersonalName);
    FIELD(Hp);
    FIELD(Lv);
    FIELD(m_HpGauge);
    FIELD(m_SpGauge);
    FIELD(ref_CompatiSprite);
    FIELD(ref_RarityFrameSprite);
    FIELD(ref_RarityBarSprite);
    FIELD(ref_RarityStarSprite);
    FIELD(ref_LeaderSprite).Hidden();
    FIELD(ref_AilmentArea);
}
DESCRIBE(UIBattleGeldaSpButton) {
    FIELD(m_UITeamStatusObj).Above();
    FIELD(Icon);
    FIELD(CompatiSprite);
    FIELD(RarityFrameSprite);
    FIELD(Gauge);
    FIELD(BootButton).Hidden();
    METHOD(OnClick).On("OnClick", "BootButton");
    FIELD(DetailButton);
    METHOD(OnDetailButton).On("m_OnLongPress", "BootButton").On("OnClick", "DetailButton");
}

static constexpr float LongPressSeconds = 1;  // as on the field

static void SetSprite(const engine::Ref<engine::Image>& image, const std::shared_ptr<engine::Sprite>& sprite) {
    if (image) image->Sprite = sprite;
}
// What is lost shows at once, what is gained grows.
static void SetSpGauge(const engine::Ref<UIBattleGauge>& gauge, float sp) {
    if (!gauge) return;
    if (sp < gauge->GetCrntValue()) gauge->SetGauge(sp, -1);
    else gauge->SetValue(sp, -1);
}
CompatibilityType UIKaijuStatusDispContents::Type() const {
    auto param = GameDataMgr::I()->GetDBCharaParam(BaseData.m_ID);
    return param ? param->m_CompatibilityType : CompatibilityType::None;
}

// ---- A member ------------------------------------------------------------------------------------------

void UITeamMember::Init(int index, const UIKaijuStatusDispContents& contents, bool isLeftToRight) {
    if (Ref_Button) Ref_Button->HoldSeconds(LongPressSeconds);
    m_Index = index;
    m_IsLeft = isLeftToRight;
    Change(contents);
    Show(Ref_LeaderSprite, contents.IsLeader);
    SetStatus(STATUS::NORMAL);
}
void UITeamMember::Change(const UIKaijuStatusDispContents& contents) {
    using Icon = UICommon::UIKaijuIcon;
    auto param = GameDataMgr::I()->GetDBCharaParam(contents.BaseData.m_ID);
    if (Ref_Button && param) engine::AltText::Set(Ref_Button->Owner(), param->m_Name);
    // A support is often of a kind that the team has: the place tells them apart, as in the table of units.
    if (Ref_SkillButton && param)
        engine::AltText::Set(*Ref_SkillButton, Str(m_IsLeft ? "P" : "E", m_Index + 1, ' ', param->m_Name, "のスキル"));
    if (Ref_Icon && param) Ref_Icon->Init(param->m_Id, m_IsLeft ? Icon::ICON_SIDE::LEFT : Icon::ICON_SIDE::RIGHT);
    SetSprite(Ref_CompatiSprite, UIBattleCommon::GetCompatiSpriteM(contents.Type()));
    SetSprite(Ref_RarityFrameSprite, UIBattleCommon::GetRarityFrameSpriteM(contents.BaseData.m_Rarity));
    if (m_HpGauge) m_HpGauge->Init(static_cast<float>(contents.Hp), static_cast<float>(contents.BaseData.m_Hp_Max));
    if (m_SpGauge) m_SpGauge->Init(static_cast<float>(contents.Sp), static_cast<float>(contents.BaseData.m_Sp_Max));
}
void UITeamMember::SetStatus(STATUS status) {
    auto color = status == STATUS::DEAD ? DeadColor : status == STATUS::END ? EndColor : NormalColor;
    for (auto& gauge : {m_HpGauge, m_SpGauge})
        if (gauge) gauge->SetChangeColor(color);
    Show(Ref_ReadyObj, status == STATUS::NORMAL);
    Show(Ref_KnockoutObj, status == STATUS::DEAD);
}
void UITeamMember::SetHp(float hp, float hp_max) {
    if (m_HpGauge) m_HpGauge->SetValue(hp, hp_max);
}
void UITeamMember::SetSp(float sp) { SetSpGauge(m_SpGauge, sp); }
void UITeamMember::SetDispCursor(bool isOn) { Show(Ref_CursorObj, isOn); }
void UITeamMember::EnableSkillButton(bool flag) { Show(Ref_SkillButton, flag); }
void UITeamMember::SetSkillEnable(bool flag) {
    if (auto button = Ref_SkillButton ? Ref_SkillButton->Get<engine::Button>() : nullptr) button->Interactable = flag;
}
void UITeamMember::SetSelectEnable(bool flag) {
    if (Ref_Button) Ref_Button->SetEnabled(flag);
}
void UITeamMember::OnClick() {
    if (m_UITeamStatusObj) m_UITeamStatusObj->SetSelectIndex(m_Index, UITeamStatus::SELECT_BY::CLICK);
}
void UITeamMember::OnLongPress() {
    if (m_UITeamStatusObj) m_UITeamStatusObj->SetSelectIndex(m_Index, UITeamStatus::SELECT_BY::LONG_PRESS);
}

// ---- The sheet -----------------------------------------------------------------------------------------

void UITeamStatusPanel::OnCreate() {
    if (auto animator = Get<engine::Animator>()) m_AnimCtrl.emplace(animator, 0);
    Play(PANEL_ANIM_KIND::ONE_SHOT);
}
void UITeamStatusPanel::Play(PANEL_ANIM_KIND kind) {
    constexpr std::array States = {"one_shot", "move_OutSidePos", "move_InSidePos", "loop_InSidePos"};
    bool isThere = kind == m_PanelAnimState && (kind == PANEL_ANIM_KIND::MOVE__OUT_SIDE_POS || kind == PANEL_ANIM_KIND::MOVE__IN_SIDE_POS);
    bool isOutside = kind == PANEL_ANIM_KIND::ONE_SHOT && m_PanelAnimState == PANEL_ANIM_KIND::MOVE__OUT_SIDE_POS;
    if (!m_AnimCtrl || isThere || isOutside) return;
    m_PanelAnimState = kind;
    m_AnimCtrl->Play(States[static_cast<size_t>(kind)]);
}
void UITeamStatusPanel::Show(const UIKaijuStatusDispContents& contents, bool isAnim) {
    auto& data = contents.BaseData;
    float hp = static_cast<float>(contents.Hp), hpMax = static_cast<float>(data.m_Hp_Max);
    float sp = static_cast<float>(contents.Sp), spMax = static_cast<float>(data.m_Sp_Max);
    if (m_HpGauge) isAnim ? m_HpGauge->SetValue(hp, hpMax) : m_HpGauge->Init(hp, hpMax);
    if (isAnim) SetSpGauge(m_SpGauge, sp);
    else if (m_SpGauge) m_SpGauge->Init(sp, spMax);
    Write(PersonalName, data.m_NickName);
    Write(Hp, contents.Hp);
    Write(Lv, data.m_KaijuLv);
    SetSprite(ref_CompatiSprite, UIBattleCommon::GetCompatiSpriteS(contents.Type()));
    SetSprite(ref_RarityFrameSprite, UIBattleCommon::GetRarityFrameSpriteS(data.m_Rarity));
    SetSprite(ref_RarityBarSprite, UIBattleCommon::GetRarityBarSpriteS(data.m_Rarity));
    SetSprite(ref_RarityStarSprite, UIBattleCommon::GetRarityStarSpriteS(data.m_Rarity));
    ::Show(ref_LeaderSprite, contents.IsLeader);
    if (ref_AilmentArea) ref_AilmentArea->SetDisp(contents.Ailments);
}

// ---- The hero's button ---------------------------------------------------------------------------------

void UIBattleGeldaSpButton::Init(u64 chara_param_id, int gauge_max, CompatibilityType type, Rarity rarity) {
    if (Icon) Icon->Init(chara_param_id, UICommon::UIKaijuIcon::ICON_SIDE::LEFT);
    SetSprite(CompatiSprite, UIBattleCommon::GetCompatiSpriteM(type));
    SetSprite(RarityFrameSprite, UIBattleCommon::GetRarityFrameSpriteGsp(rarity));
    if (Gauge) Gauge->Init(0, static_cast<float>(gauge_max));
    if (BootButton) BootButton->HoldSeconds(LongPressSeconds);
}
void UIBattleGeldaSpButton::SetGaugeValue(float gsp) { SetSpGauge(Gauge, gsp); }
void UIBattleGeldaSpButton::SetVisibleBootButton(bool flag) {
    if (BootButton) BootButton->Owner().SetActive(flag);
}
void UIBattleGeldaSpButton::OnClick() {
    if (m_UITeamStatusObj) m_UITeamStatusObj->OnClickGeldaSpBtn();
}
void UIBattleGeldaSpButton::OnDetailButton() {
    if (m_UITeamStatusObj) m_UITeamStatusObj->SetSelectGeldaSpDetail();
}

}  // namespace UIBattle

#include "labo/inherit/UILaboTakeOverSkill.h"

#include "masterdata/GameDataMgr.h"
#include "units/KaijuName.h"

namespace OutGame {

DESCRIBE(UILaboTakeOverSkillSlot) {
    FIELD(ref_BtnList).Entries<BTN_KIND>();
    FIELD(COST_MONEY).None();
    FIELD(KAIJU_NAME);
    FIELD(SKILL_SLOT);
}
DESCRIBE(UILaboTakeOverSkillIndicator) {
    FIELD(SKILL_SELECT);
    FIELD(SKILL_READY);
    FIELD(COST_MONEY);
}
DESCRIBE(UILaboTakeOverSkillCaution) { FIELD(m_CautionText); }
DESCRIBE(UILaboTakeOverSkillParam) {
    FIELD(SKILL_NAME);
    FIELD(LEVEL);
    FIELD(DESCRIPTION);
}
DESCRIBE(UILaboTakeOverSkillDialog) {
    FIELD(IMPORT);
    FIELD(OUTPUT);
    FIELD(ref_AttachPos);
    FIELD(tmpl_KaijuCell);
}
DESCRIBE(UILaboTakeOverSkillResult) {
    FIELD(ref_Title).Title();
    FIELD(m_ref_UILaboTakeOverSkillParam);
    FIELD(ref_BtnList).Entries<BTN_KIND>();
}

void UILaboTakeOverSkillSlot::Init(const Shared<CharaData>& kaiju, Labo::SlotUse use, int chosen, bool isCovered) {
    SetupBaseChara(kaiju);
    Show(BAN_AREA, isCovered);
    if (auto detail = GetBtnObj(Idx(BTN_KIND::DETAIL))) detail->Get<UICommon::UIOutGameBtnBase>()->SetEnable(kaiju || isCovered);
    Write(KAIJU_NAME, kaiju ? KaijuName(*kaiju) : "-");
    if (SKILL_SLOT) SKILL_SLOT->Init(kaiju, use, chosen);
}

void UILaboTakeOverSkillIndicator::Init(const std::string& skillName, const Labo::Plan& plan) {
    Show(SKILL_SELECT, skillName.empty());
    Show(SKILL_READY, !skillName.empty());
    Write(SKILL_READY, skillName);
    WriteCost(COST_MONEY, plan);
}

void UILaboTakeOverSkillParam::Init(const CharaData& kaiju, int slot) {
    auto skill = Labo::SkillIn(kaiju, slot);
    bool hasSkill = skill && skill->m_ID != 0;
    Write(SKILL_NAME, hasSkill ? GameDataMgr::I()->GetDBSkillName(skill->m_ID) : "-");
    Write(DESCRIPTION, hasSkill ? kaiju.GetSkillEffectText(skill->m_ID) : "-");
    if (!LEVEL) return;
    if (hasSkill) LEVEL->Init(skill->m_Level, Global::CommonSkillLevelMax);
    else LEVEL->Init();
}

void UILaboTakeOverSkillDialog::SetDispSkillData(const Shared<CharaData>& to, int toSlot, const Shared<CharaData>& from, int fromSlot) {
    if (IMPORT) IMPORT->Init(*to, toSlot);
    if (OUTPUT) OUTPUT->Init(*from, fromSlot);
    ShowKaijuIcon(m_Icon, tmpl_KaijuCell, ref_AttachPos, from);
    if (m_Icon) m_Icon->SetEnable(false);
}

}  // namespace OutGame

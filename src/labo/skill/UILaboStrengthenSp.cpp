#include "labo/skill/UILaboStrengthenSp.h"

#include "labo/rules/Skills.h"
#include "masterdata/DBCharaParam.h"

namespace OutGame {

DESCRIBE(UILaboStrengthenSpParam) {
    FIELD(SP_NAME);
    FIELD(LEVEL);
    FIELD(POWER);
    FIELD(ref_Description);
}
DESCRIBE(UILaboStrengthenSpChart) {
    FIELD(ref_BtnList).Entries<BTN_KIND>();
    FIELD(BEFORE_STATUS);
    FIELD(AFTER_STATUS);
    FIELD(ADD_SELECT);
}
DESCRIBE(UILaboStrengthenSp) { FIELD(ref_BtnList).Entries<BTN_KIND>(); }
DESCRIBE(UILaboStrengthenSpResult) {
    FIELD(ref_Title).Title();
    FIELD(BEFOR);
    FIELD(AFTER);
    FIELD(ref_BtnList).Entries<BTN_KIND>();
}

OutGameDef::SCREEN_KIND UILaboStrengthenSp::GetClickBtn() {
    return ClickBtn<BTN_KIND>() == BTN_KIND::RETURN ? OutGameDef::SCREEN_KIND::RETURN : OutGameDef::SCREEN_KIND::NONE;
}
void UILaboStrengthenSp::OnStart() {
    SetupButton();
    if (auto decide = GetBtnObj(Idx(BTN_KIND::DECIDE))) decide->Get<UICommon::UIOutGameBtnBase>()->SetEnable(false);
}

void UILaboStrengthenSpParam::Init(const Shared<CharaData>& kaiju) {
    Write(SP_NAME, kaiju ? kaiju->BaseParam()->m_SpAttackName : "-");
    Write(POWER, kaiju ? std::to_string(kaiju->Spec().AttackSp) : "-");
    Write(ref_Description, kaiju ? kaiju->GetSkillEffectText(kaiju->SpSkill()->m_ID) : "-");
    if (!LEVEL) return;
    if (kaiju) LEVEL->Init(kaiju->SpAttackLevel(), Labo::LevelCap(kaiju, Labo::SpAttackSlot));
    else LEVEL->Init();
}

}  // namespace OutGame

#include "labo/skill/UILaboStrengthenSkill.h"

#include "engine/AltText.h"
#include "masterdata/GameDataMgr.h"

namespace OutGame {

DESCRIBE(UILaboStrengthenSkillParam) {
    FIELD(SKILL_NAME);
    FIELD(LEVEL);
    FIELD(DESCRIPTION);
    FIELD(AWAKENING_LABEL).Hidden();
    FIELD(AWAKENING_MARK).Hidden();
}
DESCRIBE(UILaboStrengthenSkillChart) {
    FIELD(ref_BtnList).Entries<BTN_KIND>();
    FIELD(SKILL_SLOT_LIST);
    FIELD(CAUTION_SKILL_SELECT).Hidden();
    FIELD(BEFORE_STATUS);
    FIELD(AFTER_STATUS);
    FIELD(ADD_SELECT);
}
DESCRIBE(UILaboStrengthenSkillResult) {
    FIELD(ref_Title).Title();
    FIELD(BEFOR);
    FIELD(AFTER);
    FIELD(ref_BtnList).Entries<BTN_KIND>();
}

void UILaboStrengthenSkillParam::Init(const Shared<CharaData>& kaiju, const Shared<CharaData::SkillParam>& skill, bool hasLevel) {
    using Skill::UniqueSkillStep;
    bool hasSkill = kaiju && skill && skill->m_ID != 0;
    bool isUnique = hasSkill && skill->m_Type == Skill::Type::Unique;
    Write(SKILL_NAME, hasSkill ? GameDataMgr::I()->GetDBSkillName(skill->m_ID) : "-");
    Write(DESCRIPTION, hasSkill ? Labo::SkillText(kaiju, *skill) : "-");
    if (LEVEL) {
        if (hasSkill && hasLevel) LEVEL->Init(skill->m_Level, Labo::LevelCap(kaiju, isUnique ? 0 : skill->m_CommonIdx + 1));
        else LEVEL->Init();
    }
    int level = isUnique && hasLevel ? kaiju->UniqueSkill()->m_Level : 0;
    if (level >= Global::AwakenedUniqueSkillLevelMax) ShowAwakening(UniqueSkillStep::Awakening);
    else ShowAwakening(level == Global::UniqueSkillLimitBreakLevel ? UniqueSkillStep::Upgrade : UniqueSkillStep::Normal);
}
void UILaboStrengthenSkillParam::ShowAwakening(Skill::UniqueSkillStep step) {
    using Skill::UniqueSkillStep;
    Show(AWAKENING_LABEL, step == UniqueSkillStep::Upgrade);
    Show(AWAKENING_MARK, step != UniqueSkillStep::Normal);
    if (!AWAKENING_MARK || step == UniqueSkillStep::Normal) return;
    AWAKENING_MARK->Sprite = m_Marks.Get(step);
    engine::AltText::Set(AWAKENING_MARK->Owner(), step == UniqueSkillStep::Upgrade ? "限界突破" : "覚醒");
}

}  // namespace OutGame

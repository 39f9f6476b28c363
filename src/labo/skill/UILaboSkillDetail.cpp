#include "labo/skill/UILaboSkillDetail.h"

#include "ui/base/Show.h"

namespace OutGame {

DESCRIBE(UILaboSkillDetail) {
    FIELD(SKILL_NAME);
    FIELD(LEVEL);
    FIELD(DESCRIPTION);
    METHOD(OnClick).Button("RETURN");
}

void UILaboSkillDetail::Init() {
    for (auto& label : {SKILL_NAME, LEVEL, DESCRIPTION}) Write(label, "-");
}
void UILaboSkillDetail::Init(const DispValue& value) {
    Write(SKILL_NAME, value.m_Name);
    Write(LEVEL, value.m_Level);
    Write(DESCRIPTION, value.m_Description);
}

}  // namespace OutGame

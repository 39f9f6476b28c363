#include "labo/limit/UILaboLevelLimitUp.h"

namespace OutGame {

DESCRIBE(UILaboLevelLimitUpParam) {
    d.Blocker(false);
    FIELD(ref_BtnList).None();
    FIELD(ref_ObjList).Entries<TEXT_KIND>();
}
DESCRIBE(UILaboLevelLimitUpChart) {
    FIELD(ref_BtnList).Entries<BTN_KIND>();
    FIELD(ADD_SELECT);
    FIELD(MARK_ADD_OK).Hidden();
    FIELD(BEFORE_STATUS);
    FIELD(AFTER_STATUS);
}
DESCRIBE(UILaboLevelLimitUpResult) {
    FIELD(ref_Title).Title();
    FIELD(BEFOR);
    FIELD(AFTER);
}

void UILaboLevelLimitUpParam::Init(const DispValue& value) {
    SetText(TEXT_KIND::NOW_LEVEL, std::to_string(value.m_NowLevel));
    SetText(TEXT_KIND::MAX_LEVEL, std::to_string(value.m_MaxLevel));
}
void UILaboLevelLimitUpResult::Init(const UILaboLevelLimitUpParam::DispValue& before, const UILaboLevelLimitUpParam::DispValue& after) {
    if (BEFOR) BEFOR->Init(before);
    if (AFTER) AFTER->Init(after);
}

}  // namespace OutGame

#include "collection/detail/UISkillDetailWindow.h"

#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/Skill.h"

namespace UIDetail {

DESCRIBE(UISkillDetailWindow) {
    FIELD(m_SkillName);
    FIELD(m_SkillLevel);
    FIELD(m_SkillText);
    METHOD(OnClickOk).Button();
}

void UISkillDetailWindow::SetSkillDetail(Skill::Type type, const Shared<CharaData>& charaData, int commonSkillIdx) {
    m_Btns.Clear();
    if (!charaData) return Log::Error("キャラデータがnull");
    auto skill = type == Skill::Type::Common   ? charaData->CommonSkill(commonSkillIdx)
                 : type == Skill::Type::Unique ? charaData->UniqueSkill()
                 : type == Skill::Type::Leader ? charaData->LeaderSkill()
                                               : Shared<CharaData::SkillParam>();
    if (m_SkillName) m_SkillName->Text = skill ? GameDataMgr::I()->GetDBSkillName(skill->m_ID) : std::string();
    if (m_SkillLevel) m_SkillLevel->Text = skill ? std::to_string(skill->m_Level) : std::string();
    if (m_SkillText) m_SkillText->Text = skill ? charaData->GetSkillEffectText(skill->m_ID) : std::string();
}

}  // namespace UIDetail

#include "team/widgets/TeamInfoBtns.h"

#include "collection/UIKaijuListCell.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBSkill.h"
#include "masterdata/GameDataMgr.h"
#include "ui/base/Show.h"

namespace UITeam {
namespace {

std::string OrDashes(const std::string& name) { return name.empty() ? "---------" : name; }

}  // namespace

DESCRIBE(UITeamLeaderSkillInfoBtn) {}

DESCRIBE(UITeamGeldaSpInfoBtn) {
    FIELD(tmpl_CharaIcon);
    FIELD(ref_AttachPos);
    FIELD(ref_OffObject);
    FIELD(ref_OnObject);
    FIELD(ref_LockObject);
}

void UITeamLeaderSkillInfoBtn::SetDispData(const Shared<CharaData>& leader) {
    Row<DB::DBSkill> skill;
    if (leader && leader->CurrentParam()) skill = GameDataMgr::I()->GetDBSkill(leader->CurrentParam()->m_LeaderSkillId);
    SetText(OrDashes(skill ? skill->m_Name : ""));
}
void UITeamGeldaSpInfoBtn::SetDispData(const Shared<CharaData>& geldaSp, bool isLock) {
    SetEnable(!isLock);
    Show(ref_OffObject, !isLock && !geldaSp);
    Show(ref_OnObject, !isLock && geldaSp);
    Show(ref_LockObject, isLock);
    OutGame::ShowKaijuIcon(m_CharaIcon, tmpl_CharaIcon, ref_AttachPos, geldaSp);
    if (m_CharaIcon) m_CharaIcon->SetEnable(false);
    SetText(OrDashes(geldaSp && geldaSp->CurrentParam() ? geldaSp->CurrentParam()->m_SpAttackName : ""));
}

}  // namespace UITeam

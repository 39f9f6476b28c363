// What a team brings beside its members: the leader's skill, and the hero special attack.
#pragma once
#include "ui/base/UIOutGameBase.h"

class CharaData;
namespace OutGame {
class UIKaijuListCell;
}

namespace UITeam {

class UITeamLeaderSkillInfoBtn : public UICommon::UIOutGameBtnBase {
    COMPONENT(UITeamLeaderSkillInfoBtn, UICommon::UIOutGameBtnBase)
    void SetDispData(const Shared<CharaData>& leader);
};

class UITeamGeldaSpInfoBtn : public UICommon::UIOutGameBtnBase {
    COMPONENT(UITeamGeldaSpInfoBtn, UICommon::UIOutGameBtnBase)
    void SetDispData(const Shared<CharaData>& geldaSp, bool isLock);

    engine::Ref<OutGame::UIKaijuListCell> tmpl_CharaIcon;
    engine::Ref<engine::SceneObject> ref_AttachPos, ref_OffObject, ref_OnObject, ref_LockObject;

private:
    engine::Ref<OutGame::UIKaijuListCell> m_CharaIcon;
};

}  // namespace UITeam

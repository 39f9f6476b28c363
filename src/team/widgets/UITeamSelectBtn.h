// The tab of one page; tapped, it turns the pages that it lies on to its own.
#pragma once
#include "engine/Describe.h"

namespace UITeam {

class UITeamSelectBtn : public engine::Component {
    COMPONENT(UITeamSelectBtn, engine::Component)
    void ChangeBtnState(bool on);
    void OnClickBtn();
    int Index = 0;
};

}  // namespace UITeam

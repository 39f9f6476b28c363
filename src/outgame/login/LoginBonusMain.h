// Shows the log-in bonuses, one stamp card after the other: those of today over the home screen, or in the menu the card
// that counts all log-ins.
#pragma once
#include "outgame/OutGameBase.h"
#include "outgame/login/UILoginDialog.h"

namespace OutGame {

class LoginBonusBase : public OutGameBase {
    COMPONENT(LoginBonusBase, OutGameBase)
protected:
    using DispData = UILoginDialog::DispData;
    virtual engine::Wait<bool> CreateDateList() = 0;
    virtual engine::Routine ShowWindows() = 0;
    std::vector<Shared<DispData>> m_DispDataTable;
    std::vector<PartOf<UILoginDialog>> m_UIWindowList;  // for the records, in their order

private:
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_BlackAlpha", LAYER::TOP};
};

class LoginBonusMain : public LoginBonusBase {
    COMPONENT(LoginBonusMain, LoginBonusBase)
private:
    engine::Wait<bool> CreateDateList() override;
    engine::Routine ShowWindows() override;
    engine::Routine PlayVoiceNavi();
};

class LoginBonusInMenuMain : public LoginBonusBase {
    COMPONENT(LoginBonusInMenuMain, LoginBonusBase)
    static constexpr u64 TOTAL_BONUS_ID = 30000001;
    static constexpr size_t s_LoginDispMax = 10;

private:
    engine::Wait<bool> CreateDateList() override;
    engine::Routine ShowWindows() override;
};

}  // namespace OutGame

// Shows the log-in bonuses, one stamp card after the other: those of today over the home screen, or in the menu the card
// that counts all log-ins.
#pragma once
#include "core/TState.h"
#include "outgame/OutGameBase.h"
#include "outgame/login/UILoginDialog.h"

namespace OutGame {

class LoginBonusBase : public OutGameBase {
    COMPONENT(LoginBonusBase, OutGameBase)
    MEMBER_ENUM(SCREEN_STATE, WAIT, MAIN)
    void MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) override;
    void OnCreate() override;
    void OnFrame() override;

protected:
    using DispData = UILoginDialog::DispData;
    virtual engine::Routine ObjectLoad() = 0;
    virtual const char* WindowPath(const DispData& data) const { return LoginWindowPath(data.m_LoginBonusType); }
    virtual void State_Main() = 0;
    engine::Routine LoadWindows();            // for the records, in their order
    engine::Ref<UILoginDialog> OpenWindow();  // the next one; none after the last
    bool CloseWindow();                       // whether another one follows
    TState<SCREEN_STATE> m_State;
    Holder<engine::SceneObject> m_UIBg = SimpleComponent<engine::SceneObject>::Make();
    std::vector<Holder<UILoginDialog>> m_UIWindowList;
    std::vector<Shared<DispData>> m_DispDataTable;
    size_t m_NowDispIndex = 0;
};

class LoginBonusMain : public LoginBonusBase {
    COMPONENT(LoginBonusMain, LoginBonusBase)
protected:
    engine::Routine ObjectLoad() override;
    const char* WindowPath(const DispData& data) const override;
    void State_Main() override;

private:
    void CreateDateList();
    void End();
    engine::Routine PlayVoiceNavi();
    engine::Routine OpenItemDetail(Row<DB::DBRewardDetail> reward);
    engine::Routine OpenCharaDetail(Row<DB::DBRewardDetail> reward);
    bool m_IsRewardDiorama = false;
};

class LoginBonusInMenuMain : public LoginBonusBase {
    COMPONENT(LoginBonusInMenuMain, LoginBonusBase)
    static constexpr u64 TOTAL_BONUS_ID = 30000001;
    static constexpr size_t s_LoginDispMax = 10;

protected:
    engine::Routine ObjectLoad() override;
    void State_Main() override;

private:
    void CreateDateList();
};

}  // namespace OutGame

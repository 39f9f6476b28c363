// A row of tabs, of which one is chosen.
//
//     class UIFriend : public UICommon::UITabBar<FriendTab> {
//         COMPONENT(UIFriend, UICommon::UITabBar<FriendTab>)
//     };
//     DESCRIBE(UIFriend) { FIELD(ref_BtnList).Entries<FriendTab>().Only<OutGame::UISwitchButton>(); }
//
//     if (m_UIMain->IsTabUpdate()) Load(m_UIMain->GetSeletTab());
//
// Other buttons may stand behind the tabs, since only those that can be lit are tabs:
//
//     FIELD(ref_BtnList).Entries<BTN_KIND>().Bare().With<UISwitchObjButton>({"A", "B"}).With<UIOutGameBtn>({"ALL"});
#pragma once
#include "ui/base/UIOutGameBase.h"

namespace UICommon {

// A button that is lit while it is chosen.
class UITabBtn : public UIOutGameBtn {
    COMPONENT(UITabBtn, UIOutGameBtn)
    virtual void SetOn(bool isOn) = 0;

protected:
    void TellOn(bool isOn);  // to whoever plays without a picture
};

class UITabRow : public UIOutGameBase {
    COMPONENT(UITabRow, UIOutGameBase)
    void SetTabName(const std::string& name, int index);
    void SetTab(int index);                          // ignored for what is no tab
    bool IsTabUpdate() const { return m_IsUpdate; }  // one was chosen in this frame, perhaps the same again
    Prop<bool> TabLock;                              // a tap is told, but changes nothing; until the row is shown again

    void SetClickBtn(int index) override;
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnLateFrame() override;

protected:
    engine::Ref<UITabBtn> TabBtn(int index);
    int m_Tab = 0;

private:
    void Refresh();
    bool m_IsUpdate = false;
};

// ... named by an enumeration.
template <class Kind>
class UITabBar : public UITabRow {
public:
    Kind GetSeletTab() const { return static_cast<Kind>(m_Tab); }
    void SetSeletTab(Kind kind) { SetTab(Idx(kind)); }
    void SetTabDisp(Kind kind, bool is_disp) {
        if (auto tab = TabBtn(Idx(kind))) tab->Owner().SetActive(is_disp);
    }
    void SetBadge(Kind kind, const engine::Ref<engine::SceneObject>& badge) {  // replaces the one before; none removes it
        if (auto tab = TabBtn(Idx(kind))) tab->BadgeAttach(badge);
    }
};

}  // namespace UICommon

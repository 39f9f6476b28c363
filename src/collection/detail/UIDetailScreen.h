// The status pages of a team, side by side: its owner polls IsClose, then asks which page was shown last.
//
//     screen->Init(PlayerSide::Player, 6);
//     screen->OpenDetailScreen(2, pages);
#pragma once
#include "collection/detail/DetailStatusData.h"
#include "collection/detail/UIDetailStatus.h"

class ScrollSnapSelector;

namespace UIDetail {

class UIDetailSelectNum;

class UIDetailScreen : public engine::Component {
    COMPONENT(UIDetailScreen, engine::Component)
    static constexpr int MEMBER_MAX = 6;
    void Init(PlayerSide side, int memberNum);                                     // once
    void OpenDetailScreen(int index, const std::vector<DetailStatusData>& pages);  // one for each member
    bool IsClose() const;
    int GetIndex() const;

    void OnClickLeft() { Turn(-1); }
    void OnClickRight() { Turn(1); }
    void OnClickClose() { m_Btns.Press(Btn::Close); }
    void OnFrame() override;

    engine::Ref<UIDetailStatus> m_BaseStatusObj;
    List<engine::Ref<UIDetailSelectNum>> m_SelectBtn;  // to each page
    engine::Ref<engine::SceneObject> m_SkillDetailParent;
    engine::Ref<ScrollSnapSelector> m_ScrollSnapSelector;

private:
    enum class Btn { Close, Num };
    void Turn(int step);
    std::vector<engine::Ref<UIDetailStatus>> m_Pages;
    PlayerSide m_PlayerSide{};
    int m_PrevIndex = -1;  // in the frame before
    ButtonLatch<Btn> m_Btns;
    bool m_IsClosedOnWindow = true;
};

}  // namespace UIDetail

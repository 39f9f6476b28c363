// The status pages of a team, one at a time: its owner polls IsClose, then asks which page was shown last.
#pragma once
#include "collection/detail/DetailStatusData.h"
#include "collection/detail/UIDetailStatus.h"
#include "engine/Widgets.h"

namespace UIDetail {

class UIDetailScreen : public engine::Component {
    COMPONENT(UIDetailScreen, engine::Component)
    static constexpr int MEMBER_MAX = 6;
    void OpenDetailScreen(std::vector<DetailStatusData> pages, int index);  // one to six
    bool IsClose() const { return m_IsClose; }
    int GetIndex() const { return m_Index; }

    void OnClickLeft() { Turn(-1); }
    void OnClickRight() { Turn(1); }
    void OnClickClose() { m_IsClose = true; }
    void OnCreate() override;
    void OnFrame() override;

    engine::Ref<UIDetailStatus> m_Page;
    List<engine::Ref<engine::Button>> m_SelectBtn;  // to each page

private:
    void Turn(int step);
    void Show(int index);
    std::vector<DetailStatusData> m_Pages;
    int m_Index = 0;
    bool m_IsClose = false;
};

}  // namespace UIDetail

#include "labo/mix/UILaboMixWindow.h"

#include "player/UserParam.h"
#include "ui/base/Show.h"

using User::UserCharaData;
using User::UserParam;

namespace OutGame {

DESCRIBE(UILaboMixWindow) {
    FIELD(m_BeforeLevelText);
    FIELD(m_UICounter);
    FIELD(m_BeforeParam);
    FIELD(m_AfterParam);
    FIELD(m_ScrollView);
    FIELD(m_CostNum);
    FIELD(ref_BtnList).Entries<BTN_KIND>();
}

void UILaboMixWindow::SetMaterialList(const Shared<UserCharaData>& base, const std::vector<Labo::Capsules>& stock) {
    m_Base = base;
    m_Stock = Labo::InListingOrder(*base, stock);
    m_Bundle = Labo::OpenBundle(*base, m_Stock, UserParam::I()->Gold());
    Write(m_BeforeLevelText, base->Level());
    if (m_BeforeParam) m_BeforeParam->Init(*base);
    m_Counter->m_IsValid = true;
    m_Counter->m_IsUpdateLimitCount = false;
    UpdateDisplay();
}

void UILaboMixWindow::UpdateDisplay() {
    std::map<u64, u32> items;
    Labo::Plan listed;  // those that serve it best first
    for (auto& capsules : m_Bundle.capsules) {
        items[capsules.item->m_Id] = static_cast<u32>(capsules.num);
        listed.Add(RewardType::Item, capsules.item->m_Id, capsules.num);
    }
    m_Plan = Labo::PlanMix(m_Base, {}, items);
    if (m_AfterParam) m_AfterParam->Init(m_Bundle.result, *m_Plan.after);
    if (m_ScrollView) m_ScrollView->MakeItemList(listed);
    WriteCost(m_CostNum, m_Plan);
    if (auto& ok = ref_BtnList[static_cast<size_t>(Idx(BTN_KIND::Ok))])
        if (auto button = ok->Get<UICommon::UIWindowBtn>()) button->SetInteractable(m_Bundle.isPossible && m_Plan.IsPayable());

    m_Counter->m_MinCount = m_Bundle.minLevel;
    m_Counter->m_LimitCount = m_Bundle.maxLevel;
    m_Counter->m_PlayCount = m_Bundle.result.level;
    if (!m_UICounter) return;
    m_UICounter->SetData(m_Counter);
    m_UICounter->DispUpdate();
    m_Counter->SetEntered(false);
}

void UILaboMixWindow::OnFrame() {
    Base::OnFrame();
    if (!m_Base || !m_Counter->IsEntered()) return;
    Labo::ChangeBundle(m_Bundle, *m_Base, m_Stock, UserParam::I()->Gold(), m_Counter->m_PlayCount);
    UpdateDisplay();
}

}  // namespace OutGame

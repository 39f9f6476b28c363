// Strengthening to a chosen level: the window picks the capsules.
#pragma once
#include "labo/mix/UILaboMixChart.h"
#include "labo/parts/UISmallItemCell.h"
#include "player/UserCharaData.h"
#include "ui/base/UIWindowBase.h"
#include "ui/widgets/UICounter.h"

namespace OutGame {

class UILaboMixWindow : public UICommon::UIWindowBase {
    COMPONENT(UILaboMixWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, Cancel, Ok, Num)
    void SetMaterialList(const Shared<User::UserCharaData>& base, const std::vector<Labo::Capsules>& stock);
    const Labo::MixPlan& Plan() const { return m_Plan; }  // as it shows
    Row<DB::DBItem> TappedItem() { return m_ScrollView && !IsClick() ? m_ScrollView->TappedItem() : nullptr; }
    void OnFrame() override;

    engine::Ref<UICommon::UITextCtrl> m_BeforeLevelText;
    engine::Ref<UICommon::UICounter> m_UICounter;
    engine::Ref<UILaboMixParam> m_BeforeParam, m_AfterParam;
    engine::Ref<UISmallItemScrollListView> m_ScrollView;
    engine::Ref<UICommon::UITextCtrl> m_CostNum;

private:
    void UpdateDisplay();
    Shared<User::UserCharaData> m_Base;
    std::vector<Labo::Capsules> m_Stock;
    Labo::Bundle m_Bundle;
    Labo::MixPlan m_Plan;
    Shared<UICommon::UICounter::Data> m_Counter = Shared<UICommon::UICounter::Data>::Make();
};

}  // namespace OutGame

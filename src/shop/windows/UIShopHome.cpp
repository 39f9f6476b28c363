#include "shop/windows/UIShopHome.h"

#include <algorithm>

#include "engine/Convert.h"
#include "ui/base/Show.h"
#include "ui/widgets/UISwitchObjButton.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

DESCRIBE(UIShopHome) {
    FIELD(ref_BtnList).Entries<OutGameDef::ShopKind>().Only<UICommon::UISwitchObjButton>();
    FIELD(m_ScrollViewParent);
}

DESCRIBE(UIShopHomeUI) {
    FIELD(ref_BtnList).Entries<UIShopHomeUI::BTN_KIND>();
    FIELD(ref_UpdateIndicator);
    FIELD(m_UIUpdateTimeText).Inside("ref_UpdateIndicator");
    FIELD(ref_ReloadText).Inside("ref_UpdateIndicator");
    FIELD(m_UpdateCount).Inside("ref_UpdateIndicator");
    FIELD(ref_CampaignBalloon).Inside("ref_UpdateIndicator").Hidden();
    FIELD(ref_DisableListUpdate).Inside("ref_UpdateIndicator").Hidden();
    FIELD(ref_CampaignColor);
}

void UIShopHomeUI::SetLineup(const std::optional<Shop::Lineup>& lineup) {
    Show(ref_UpdateIndicator, lineup.has_value());
    Show(GetBtnObj(Idx(BTN_KIND::LIST_UPDATE)), lineup.has_value());
    if (!lineup) return;
    u64 left = lineup->m_UpdateMax - std::min(lineup->m_UpdateCount, lineup->m_UpdateMax);
    Write(m_UIUpdateTimeText, lineup->m_Until.Format("HH:mm"));
    Write(ref_ReloadText, lineup->m_UpdateCost);
    if (ref_ReloadText) ref_ReloadText->ChangeColor(lineup->m_IsCostCampaign ? ref_CampaignColor : engine::Color());
    if (m_UpdateCount) {
        m_UpdateCount->Init(LowInt(left), LowInt(lineup->m_UpdateMax));
        m_UpdateCount->SetColorMax(lineup->m_IsCountCampaign ? ref_CampaignColor : engine::Color());
    }
    Show(ref_CampaignBalloon, lineup->m_IsCountCampaign || lineup->m_IsCostCampaign);
    Show(ref_DisableListUpdate, left == 0);
}

}  // namespace OutGame

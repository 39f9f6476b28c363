#include "shop/windows/UIShopTradeWindow.h"

#include <algorithm>

#include "core/CommonUtil.h"
#include "core/Global.h"
#include "core/SystemSE.h"
#include "engine/Convert.h"
#include "player/UserParam.h"
#include "ui/base/Show.h"

namespace OutGame {
namespace {

// A number of what is traded as the player reads it; none: it isn't counted.
std::optional<u64> Shown(const UICommon::UIIconPresetReward::IconPresetData& reward, u64 num) {
    switch (reward.m_RewardType) {
        case RewardType::Currency: return Global::GetDispCurrencyMaxIfExceed(num);
        case RewardType::Gold: return Global::GetDispGoldMaxIfExceed(num);
        case RewardType::Item: return UICommon::UIItemBoard::GetDispValueMax(num, CostKind::Item, reward.m_VariableId);
        case RewardType::Character: return num;
        case RewardType::Dna: return Global::GetDispDnaCountMaxIfExceed(num);
        case RewardType::DioramaItem: return Global::GetDispDioramaItemCountMaxIfExceed(num);
        default: return {};
    }
}

}  // namespace

DESCRIBE(UIShopTradeCost) {
    FIELD(m_ItemBoards);
    FIELD(m_CostValues);
    FIELD(m_CostAfters);
}

DESCRIBE(UIShopTradeWindow) {
    FIELD(ref_BtnList).Entries<UIShopTradeWindow::BTN_KIND>();
    FIELD(m_TradeName);
    FIELD(m_IconPreset);
    FIELD(m_IconPos);
    FIELD(m_RemainText);
    FIELD(m_TradeItemNumRoot);
    FIELD(m_ItemNumBeforeText).Inside("m_TradeItemNumRoot");
    FIELD(m_ItemNumAddText).Inside("m_TradeItemNumRoot");
    FIELD(m_ItemNumAfterText).Inside("m_TradeItemNumRoot");
    FIELD(m_CostBoxs);
    FIELD(m_UICounter);
    FIELD(m_MaxBtn);
    METHOD(OnClickMax).On("OnClick", "m_MaxBtn");
}

void UIShopTradeWindow::SetupDisplay(const Shared<ShopGoodsCellData>& goods) {
    m_Goods = goods;
    auto& reward = goods->m_Reward;
    Write(m_TradeName, CommonUtil::ReplaceLineBreak(goods->m_Name, false));
    Show(m_RemainText, goods->m_RemainNum.value_or(0) > 0);
    Write(m_RemainText, goods->m_RemainNum.value_or(0));
    Show(m_TradeItemNumRoot, Shown(reward, 0).has_value());
    if (m_IconPreset) m_Icon.Put(m_IconPreset->Make(reward, m_IconPos), reward.m_RewardType);
    for (size_t i = 0; i < m_CostBoxs.size(); ++i) Show(m_CostBoxs[i], i < goods->m_Costs.size());

    *m_CounterData = {.m_LimitCount = LowInt(goods->m_TradeNumMax), .m_IsValid = true, .m_IsUpdateLimitCount = false};
    if (m_UICounter) m_UICounter->SetData(m_CounterData);
    bool isPossible = goods->m_TradeNumMax > 0;
    if (auto ok = ref_BtnList[static_cast<size_t>(Idx(BTN_KIND::Ok))]) ok->Get<UICommon::UIWindowBtn>()->SetInteractable(isPossible);
    UpdateDisplay();
}
void UIShopTradeWindow::UpdateDisplay() {
    if (m_UICounter) m_UICounter->DispUpdate();
    if (m_MaxBtn) m_MaxBtn->Interactable = !m_CounterData->IsExceedCount();
    auto* player = User::UserParam::I();
    auto times = static_cast<u64>(GetTradeNum());
    auto& reward = m_Goods->m_Reward;
    if (Shown(reward, 0)) {
        u64 held = player->GetRewardPossessionNum(reward.m_RewardType, reward.m_VariableId), added = reward.m_Value * times;
        Write(m_ItemNumBeforeText, *Shown(reward, held));
        Write(m_ItemNumAddText, added);
        Write(m_ItemNumAfterText, *Shown(reward, held + added));
    }
    for (size_t i = 0; i < std::min(m_CostBoxs.size(), m_Goods->m_Costs.size()); ++i) {
        auto& box = m_CostBoxs[i];
        if (!box) continue;
        auto& cost = m_Goods->m_Costs[i];
        u64 held = player->GetCostPossessionNum(cost.m_CostKind, cost.m_CostId), price = cost.m_Value * times;
        bool isLack = held < price;
        Write(box->m_CostValues, price);
        Write(box->m_CostAfters,
              isLack ? Str("-", price - held) : Str(UICommon::UIItemBoard::GetDispValueMax(held - price, cost.m_CostKind, cost.m_CostId)));
        using TEXT_COLOR = UICommon::UITextCtrl::TEXT_COLOR;
        if (box->m_CostAfters) box->m_CostAfters->ChangeColor(isLack ? TEXT_COLOR::RED : TEXT_COLOR::DEFAULT);
        if (box->m_ItemBoards)
            box->m_ItemBoards->Init(Shared<UICommon::UIItemBoard::DispData>::Make(cost.m_CostKind, cost.m_CostId, held), true);
    }
}
void UIShopTradeWindow::OnFrame() {
    Base::OnFrame();
    if (m_Goods && m_CounterData->IsEntered()) UpdateDisplay();
}
void UIShopTradeWindow::OnClickMax() {
    m_CounterData->m_PlayCount = m_CounterData->m_LimitCount;
    if (m_UICounter) m_UICounter->ForceDispUpdate();
    UpdateDisplay();
    PlaySE(SYSTEM_SE::SELECT);
}

}  // namespace OutGame

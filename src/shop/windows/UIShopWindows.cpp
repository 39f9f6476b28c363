#include "shop/windows/UIShopWindows.h"

#include <algorithm>

#include "core/ByName.h"
#include "core/CommonUtil.h"
#include "core/Global.h"
#include "engine/TextUtil.h"
#include "player/UserParam.h"
#include "ui/base/Show.h"

namespace OutGame {
namespace {

using DispData = UICommon::UIItemBoard::DispData;

struct Words {
    const char *title, *question, *result, *name;
};
constexpr ByName<Shop::Param, Words> s_Words = {
    {Shop::Param::Stamina, {"スタミナ回復", "スタミナを回復してよろしいですか？", "スタミナを回復しました。", "スタミナ"}},
    {Shop::Param::DnaQuest,
     {"DNAクエスト挑戦回数回復", "DNA挑戦回数を回復してよろしいですか？", "DNA挑戦回数を回復しました。", "DNAクエスト挑戦回数"}},
    {Shop::Param::Arena,
     {"アリーナ挑戦回数回復", "アリーナ挑戦回数を回復してよろしいですか？", "アリーナ挑戦回数を回復しました。", "アリーナ挑戦回数"}},
    {Shop::Param::CharaStorage,
     {"キャラクター所持枠拡張", "キャラクター所持枠を拡張しますか？", "キャラクター所持枠を拡張しました。", "キャラクター所持枠"}},
};

u64 Held(const DispData& cost) { return User::UserParam::I()->GetCostPossessionNum(cost.m_CostKind, cost.m_CostId); }

void ShowAmount(const engine::Ref<UICommon::UIItemBoard>& board, DispData kind, u64 amount) {
    kind.m_Value = amount;
    if (board) board->Init(Shared<DispData>::Make(kind), true);
}

}  // namespace

DESCRIBE(UIShopBuyCheckDialog) {
    FIELD(ref_BtnList).Entries<UIShopBuyCheckDialog::BTN_KIND>();
    FIELD(m_Title).Title();
    FIELD(m_ItemName);
    FIELD(m_IconPreset);
    FIELD(m_IconParent);
    FIELD(m_Cost);
    FIELD(m_HaveNum);
}
void UIShopBuyCheckDialog::SetDispData(const std::string& title, const ShopGoodsCellData& goods) {
    auto& cost = goods.m_Costs.at(0);
    Write(m_Title, title);
    Write(m_ItemName, CommonUtil::ReplaceLineBreak(goods.m_Name, false));
    ShowAmount(m_Cost, cost, cost.m_Value);
    ShowAmount(m_HaveNum, cost, Held(cost));
    if (m_IconPreset) m_Icon.Put(m_IconPreset->Make(goods.m_Reward, m_IconParent), goods.m_Reward.m_RewardType);
}

DESCRIBE(UIShopLackDialog) {
    FIELD(ref_BtnList).Entries<UIShopLackDialog::BTN_KIND>();
    FIELD(m_MainText);
    FIELD(m_HaveNum);
}
void UIShopLackDialog::SetDispData(const DispData& cost) {
    Write(m_MainText, UICommon::UIItemBoard::NameOf(cost) + "が不足しています。");
    ShowAmount(m_HaveNum, cost, Held(cost));
}

DESCRIBE(UIShopListCheckWindow) {
    FIELD(ref_BtnList).Entries<UIShopListCheckWindow::BTN_KIND>();
    FIELD(m_MainText);
    FIELD(m_GoldBefore);
    FIELD(m_GoldAfter);
}
void UIShopListCheckWindow::SetDispData(u64 gold, u64 cost) {
    auto text = [](u64 amount) { return std::to_string(Global::GetDispGoldMaxIfExceed(amount)); };
    if (m_MainText) m_MainText->SetText(engine::ReplaceAll(m_MainText->DefaultMainText(), "[num]", text(cost)));
    Write(m_GoldBefore, text(gold));
    Write(m_GoldAfter, text(gold - std::min(cost, gold)));
}

DESCRIBE(UIShopOtherCheckWindow) {
    FIELD(ref_BtnList).Entries<UIShopOtherCheckWindow::BTN_KIND>();
    FIELD(m_TitleText).Title();
    FIELD(m_MainText);
    FIELD(m_VariableName);
    FIELD(m_Before);
    FIELD(m_After);
    FIELD(m_TodayRemainNum);
    FIELD(m_HaveNumBefore);
    FIELD(m_HaveNumAfter);
}
void UIShopOtherCheckWindow::SetDispData(const Shop::Raise& raise, const DispData& cost, u64 dnaRecoveriesLeft) {
    auto& text = s_Words[raise.m_Param];
    auto costName = CommonUtil::ReplaceLineBreak(UICommon::UIItemBoard::NameOf(cost), false);
    u64 held = Held(cost);
    Write(m_TitleText, text.title);
    Write(m_MainText, Str(costName, "を", cost.m_Value, "個消費して、\n", text.question));
    Write(m_VariableName, text.name);
    Write(m_Before, raise.m_Before);
    Write(m_After, raise.m_After);
    Show(m_TodayRemainNum, raise.m_Param == Shop::Param::DnaQuest);
    Write(m_TodayRemainNum, Str("( 本日のDNAクエスト挑戦回数回復残り", dnaRecoveriesLeft, "回 )"));
    ShowAmount(m_HaveNumBefore, cost, held);
    ShowAmount(m_HaveNumAfter, cost, held - std::min(held, cost.m_Value));
}

DESCRIBE(UIShopOtherResultWindow) {
    FIELD(ref_BtnList).Entries<UIShopOtherResultWindow::BTN_KIND>();
    FIELD(m_MainText);
    FIELD(m_VariableName);
    FIELD(m_Before);
    FIELD(m_After);
}
void UIShopOtherResultWindow::SetDispData(Shop::Param param, u64 before) {
    auto& text = s_Words[param];
    Write(m_MainText, text.result);
    Write(m_VariableName, text.name);
    Write(m_Before, before);
    Write(m_After, Shop::Now(param));
}

}  // namespace OutGame

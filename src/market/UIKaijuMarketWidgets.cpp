#include "market/UIKaijuMarketWidgets.h"

#include "core/ByName.h"
#include "engine/TextUtil.h"
#include "engine/Widgets.h"

namespace UIKaijuMarket {

DESCRIBE(UIKaijuMarketBtn) {
    FIELD(m_BadgeObj).Hidden();
    FIELD(m_BadgeText).Inside("m_BadgeObj");
}
DESCRIBE(UIKaijuMarketMenu) { FIELD(ref_BtnList).Entries<KaijuMarket::Scene>().Only<UIKaijuMarketBtn>(); }
DESCRIBE(UIKaijuMarketAnnounce) { FIELD(m_MsgText); }
DESCRIBE(UIKaijuMarketQuickMarketInfo) { FIELD(m_InfoText).Text("[n]"); }
DESCRIBE(UIKaijuMarketHistorySub) { FIELD(ref_BtnList).Entries<HistoryTabType>().Only<UICommon::UISwitchObjButton>(); }

void UIKaijuMarketBtn::SetBadge(int num) {
    Show(m_BadgeObj, num > 0);
    Write(m_BadgeText, num);
}
void UIKaijuMarketMenu::SetBadge(KaijuMarket::Scene scene, int num) {
    if (auto tab = GetBtnObj(Idx(scene))) tab->Get<UIKaijuMarketBtn>()->SetBadge(num);
}
void UIKaijuMarketMenu::OnEnable() {
    Base::OnEnable();
    TabLock(true);
}

void UIKaijuMarketAnnounce::Init(AnnounceType type) {
    static constexpr ByName<AnnounceType, const char*> s_MSG = {{AnnounceType::Goods, "出品中の\n怪獣はありません"},
                                                                {AnnounceType::Favorite, "ウォッチ登録した\n怪獣はありません"},
                                                                {AnnounceType::History, "落札履歴は\nありません"},
                                                                {AnnounceType::CancelWait, "キャンセル待ちは\nありません"},
                                                                {AnnounceType::Info, "ログはありません"},
                                                                {AnnounceType::Filter, "フィルタ対象の\n怪獣はありません"}};
    Write(m_MsgText, s_MSG[type]);
}

void UIKaijuMarketQuickMarketInfo::SetRamainNum(int num) {
    if (m_BaseStr.empty()) m_BaseStr = m_InfoText->Text;
    m_InfoText->Text = engine::ReplaceAll(m_BaseStr, "[n]", Str(num));
}

}  // namespace UIKaijuMarket

#include "shop/ShopPopupCtrl.h"

#include "core/ByName.h"
#include "core/SoundMgr.h"
#include "core/SystemSE.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "outgame/Busy.h"
#include "outgame/RewardFlows.h"
#include "outgame/UIOutGameUnitCtrl.h"
#include "player/Stock.h"
#include "shop/ShopGoodsUnit.h"
#include "shop/ShopWindows.h"
#include "system/TutorialMgr.h"
#include "ui/base/Show.h"

namespace OutGame {
namespace {

struct Texts {
    const char *title, *text;
};
constexpr ByName<ShopPopupType, Texts> s_Texts = {
    {ShopPopupType::None, {"", ""}},
    {ShopPopupType::Stamina, {"スタミナ回復", "アイテムを消費してスタミナを回復しますか？"}},
    {ShopPopupType::DnaQuest, {"DNAクエスト挑戦回数回復", "アイテムを消費して挑戦回数を回復しますか？"}},
    {ShopPopupType::Facter, {"万能強化因子購入", "万能強化因子が購入できます。"}},
};

std::shared_ptr<ShopSubUnitBase> MakeUnit(ShopPopupType type) {
    if (type == ShopPopupType::Facter)
        return std::make_shared<ShopOtherUnit>(ItemType::Other, GameDataMgr::I()->GetDBConstVlaue(ConstCategory::AllPurposeFactorId));
    return std::make_shared<ShopRecoveryUnit>(type == ShopPopupType::Stamina ? ItemType::StaminaRecovery : ItemType::DnaQuestNumRecovery);
}

}  // namespace

DESCRIBE(UIShopPopupWindow) {
    FIELD(ref_BtnList).Entries<UIShopPopupWindow::BTN_KIND>();
    FIELD(m_Title).Title();
    FIELD(m_AddText);
    FIELD(m_ScrollViewParent);
    FIELD(m_WindowParent);
}

DESCRIBE(ShopPopupCtrl) {}

engine::Routine ShopPopupCtrl::Init(engine::Ref<engine::SceneObject> parent, std::shared_ptr<UIOutGameUnitCtrl> holder) {
    m_Parent = parent;
    m_UnitCtrl = holder;
    co_return;
}
// With the first popup, since most players never open one.
engine::Routine ShopPopupCtrl::LoadParts() {
    if (m_Windows) co_return;
    co_await m_Window.Load("UI/Shop/pfb_ui_Shop_Popup", m_Parent);
    co_await m_SettlementLaw.Load("UI/Menu/Window/pfb_ui_Menu_Window_SettlementLaw", m_Parent);
    co_await m_TransactionLaw.Load("UI/Menu/Window/pfb_ui_Menu_Window_TransactionLaw", m_Parent);
    if (m_Window->m_WindowParent) m_Window->m_WindowParent->SetAsLastSibling();  // a question locks the buttons below it
    m_Windows = std::make_shared<ShopWindows>();
    co_await m_Windows->Load(m_Window->m_WindowParent);
}
engine::Routine ShopPopupCtrl::OpenWindow(ShopPopupType popupType) {
    if (popupType == ShopPopupType::None) co_return;
    struct Open {
        ShopPopupCtrl* popup;
        std::shared_ptr<ShopSubUnitBase> unit;
        ~Open() {
            unit->Dispose();
            popup->m_Window.SetActive(false);
            popup->m_IsClosed = true;
        }
    } open{this, MakeUnit(popupType)};
    m_IsClosed = false;
    {
        Busy busy(m_UnitCtrl ? m_UnitCtrl->prop_CanvasCtrl() : engine::Ref<UICommon::CanvasCtrl>());
        if (!co_await Fetch({Stock::Products, Stock::Items})) co_return;
        co_await LoadParts();
        co_await open.unit->Init({m_UnitCtrl, m_Window->m_ScrollViewParent, m_Windows});
    }
    Write(m_Window->m_Title, s_Texts[popupType].title);
    Write(m_Window->m_AddText, s_Texts[popupType].text);
    m_Window.Open();
    co_await open.unit->ExecUnit();
    if (popupType == ShopPopupType::Stamina && !TutorialMgr::I()->IsPlaying())
        Sound::SoundMgr::I()->PlayVoice("sv_Navi_QuestStaminaRecovery");
    for (;;) {
        co_await engine::NextFrame();
        if (auto action = open.unit->Update(); !action.IsNone()) {
            co_await std::move(action);
        } else if (m_Window->IsClick()) {
            auto button = m_Window->ClickBtn<UIShopPopupWindow::BTN_KIND>();
            if (button == UIShopPopupWindow::BTN_KIND::RETURN) break;
            co_await ShowLegal(button == UIShopPopupWindow::BTN_KIND::SPECIAL_TRANSACTION ? m_SettlementLaw : m_TransactionLaw);
        }
    }
    PlaySE(SYSTEM_SE::CANCEL);
}
void ShopPopupCtrl::SetAsLastSibling() {
    for (auto* object : {m_Window.Inst().Get(), m_SettlementLaw.Inst().Get(), m_TransactionLaw.Inst().Get()})
        if (object) object->SetAsLastSibling();
}
void ShopPopupCtrl::OnDestroy() {
    m_Window.Dispose();
    m_SettlementLaw.Dispose();
    m_TransactionLaw.Dispose();
    m_UnitCtrl = nullptr;
}

}  // namespace OutGame

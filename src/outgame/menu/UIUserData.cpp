#include "outgame/menu/UIUserData.h"

#include "collection/preview/UIKaijuProjection.h"
#include "core/Global.h"
#include "engine/Template.h"
#include "engine/TextUtil.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBUserRank.h"
#include "player/UserParam.h"
#include "ui/lists/UIObjResizeContent.h"
#include "ui/widgets/UIGauge.h"
#include "units/CharaData.h"

using engine::Ref;

namespace OutGame {

// ---- A line

DESCRIBE(UIUserDataCell) {
    FIELD(ref_Icon);
    FIELD(ref_Text);
}

void UIUserDataCell::OnCreate() {
    m_SmallIconSpr.AllLoadSprite("UI/Common/BasicUI/Materials/img_ui_BasicUI_icon_00", "icon");
    m_SmallIconSpr.AddDictionary(SMALL_ICON_TYPE::TOLL, "img_ui_BasicUI_icon_ISHI", true);
    m_SmallIconSpr.AddDictionary(SMALL_ICON_TYPE::GOLD, "img_ui_BasicUI_icon_GOLD", true);
}
void UIUserDataCell::Init(const std::string& text, SMALL_ICON_TYPE type) {
    SetDispIcon(type != SMALL_ICON_TYPE::NONE);
    if (ref_Icon && type != SMALL_ICON_TYPE::NONE) ref_Icon->Sprite = m_SmallIconSpr.GetSprite(type);
    if (ref_Text) ref_Text->Text = text;
}
void UIUserDataCell::SetDispIcon(bool is_disp) {
    if (ref_Icon) ref_Icon->Owner().SetActive(is_disp);
}

// ---- The favourite kaiju

DESCRIBE(UIUserPartnerSlot) { FIELD(ref_DispSlot); }

void UIUserPartnerSlot::SetupSlot(const Shared<CharaData>& kaiju) {
    if (!kaiju || !kaiju->BaseParam()) return;
    if (ref_DispSlot) {
        ref_DispSlot->Init(kaiju->BaseParam()->GetDispCharaParam());
        ref_DispSlot->SetNickName(kaiju->NickName().Value());
    }
    if (!m_UICamera->IsLoaded()) StartRoutine(LoadObject());
}
engine::Routine UIUserPartnerSlot::LoadObject() {
    co_await m_UICamera->LoadAsyncWait("UI/Menu/pfb_ui_Menu_PartnerProjectionCamera");
    m_UICamera->SetActive(true);
}
void UIUserPartnerSlot::Init() {
    if (ref_DispSlot) ref_DispSlot->Delete();
}
void UIUserPartnerSlot::OnDestroy() {
    Init();
    m_UICamera->Dispose();
}

// ---- The page

DESCRIBE(UIUserData) {
    FIELD(tmpl_InfoCell).Each<UIUserDataCell>();
    FIELD(ref_UserName);
    FIELD(ref_UserId).Text("ユーザーID：[user_id]");
    FIELD(ref_UserRank);
    FIELD(ref_NextExp);
    FIELD(ref_Message);
    FIELD(ref_ExpGauge);
    FIELD(ref_ScrollContent);
    FIELD(ref_PartnerSlot);
    FIELD(ref_BtnList).Entries<UIUserData::BTN_KIND>();
}

void UIUserData::Init(const DispData& data) {
    if (!data.m_UserData) return;
    auto& user = *data.m_UserData;
    ref_UserName->Text = user.m_UserName;
    ref_Message->Text = user.m_Profile;
    if (std::exchange(m_Is1stDispUpdate, true)) return;
    ref_PartnerSlot->SetupSlot(data.m_Favourite);
    ref_UserId->Text = engine::ReplaceAll(ref_UserId->Text, "[user_id]", std::to_string(user.m_PlayerCode));
    ShowRank(user);
    for (int kind = 0; kind < Idx(TEXT_KIND::NUM); ++kind) SetupReplaceInfo(static_cast<TEXT_KIND>(kind), user);
    ref_ScrollContent->ResetContentSize();
}

void UIUserData::ShowRank(const User::UserData& user) {
    ref_UserRank->Text = std::to_string(user.m_UserRank);
    auto progress = DB::UserRankProgress::Of(static_cast<u32>(std::max(user.m_UserRank, 0)), user.m_UserExp);
    ref_NextExp->Text = std::to_string(Global::GetDispNextExpMaxIfExceed(progress.m_NeedExp));
    ref_ExpGauge->Init(static_cast<float>(progress.m_Exp), static_cast<float>(std::max<u64>(progress.m_MaxExp, 1)), 0);
}

void UIUserData::SetupReplaceInfo(TEXT_KIND kind, const User::UserData& user) {
    auto cell = engine::Instantiate(tmpl_InfoCell, &ref_ScrollContent->Owner());
    ref_ScrollContent->AddObject(cell);
    cell->SetActive(true);
    using ICON = UIUserDataCell::SMALL_ICON_TYPE;
    auto show = [&](const std::string& text, ICON icon = ICON::NONE) {
        if (auto line = cell->Get<UIUserDataCell>()) line->Init(text, icon);
    };
    auto ofMax = [](int count, int max) { return std::to_string(count) + "/" + std::to_string(max); };
    switch (kind) {
        case TEXT_KIND::GELDNIUM:
            return show("ゲルダストーン：" + std::to_string(Global::GetDispCurrencyMaxIfExceed(user.TotalCurrency())) + "\t", ICON::TOLL);
        case TEXT_KIND::GOLD: return show("ゴールド：" + std::to_string(Global::GetDispGoldMaxIfExceed(user.m_Gold)), ICON::GOLD);
        case TEXT_KIND::CHARACTOR:
            return show("怪獣：" + ofMax(Global::GetDispCharaPossessionMaxIfExceed(user.m_CharaNum),
                                         Global::GetDispCharaPossessionMaxIfExceed(user.m_CharaStorageMax)));
        case TEXT_KIND::FRIEND: return show("フレンド：" + ofMax(user.m_FriendNum, user.m_FriendStorageMax));
        case TEXT_KIND::START_DATE: return show("ゲーム開始日：" + user.m_GameStartDate.Format("yyyy/MM/dd"));
        case TEXT_KIND::TOTAL_DATE: return show("累計ログイン日数：" + std::to_string(user.m_TotalLoginNum) + "日");
        case TEXT_KIND::CONTINUITY_DATE: return show("連続ログイン日数：" + std::to_string(user.m_ContinuousLoginNum) + "日");
        default: return;
    }
}

void UIUserData::OnDestroy() {
    if (ref_PartnerSlot) ref_PartnerSlot->Init();
}

}  // namespace OutGame

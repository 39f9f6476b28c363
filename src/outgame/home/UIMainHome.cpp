#include "outgame/home/UIMainHome.h"

#include "core/ByName.h"
#include "masterdata/DBCharaParam.h"
#include "net/Server.h"
#include "player/UserParam.h"
#include "units/CharaData.h"

using engine::Ref;
using engine::SceneObject;

namespace OutGame {
namespace {

OutGameDef::SCREEN_KIND ScreenOf(int button) {
    using enum OutGameDef::SCREEN_KIND;
    using B = UIMainHome::BTN_KIND;
    static constexpr ByName<B, OutGameDef::SCREEN_KIND> OUTGAME_SCREEN_KIND_ARY = {
        {B::QUEST, QUEST},         {B::ARENA, ARENA},
        {B::MARKET, MARKET},       {B::KAIJU, KAIJU},
        {B::LABO, LABO},           {B::SHOP, SHOP},
        {B::EVENT_BANNER, NONE},   {B::INFO, NONE},
        {B::PRESENT, PRESENT_BOX}, {B::MISSION, MISSION_LIST},
        {B::MENU, MENU},           {B::BEGINER_MISSION, MISSION_LIST},
        {B::DIORAMA, DIORAMA},     {B::TOWER__TOP, TOWER__TOP},
        {B::QUESTIONNAIRE, NONE},  {B::RETURN, RETURN}};
    return OUTGAME_SCREEN_KIND_ARY.Get(static_cast<B>(button), NONE);
}

}  // namespace

// ---- Buttons

DESCRIBE(UIMainHomeBtn) {
    FIELD(ref_BadgeAttach);
    FIELD(ref_NewBadge).Hidden();
    FIELD(ref_Image).None();
}
void UIMainHomeBtn::OnCreate() {
    Base::OnCreate();
    if (ref_Image) m_DefColor = ref_Image->Color;
}
void UIMainHomeBtn::SetBtnEnableColor(bool is_active) {
    if (ref_Image) ref_Image->Color = is_active ? m_DefColor : engine::Color{0.5f, 0.5f, 0.5f, 1};
}
void UIMainHomeBtn::DispBadgeNew(bool is_disp) { Show(ref_NewBadge, is_disp); }

DESCRIBE(UIMainHomeMarketBtn) { FIELD(ref_UnPaidBadge).Hidden(); }
void UIMainHomeMarketBtn::DispBadgeUnPaid(bool is_disp) { Show(ref_UnPaidBadge, is_disp); }

DESCRIBE(UIMainHomeLockBtn) { FIELD(ref_OffObj); }
void UIMainHomeLockBtn::SetDisp(bool flag) {
    Show(ref_OffObj, !flag);
    Show(OnObj(), flag);
}

DESCRIBE(UIMainHomeArenaBtn) {
    FIELD(ref_OnCloseObj).Hidden();
    FIELD(ref_OnOpenObj).Hidden();
}
void UIMainHomeArenaBtn::Setup(bool is_valid) {
    Show(ref_OnCloseObj, false);
    Show(ref_OnOpenObj, false);
    if (is_valid) {
        bool isOpen = User::UserParam::I()->IsArenaOpen;
        SetText(isOpen ? User::UserParam::I()->ArenaEndDate().Format("MM/dd HH:mm") + " まで" : "");
        m_ref_OnButton = isOpen ? ref_OnOpenObj : ref_OnCloseObj;
    }
    SetDisp(is_valid);
}

DESCRIBE(UIMainHomeTowerBtn) { FIELD(ref_OnObj).Hidden(); }

// ---- The panel

DESCRIBE(UIMainHome) {
    d.Needs<UIMainTopSubPartsUser>();
    FIELD(ref_BtnList)
        .Entries<UIMainHome::BTN_KIND>()
        .Bare()
        .With<UICommon::UIOutGameBtn>({"QUEST", "KAIJU", "LABO", "SHOP", "INFO", "PRESENT", "MISSION", "MENU", "BEGINER_MISSION", "DIORAMA",
                                       "QUESTIONNAIRE", "RETURN"})
        .With<UIMainHomeArenaBtn>({"ARENA"})
        .With<UIMainHomeMarketBtn>({"MARKET"})
        .With<UIMainHomeTowerBtn>({"TOWER__TOP"})
        .With<UIBannerSelect>({"EVENT_BANNER"});
    FIELD(ref_KaijuProj);
}

template <class T>
Ref<T> UIMainHome::Btn(BTN_KIND kind) {
    auto object = Base::GetBtnObj(Idx(kind));
    return object ? object->Get<T>() : Ref<T>();
}

void UIMainHome::OnCreate() {
    Base::OnCreate();
    m_UIMainUIUser = Get<UIMainTopSubPartsUser>();
    m_ref_UIBanner = Btn<UIBannerSelect>(BTN_KIND::EVENT_BANNER);
}

void UIMainHome::Init() {
    SetupButton();
    for (int i = 0; i < static_cast<int>(ref_BtnList.size()); ++i) {
        auto screen = ScreenOf(i);
        bool isBuilt = screen == SCREEN_KIND::RETURN || (screen != SCREEN_KIND::NONE && *OutGameDef::ScreenTemplate(screen));
        auto button = Btn<UICommon::UIOutGameBtnBase>(static_cast<BTN_KIND>(i));
        if (button && !isBuilt) button->SetEnable(false);
    }
    for (auto kind : {BTN_KIND::MARKET, BTN_KIND::EVENT_BANNER, BTN_KIND::INFO, BTN_KIND::QUESTIONNAIRE}) SetActiveBtn(kind);
    if (auto arena = Btn<UIMainHomeArenaBtn>(BTN_KIND::ARENA)) arena->Setup(User::UserParam::I()->IsArenaUnlocked());
    if (auto tower = Btn<UIMainHomeTowerBtn>(BTN_KIND::TOWER__TOP)) tower->SetDisp(User::UserParam::I()->IsArenaUnlocked());
    SetDispBtn(BTN_KIND::RETURN, false);
    if (auto market = Btn<UIMainHomeMarketBtn>(BTN_KIND::MARKET)) market->SetBtnEnableColor(!User::UserParam::I()->IsMarketPenalty());
    DispQuestnNeire();
}
void UIMainHome::OnEnableDispUpdate() {
    if (auto arena = Btn<UIMainHomeArenaBtn>(BTN_KIND::ARENA)) arena->Setup(User::UserParam::I()->IsArenaUnlocked());
    DispQuestnNeire();
}
void UIMainHome::DispQuestnNeire() {
    auto button = Btn<UICommon::UIOutGameBtnBase>(BTN_KIND::QUESTIONNAIRE);
    if (!button || !User::UserParam::I()->IsUnBannerData()) return;
    auto& banner = User::UserParam::I()->UnBannerDataList().front();
    DateTime now = Server::Now();
    bool isCurrent = banner.m_StartDate <= now && now <= banner.m_EndDate;
    SetDispBtn(BTN_KIND::QUESTIONNAIRE, isCurrent);
    button->SetEnableInput(isCurrent);
}

void UIMainHome::OnFrame() {
    Base::OnFrame();
    if (!IsDispUpdateUIMainValue || !m_UIMainValue || !m_UIMainUIUser) return;
    auto& v = *m_UIMainValue;
    int min = static_cast<int>(v.m_min), sec = static_cast<int>(v.m_sec);
    bool isFull = v.m_StaminaNum >= v.m_StaminaMax;
    if (std::exchange(m_DiffSec, 60 * min + sec) == 60 * min + sec && !isFull) return;
    m_UIMainUIUser->SetStamina(v.m_StaminaNum, v.m_StaminaMax);
    if (isFull) m_UIMainUIUser->SetStaminaRecoveryTime("");
    else m_UIMainUIUser->SetStaminaRecoveryTime(min, sec);
    IsDispUpdateUIMainValue = !isFull;
}
void UIMainHome::SetUIMainCtrlValue(const Shared<MainDispValue>& value) {
    if (!m_UIMainUIUser) m_UIMainUIUser = Get<UIMainTopSubPartsUser>();
    if (!m_UIMainUIUser || !value) return;
    m_UIMainUIUser->SetName(value->m_UserName);
    m_UIMainUIUser->SetUserRank(value->m_UserRank);
    m_UIMainUIUser->SetCurrency(value->m_Currency);
    m_UIMainUIUser->SetGold(value->m_Gold);
    m_UIMainUIUser->SetUserExp(value->m_UserRank, value->m_UserExp);
    m_UIMainUIUser->SetStamina(value->m_StaminaNum, value->m_StaminaMax);
    m_UIMainValue = value;
    IsDispUpdateUIMainValue = true;
}

void UIMainHome::SetActiveAllBtn(bool is_active) {
    for (int i = 0; i < static_cast<int>(ref_BtnList.size()); ++i)
        if (auto button = Btn<UICommon::UIOutGameBtnBase>(static_cast<BTN_KIND>(i))) button->SetEnable(is_active);
    for (auto kind : {BTN_KIND::ARENA, BTN_KIND::TOWER__TOP})
        if (auto button = Btn<UIMainHomeLockBtn>(kind)) button->SetEnableInput(false);
}
void UIMainHome::SetActiveBtn(BTN_KIND kind) {
    if (auto button = Btn<UICommon::UIOutGameBtnBase>(kind)) button->SetEnable(true);
}
void UIMainHome::SetActiveOnlyOneBtn(BTN_KIND kind) {
    SetActiveAllBtn(false);
    SetActiveBtn(kind);
}
void UIMainHome::SetDispBtn(BTN_KIND kind, bool is_disp) { Show(Base::GetBtnObj(Idx(kind)), is_disp); }

engine::Routine UIMainHome::LoadAndSetupBanner(List<User::BannerData> list) {
    if (!list.IsNone() && list.empty()) SetDispBtn(BTN_KIND::EVENT_BANNER, false);
    if (m_ref_UIBanner) co_await m_ref_UIBanner->LoadAsyncSetup(list);
}

// ---- The partner

void UIMainHome::SetupPartnerChara(const Shared<CharaData>& chara) {
    if (!ref_KaijuProj) return Log::Error("キャラクター表示用のプレハブが設定されてない");
    if (!chara || !chara->CurrentParam()) return Log::Error("パートナーキャラがNULL");
    if (std::exchange(m_CrntFvoriteCharaParamId, chara->CurrentParam()->m_Id) != chara->CurrentParam()->m_Id)
        ref_KaijuProj->Init(chara->CurrentParam()->GetDispCharaParam());
    ref_KaijuProj->SetNickName(chara->NickName().Value());
}
void UIMainHome::CharaDestroy() {
    if (ref_KaijuProj) ref_KaijuProj->Delete();
    m_CrntFvoriteCharaParamId = 0;
}
void UIMainHome::SetCharaPos(float x, float y, float z) {
    if (ref_KaijuProj) ref_KaijuProj->SetPosition(x, y, z);
}
void UIMainHome::SetCharaRotaion(float x, float y, float z) {
    if (ref_KaijuProj) ref_KaijuProj->SetRotation(x, y, z);
}

// ---- Badges and clicks

void UIMainHome::SetBadge(BTN_KIND kind, const Ref<SceneObject>& badge) {
    if (auto button = Btn<UICommon::UIOutGameBtn>(kind)) button->BadgeAttach(badge);
}
void UIMainHome::SetDispBadgeMarketNew(bool is_disp) {
    if (auto market = Btn<UIMainHomeMarketBtn>(BTN_KIND::MARKET)) market->DispBadgeNew(is_disp);
}
void UIMainHome::SetDispBadgeMarketUnPaid(bool is_disp) {
    if (auto market = Btn<UIMainHomeMarketBtn>(BTN_KIND::MARKET)) market->DispBadgeUnPaid(is_disp);
}
void UIMainHome::SetDispBadgeArenaNew(bool is_disp) {
    if (auto arena = Btn<UIMainHomeArenaBtn>(BTN_KIND::ARENA)) arena->DispBadgeNew(is_disp);
}
OutGameDef::SCREEN_KIND UIMainHome::GetSelectScreen() { return ScreenOf(m_ClickBtn); }
Ref<SceneObject> UIMainHome::GetBtnObj(int kind) {
    if (kind >= 0 && static_cast<size_t>(kind) < ref_BtnList.size()) return Base::GetBtnObj(kind);
    Log::Error("BTN_KINDとボタンオブジェクトの配列数がおかしい");
    return {};
}

}  // namespace OutGame

#include "collection/detail/UIDetailStatus.h"

#include <algorithm>

#include "assets/SpriteCtrl.h"
#include "collection/UIKaijuListCell.h"
#include "collection/detail/UIDetailSkillEquipPanel.h"
#include "collection/detail/UIDetailSkillStatePanel.h"
#include "collection/detail/UIDetailStatusRadarChart.h"
#include "collection/detail/UISkillDetailWindow.h"
#include "core/Global.h"
#include "core/SystemSE.h"
#include "engine/AltText.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/enums/PlayerSide.h"
#include "masterdata/enums/Skill.h"
#include "outgame/menu/UISwitchButton.h"
#include "player/UserCharaData.h"
#include "system/SystemScreen.h"
#include "ui/widgets/UITextCtrl.h"
#include "units/CharaParameterBoard.h"

namespace UIDetail {

DESCRIBE(UIDetailStatus) {
    FIELD(m_Bg).Everywhere();
    FIELD(m_AnotherName);
    FIELD(m_KaijuName);
    FIELD(m_NickName);
    FIELD(m_UICharaCellBase).Template();
    FIELD(m_CellAttachPos);
    FIELD(m_RaceName);
    FIELD(m_SeriesRoot);
    FIELD(m_SeriesImages).Count(1).Inside("m_SeriesRoot");
    FIELD(m_IconObj);
    FIELD(m_LockOnObj).Inside("m_IconObj").Hidden();
    FIELD(m_FavoriteOnObj).Inside("m_IconObj").Hidden();
    FIELD(m_SupprtOnObj).Inside("m_IconObj").Hidden();
    FIELD(m_LockObj).Inside("m_IconObj");
    FIELD(m_FavoriteObj).Inside("m_IconObj");
    FIELD(m_SupportObj).Inside("m_IconObj");
    FIELD(m_StatusCaution).Hidden();
    FIELD(m_Lv);
    FIELD(m_MaxLv);
    FIELD(m_NextExp);
    FIELD(m_ExpGauge);
    FIELD(m_Hp);
    FIELD(m_MaxHp);
    FIELD(m_HpGauge);
    FIELD(m_TotalPower);
    FIELD(m_AttackTypeObj).Entries<AttackType>();
    FIELD(m_AttackAttribute);
    FIELD(m_WeekImage_1);
    FIELD(m_Range);
    FIELD(m_Move);
    FIELD(m_Attack);
    FIELD(m_ShortRangeDef);
    FIELD(m_LongRangeDef);
    FIELD(m_Luck);
    FIELD(m_HitRate);
    FIELD(m_AvoidRate);
    FIELD(m_SpName);
    FIELD(m_SpAttackAttribute);
    FIELD(m_SpLevel);
    FIELD(m_MaxSpLevel);
    FIELD(m_SpAttack);
    FIELD(m_NeedSpText);
    FIELD(m_NeedSpCount);
    FIELD(m_SpDetailBtn);
    FIELD(m_FactorCount);
    FIELD(m_ElementNum);
    FIELD(m_BoardDetailMark);
    FIELD(m_BaseColorAnim);
    FIELD(m_BoardAnimators).Entries<BoardAnimKind>();
    FIELD(m_DefaultColor);
    FIELD(m_GoodColor);
    FIELD(m_BadColor);
    FIELD(m_TabCtrl);
    FIELD(m_EquipSkillPanel).Hidden();
    FIELD(m_RadarChartPanel).Hidden();
    FIELD(m_SkillPanel).Hidden();
    FIELD(m_MarketPanel).Hidden();
    FIELD(m_TimeTitelText).Inside("m_MarketPanel");
    FIELD(m_DateTimeText).Inside("m_MarketPanel");
    FIELD(m_NowBidNum).Inside("m_MarketPanel");
    FIELD(m_TimeChangeBtn).Inside("m_MarketPanel");
    FIELD(m_CloseBtn);
    METHOD(OnClickClose).Button("m_CloseBtn");
    METHOD(OnClickLock).Button("m_IconObj/m_LockObj");
    METHOD(OnClickFavorite).Button("m_IconObj/m_FavoriteObj");
    METHOD(OnClickSupport).Button("m_IconObj/m_SupportObj");
    METHOD(OnClickLeaderSkill);
    METHOD(OnClickUniqueSkill);
    METHOD(OnClickCommonSkill);
    METHOD(OnClickSpAttack).Button("m_SpDetailBtn");
    METHOD(OnClickParameterBoard).Button("m_ElementNum");
    METHOD(OnClickTimeChange).Button("m_MarketPanel/m_TimeChangeBtn");
    METHOD(OnClickChangePanel);
    FIELD(m_SkillDetailBase).None();
    FIELD(m_SpAttackDetailBase).None();
}

void UIDetailStatus::OnCreate() {
    if (m_SkillDetailBase) m_SkillDetail = Instantiate(m_SkillDetailBase, engine::Ref(&Owner()));
    if (m_SpAttackDetailBase) m_SpAttackDetail = Instantiate(m_SpAttackDetailBase, engine::Ref(&Owner()));
    ::Show(m_SkillDetail, false);
    ::Show(m_SpAttackDetail, false);
    if (m_UICharaCellBase && m_CellAttachPos) m_Cell = Instantiate(m_UICharaCellBase, m_CellAttachPos);
    for (auto& animator : m_BoardAnimators) m_BoardAnims.emplace_back(animator, 0);
    AddPanels();
}

// ---- What to show

DetailStatusData UIDetailStatus::SetupDetailStatus(const Shared<CharaData>& charaData, bool isFriend) {
    if (!charaData) return {};
    return {.CharaData = charaData, .Hp = charaData->Spec().HP, .SpecData = SpecOf(*charaData, false), .IsFriend = isFriend};
}
void UIDetailStatus::ApplyDetailStatus(const Shared<CharaData>& charaData, DisplayType displayType, PlayerSide side,
                                       SpecDispType specDispType, bool isFriend) {
    m_SpecDispType = specDispType;
    ApplyDetailStatus(SetupDetailStatus(charaData, isFriend), displayType, side);
    ::Show(m_StatusCaution, false);
}
void UIDetailStatus::ApplyDetailStatusLevelMax(u64 charaParamId, DisplayType displayType, PlayerSide side) {
    auto kaiju = AtHighestLevel(charaParamId);
    ApplyDetailStatus(kaiju, displayType, side, SpecDispType::LevelMax, false);
    ::Show(m_StatusCaution, kaiju && !kaiju->IsSkillInheritChara());
}

void UIDetailStatus::ApplyDetailStatus(const DetailStatusData& data, DisplayType displayType, PlayerSide side) {
    if (!data.CharaData || !data.CharaData->CurrentParam()) {
        m_Data = {};
        return Log::Error("キャラデータがnull");
    }
    m_Data = data;
    m_DisplayType = displayType;
    m_Page = PageOf(data);
    ShowSide(side);
    ShowTexts();
    ShowBoardProgress(side == PlayerSide::Player && displayType != DisplayType::Battle && !data.IsFriend);
    m_RaisedByBoard.clear();
    if (displayType == DisplayType::Battle) ShowBattleValues();
    else StartBoardDisplay();
    ShowIcons();
    DispPanelSetting();
    ShowSeries();
    m_IsClosedOnWindow = true;
}

// ---- The parts

void UIDetailStatus::ShowSide(PlayerSide side) {
    static constexpr const char* Clips[] = {"1P", "2P"};
    if (side != PlayerSide::Player && side != PlayerSide::Enemy) return Log::Warning("<color=red>未対応なPlayerSide:", side, "</color>");
    if (m_BaseColorAnim) UIAnimatorCtrl(m_BaseColorAnim, 0).Play(Clips[Idx(side)]);
}

void UIDetailStatus::ShowTexts() {
    Write(m_RaceName, m_Page.race);
    const std::pair<engine::Ref<engine::Label>, std::string> texts[] = {{m_NickName, m_Page.nickName},
                                                                        {m_KaijuName, m_Page.name},
                                                                        {m_AnotherName, m_Page.anotherName},
                                                                        {m_Lv, m_Page.lv},
                                                                        {m_MaxLv, m_Page.maxLv},
                                                                        {m_NextExp, m_Page.nextExp},
                                                                        {m_Range, m_Page.range},
                                                                        {m_SpName, m_Page.spName},
                                                                        {m_SpLevel, m_Page.spLevel},
                                                                        {m_MaxSpLevel, m_Page.maxSpLevel},
                                                                        {m_NeedSpText, m_Page.needSpText},
                                                                        {m_NeedSpCount, m_Page.needSp}};
    for (auto& [label, text] : texts) {
        Write(label, text);
        ::Show(label, !text.empty());
    }
    for (auto& [gauge, rate] : {std::pair(m_HpGauge, m_Page.hp), {m_ExpGauge, m_Page.exp}})
        if (gauge) gauge->Place().SetLocalScale({static_cast<float>(std::clamp(rate, 0.0, 1.0)), 1, 1});
}

void UIDetailStatus::ShowBoardProgress(bool canOpen) {
    if (auto button = m_ElementNum ? m_ElementNum->Get<engine::Button>() : nullptr) button->SetEnabled(canOpen);
    ::Show(m_BoardDetailMark, canOpen);
    ::Show(m_ElementNum, m_Page.hasBoard);
    ::Show(m_FactorCount, m_Page.hasFactors);
    if (!m_Page.hasBoard) return;
    auto& board = Kaiju().CharaBoard();
    Write(m_FactorCount, board->Factor());
    if (m_ElementNum)
        m_ElementNum->Init(static_cast<int>(board->ElementIds().size()),
                           board->GetAllElementNum(Kaiju().BaseParam()->m_ParameterBoardGroupId));
}

void UIDetailStatus::ShowIcons() {
    auto& param = *Kaiju().CurrentParam();
    if (m_Cell) {
        auto cell = Shared<OutGame::KaijuCellData>::Make();
        cell->m_CharaData = m_Data.CharaData;
        m_Cell->SetUpCell(cell);
        m_Cell->SetEnable(false);
    }
    bool isKaiju = m_Page.look == Look::Kaiju, isHero = m_Page.look == Look::Hero;
    for (size_t i = 0; i < m_AttackTypeObj.size(); ++i) ::Show(m_AttackTypeObj[i], isKaiju && i == static_cast<size_t>(param.m_AttackType));
    m_AttributeIcons.Show(m_WeekImage_1, isHero ? AttributeType::None : Kaiju().Spec().WeakAttributeWithSkill());
    m_AttributeIcons.Show(m_AttackAttribute, param.m_NormalAttackAttribute);
    m_AttributeIcons.Show(m_SpAttackAttribute, param.m_SpAttackAttribute);
    ::Show(m_CloseBtn, true);
    ::Show(m_SupportObj, m_Page.look != Look::Material);
    ::Show(m_FavoriteObj, m_Page.look != Look::Material);
    ::Show(m_SpDetailBtn, Kaiju().BaseParam()->m_SpAttackParamId != 0);
}

// Each series has a sheet with as many sprites as the page has images.
void UIDetailStatus::ShowSeries() {
    int series = Kaiju().BaseParam()->SeriesKind();
    m_SeriesLoad.Stop();
    ::Show(m_SeriesRoot, series > 0);
    if (!m_SeriesRoot || series <= 0 || m_SeriesImages.empty()) return;
    auto number = Str(series);
    number.insert(0, 3 - std::min<size_t>(3, number.size()), '0');
    m_SeriesLoad = StartRoutine(LoadSeries("UI/Common/Icon/IconSeries/Materials/img_ui_IconSeries_" + number));
    if (static_cast<size_t>(series) < Global::s_SeriesName.size() && m_SeriesImages[0])
        engine::AltText::Set(m_SeriesImages[0]->Owner(), Global::s_SeriesName[static_cast<size_t>(series)]);
}
engine::Routine UIDetailStatus::LoadSeries(std::string path) {
    m_SeriesSprites = std::make_shared<UICommon::SpriteCtrl<int>>();
    if (m_NoSeries.empty())
        for (auto& image : m_SeriesImages) m_NoSeries.push_back(image ? image->Sprite : nullptr);
    for (size_t i = 0; i < m_SeriesImages.size(); ++i)
        if (m_SeriesImages[i]) m_SeriesImages[i]->Sprite = m_NoSeries[i];
    co_await m_SeriesSprites->LoadAsyncAllSprite(path);
    for (size_t i = 0; i < m_SeriesImages.size(); ++i) {
        auto key = static_cast<int>(i);
        m_SeriesSprites->AddDictionary(key, key);
        auto sprite = m_SeriesSprites->GetSprite(key);
        if (!sprite || !m_SeriesImages[i]) continue;
        m_SeriesImages[i]->Sprite = sprite;
        m_SeriesImages[i]->Color = {1, 1, 1, 1};
    }
}

void UIDetailStatus::SetIcon(const Shared<User::UserCharaData>& userCharaData) {
    if (!userCharaData || m_DisplayType != DisplayType::Normal || m_Page.look == Look::Hero) return;
    bool isKaiju = m_Page.look == Look::Kaiju;
    ::Show(m_IconObj, true);
    ::Show(m_LockOnObj, userCharaData->IsLock);
    ::Show(m_FavoriteOnObj, isKaiju && userCharaData->IsFavorite);
    ::Show(m_SupprtOnObj, isKaiju && userCharaData->IsSupport);
    auto setOn = [](auto& part, bool isOn, bool mayEnd) {
        if (!part) return;
        engine::AltText::SetState(*part, isOn ? "on" : "");
        if (auto button = part->template Get<engine::Button>()) button->Interactable = !isOn || mayEnd;
    };
    setOn(m_LockObj, userCharaData->IsLock, true);
    setOn(m_FavoriteObj, userCharaData->IsFavorite, false);  // another one takes the place, nobody gives it up
    setOn(m_SupportObj, userCharaData->IsSupport, false);
}

// ---- Windows

void UIDetailStatus::SetSkillDetailParent(const engine::Ref<engine::SceneObject>& parent) const {
    if (!parent) return;
    if (m_SkillDetail) m_SkillDetail->Owner().SetParent(parent, false);
    if (m_SpAttackDetail) m_SpAttackDetail->Owner().SetParent(parent, false);
}
void UIDetailStatus::OnClickLeaderSkill() { OpenSkill(Skill::Type::Leader, 0); }
void UIDetailStatus::OnClickUniqueSkill() { OpenSkill(Skill::Type::Unique, 0); }
void UIDetailStatus::OnClickCommonSkill(int index) { OpenSkill(Skill::Type::Common, index); }
void UIDetailStatus::OpenSkill(Skill::Type type, int commonSkillIdx) {
    if (!m_SkillDetail || !m_Data.CharaData) return;
    auto skill = SkillOf(Kaiju(), type, commonSkillIdx);
    if (!skill || skill->m_ID == 0) return;
    PlaySE(SYSTEM_SE::SELECT);
    ::Show(m_SkillDetail, true);
    m_SkillDetail->SetSkillDetail(type, m_Data.CharaData, commonSkillIdx);
}
void UIDetailStatus::OnClickSpAttack() {
    if (!m_SpAttackDetail || !m_Data.CharaData || m_BoardWindow.IsRunning()) return;
    PlaySE(SYSTEM_SE::SELECT);
    ::Show(m_SpAttackDetail, true);
    m_SpAttackDetail->SetSpAttackDetail(m_Data, *this);
    // The window tells the kaiju's own value, while the page adds what its board gives.
    bool isRaised = std::ranges::find(m_RaisedByBoard, BoardAnimKind::AttackSp) != m_RaisedByBoard.end();
    if (auto& value = m_SpAttackDetail->m_SpAttack) engine::AltText::Set(value->Owner(), isRaised ? "強化を除く" : "");
}
void UIDetailStatus::CloseWindowsIfAsked() {
    auto close = [](auto& window) {
        using Window = std::remove_cvref_t<decltype(*window)>;
        if (!window || !window->Owner().ActiveSelf() || !window->IsClosedOnWindow()) return;
        if (!window->IsTrigBtn(Window::BtnKind::Ok) && !SystemScreen::I()->IsBackKeyWithoutTutorial()) return;
        ::Show(window, false);
        PlaySE(SYSTEM_SE::CANCEL);
        SystemScreen::UseBackKey();
    };
    close(m_SkillDetail);
    close(m_SpAttackDetail);
}

// ---- Frames

void UIDetailStatus::OnFrame() {
    if (!m_Data.CharaData) return;
    if (m_TabCtrl) {
        m_TabCtrl->LocalUpdate();
        if (m_TabCtrl->GetCrntSelectedIndex() >= 0) ChangePanel(m_TabCtrl->GetCrntSelectedIndex());
    }
    m_Panel.Update(engine::Time::DeltaTime());
    UpdateSwitingParam();
    CloseWindowsIfAsked();
}
void UIDetailStatus::OnLateFrame() {
    auto isClosed = [](auto& window) { return !window || !window->Owner().ActiveSelf(); };
    m_IsClosedOnWindow = isClosed(m_SkillDetail) && isClosed(m_SpAttackDetail) && !m_BoardWindow.IsRunning();
}

}  // namespace UIDetail

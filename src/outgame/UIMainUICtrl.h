// The frame of every out-game screen: title, top bar, bottom bar. A screen chooses what both bars show, asks once a frame
// whether something was clicked, and refreshes the values after answers of the server:
//
//     MainUI()->DispParamUpdate(UIMainUICtrl::DISP_MODE::LABO, false);
//     ...
//     if (MainUI()->IsClick()) OutGameCtrl::I()->ChangeScreen(MainUI()->GetSelectScreen(), false);
#pragma once
#include "masterdata/enums/HelpBigCategory.h"
#include "outgame/UIMainBottomParts.h"
#include "outgame/UIMainTopParts.h"
#include "shop/ShopPopupCtrl.h"

namespace UICommon {
class UIFilterWindow;
class UISortWindow;
}  // namespace UICommon
namespace User {
struct UserVitality;
}

namespace OutGame {

class OutGameCharaDetailUnit;
class OutGameItemDetailUnit;
class OutGameSkillDetailUnit;
class UIArenaHelpWindow;
class UserRankUpCtrl;

class UIMainUICtrl : public UICommon::UIOutGameBase {
    COMPONENT(UIMainUICtrl, UICommon::UIOutGameBase)
    using SCREEN_KIND = OutGameDef::SCREEN_KIND;
    using DispValue = MainDispValue;
    MEMBER_ENUM(DISP_MODE, NONE_PARAM, DEFAULT, MAIN_TOP, TEAM_EDIT, TEAM_SELECT, SHOP_ITEM = 6, SHOP_DNA, SHOP_RECOVERY, SHOP_OTHER,
                SHOP_TRADE, DIORAMA, DIORAMA_LIST, DIORAMA_SERVICEEND, DIORAMA_SERVICEEND_LIST, QUEST_DNA, QUEST_DNA_SELECT,
                QUEST_FACTOR_SELECT, QUEST_LIMITED_EVENT_TOP, LABO, LABO_SORT, BUNDLE_WINDOW, LABO_BOARD, ARENA, TOWER, CHARA_LIST,
                SORT_ONLY, HELP_ONLY, NUM)
    MEMBER_ENUM(BTN_KIND, NONE = -1, TO_HOME, DESIDE_LABO, DESIDE_SUPPORT, RETURN, TO_TITLE, BUNDLE_WINDOW, NUM)

    UIMainUICtrl();
    ~UIMainUICtrl() override;

    // ---- What it shows
    void SetActive(bool is_active) { Show(is_active, ""); }
    void SetActiveNoneAnim(bool is_active) { Show(is_active, "loop"); }
    void SetTitle(const std::string& title);
    void SetDispMode(DISP_MODE mode);
    DISP_MODE DispMode() const { return m_DispMode; }
    void DispParamUpdate(bool is_force) { DispParamUpdate(m_DispMode, is_force); }
    void DispParamUpdate(DISP_MODE mode, bool is_force);
    void ParamUpdate(bool is_force);  // forced: a higher rank brings no celebration
    const Shared<DispValue>& prop_DispValue() const { return m_DispValue; }
    const engine::Ref<UIMainTopParts>& prop_UITop() const { return m_UITop; }
    const engine::Ref<UIMainBottomParts>& prop_UIBtm() const { return m_UIBtm; }
    User::UserVitality GetLocalUserVitality() const;  // with what has recovered since the server told

    // ---- Clicks of this frame. The back key is the return button.
    bool IsClick() override;
    int GetClickBtnIndex() override;
    BTN_KIND GetClickBtn();
    SCREEN_KIND GetSelectScreen();
    engine::Ref<engine::SceneObject> GetBtnObj(int kind) override;
    void SetBtnDisp(BTN_KIND kind, bool is_disp);
    void SetBtnText(BTN_KIND kind, const std::string& text);
    void SetButtonEnable(BTN_KIND kind, bool is_valid);
    Prop<bool> prop_IsprocessToHome;  // off: the screen itself answers the home button
    bool IsOpenDetails() const;
    bool IsOpenOnWindow() const;  // also the shop popup

    // ---- Popups
    engine::Routine OpenPopup(ShopPopupType popuptype);
    void StartOpenPopup(ShopPopupType popupType) { StartRoutine(OpenPopup(popupType)); }
    bool IsEndPopup() const { return !m_ref_PaidPopup || m_ref_PaidPopup->IsClosed(); }
    engine::Routine OpenHelpWindow();
    void SetOpenHelpCategory(HelpBigCategory helpBigCategory, const std::string& middleCategory);
    void SetUIArenaHelpWindow(const engine::Ref<UIArenaHelpWindow>& window);  // the first one stays
    void SetReferences(const engine::Ref<ShopPopupCtrl>& shop_ctrl, const std::shared_ptr<OutGameCharaDetailUnit>& chara_unit,
                       const std::shared_ptr<OutGameSkillDetailUnit>& skill_unit, const std::shared_ptr<OutGameItemDetailUnit>& item_unit,
                       const engine::Ref<UICommon::UISortWindow>& ui_sort, const engine::Ref<UICommon::UIFilterWindow>& ui_filter);

    // ---- The player's new rank, celebrated when a screen has time for it
    bool RankUpExist() const { return m_UserRankup != nullptr; }
    bool IsRankUpEnd() const { return !m_UserRankup; }
    bool IsRankUpPlaying() const;
    void RankUpPlayIfNeeded();
    void UpdateRankup();

    void OnCreate() override;
    void OnStart() override { SetupButton(); }
    void OnFrame() override;
    void OnDestroy() override;

    engine::Ref<engine::SceneObject> ref_Title, ref_BottomTelop;
    engine::Ref<UIMainTopParts> m_UITop;
    engine::Ref<UIMainBottomParts> m_UIBtm;

private:
    void Show(bool isActive, const char* anim);
    bool IsInputValid() const;
    void SetInputValid(bool isValid);
    struct PopupOpen;
    void OnClickTopBox(int index);
    void UpdateStamina();
    void DropRankUp();

    engine::Ref<UICommon::UITextCtrl> m_Title;
    Shared<DispValue> m_DispValue;
    DISP_MODE m_DispMode = DISP_MODE::NONE_PARAM;
    engine::Ref<ShopPopupCtrl> m_ref_PaidPopup;
    std::shared_ptr<OutGameCharaDetailUnit> m_ref_CharaDetailUnit;
    std::shared_ptr<OutGameSkillDetailUnit> m_ref_SkillDetailUnit;
    std::shared_ptr<OutGameItemDetailUnit> m_ref_ItemDetailUnit;
    engine::Ref<UICommon::UISortWindow> m_ref_UISortWindow;
    engine::Ref<UICommon::UIFilterWindow> m_ref_UIFilterWindow;
    engine::Ref<UIArenaHelpWindow> m_UIHelpWindow;
    HelpBigCategory m_OpenHelpCategory = HelpBigCategory::Arena;
    std::string m_OpenHelpMiddleCategory;
    std::shared_ptr<UserRankUpCtrl> m_UserRankup;
};

}  // namespace OutGame

// The home screen's panel: the buttons to all activities, the banners, the player's values and the partner kaiju.
#pragma once
#include "collection/preview/UIKaijuProjection.h"
#include "outgame/ScreenKind.h"
#include "outgame/UIMainTopParts.h"
#include "outgame/home/UIBannerSelect.h"

class CharaData;

namespace OutGame {

// A button that has another look while its activity is closed.
class UIMainHomeBtn : public UICommon::UIOutGameBtnBase {
    COMPONENT(UIMainHomeBtn, UICommon::UIOutGameBtnBase)
    void SetBtnEnableColor(bool is_active);  // greyed when off
    void DispBadgeNew(bool is_disp);
    void OnCreate() override;

    engine::Ref<engine::SceneObject> ref_BadgeAttach, ref_NewBadge;
    engine::Ref<engine::Image> ref_Image;

private:
    engine::Color m_DefColor{1, 1, 1, 1};
};

class UIMainHomeMarketBtn : public UIMainHomeBtn {
    COMPONENT(UIMainHomeMarketBtn, UIMainHomeBtn)
    void DispBadgeUnPaid(bool is_disp);
    engine::Ref<engine::SceneObject> ref_UnPaidBadge;
};

// ... and another one for each state, of which one shows.
class UIMainHomeLockBtn : public UIMainHomeBtn {
    COMPONENT(UIMainHomeLockBtn, UIMainHomeBtn)
    void SetDisp(bool flag);
    void SetEnable(bool flag) override { SetDisp(flag); }  // a tap on a locked one tells what unlocks it
    void SetEnableInput(bool flag) override { SetDisp(flag); }
    engine::Ref<engine::SceneObject> ref_OffObj;

protected:
    virtual engine::Ref<engine::SceneObject> OnObj() const = 0;
};

class UIMainHomeArenaBtn : public UIMainHomeLockBtn {
    COMPONENT(UIMainHomeArenaBtn, UIMainHomeLockBtn)
    void Setup(bool is_valid);
    engine::Ref<engine::SceneObject> ref_OnCloseObj, ref_OnOpenObj;  // between two seasons, during one

protected:
    engine::Ref<engine::SceneObject> OnObj() const override { return m_ref_OnButton; }

private:
    engine::Ref<engine::SceneObject> m_ref_OnButton;
};

class UIMainHomeTowerBtn : public UIMainHomeLockBtn {
    COMPONENT(UIMainHomeTowerBtn, UIMainHomeLockBtn)
    engine::Ref<engine::SceneObject> ref_OnObj;

protected:
    engine::Ref<engine::SceneObject> OnObj() const override { return ref_OnObj; }
};

class UIMainHome : public UICommon::UIOutGameBase {
    COMPONENT(UIMainHome, UICommon::UIOutGameBase)
    using SCREEN_KIND = OutGameDef::SCREEN_KIND;
    MEMBER_ENUM(BTN_KIND, NONE = -1, QUEST, ARENA, MARKET, KAIJU, LABO, SHOP, EVENT_BANNER, INFO, PRESENT, MISSION, MENU,
                BEGINER_MISSION = 12, DIORAMA, TOWER__TOP, QUESTIONNAIRE, RETURN, NUM)

    void Init();                // before the tutorial closes some of the buttons
    void OnEnableDispUpdate();  // what may have changed while another screen was shown
    void DispQuestnNeire();
    void SetActiveAllBtn(bool is_active);
    void SetActiveBtn(BTN_KIND kind);
    void SetActiveOnlyOneBtn(BTN_KIND kind);
    void SetDispBtn(BTN_KIND kind, bool is_disp);
    void SetUIMainCtrlValue(const Shared<MainDispValue>& value);  // the header's record, shared
    engine::Routine LoadAndSetupBanner(List<User::BannerData> list);

    void SetupPartnerChara(const Shared<CharaData>& chara);
    void CharaDestroy();
    void SetCharaPos(float x, float y, float z);
    void SetCharaRotaion(float x, float y, float z);

    void SetBadge(BTN_KIND kind, const engine::Ref<engine::SceneObject>& badge);  // none removes the one before
    void SetDispBadgeMarketNew(bool is_disp);
    void SetDispBadgeMarketUnPaid(bool is_disp);
    void SetDispBadgeArenaNew(bool is_disp);

    SCREEN_KIND GetSelectScreen();  // of the clicked button; NONE: the home screen itself acts
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    engine::Ref<engine::SceneObject> GetBtnObj(int kind) override;
    bool IsClickBanner() const { return m_ref_UIBanner && m_ref_UIBanner->IsDecide(); }
    const User::BannerData* GetBannerData() const { return m_ref_UIBanner ? m_ref_UIBanner->GetBanner() : nullptr; }

    void OnCreate() override;
    void OnFrame() override;

    engine::Ref<UICommon::UIKaijuProjection> ref_KaijuProj;

private:
    template <class T>
    engine::Ref<T> Btn(BTN_KIND kind);
    u64 m_CrntFvoriteCharaParamId = 0;
    Shared<MainDispValue> m_UIMainValue;
    engine::Ref<UIMainTopSubPartsUser> m_UIMainUIUser;
    bool IsDispUpdateUIMainValue = false;  // stamina recovers
    int m_DiffSec = -1;                    // the time last shown
    engine::Ref<UIBannerSelect> m_ref_UIBanner;
};

}  // namespace OutGame

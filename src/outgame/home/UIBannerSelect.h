// The home screen's banners: pages that turn by themselves every few seconds. A tap on one shows for a frame.
#pragma once
#include "assets/SpriteCtrl.h"
#include "core/TState.h"
#include "player/UserParam.h"
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UITextCtrl.h"

class ScrollSnapSelector;

namespace OutGame {

// One page.
class UIBannerButton : public UICommon::UIOutGameBtnBase {
    COMPONENT(UIBannerButton, UICommon::UIOutGameBtnBase)
    void CallLoadAsyncSpritePath(const std::string& path);
    void SetSprite(const std::shared_ptr<engine::Sprite>& sprite);
    bool IsSpriteLoaded() const { return m_SpiteCtrl && m_SpiteCtrl->prop_IsLoaded(); }
    bool IsLoadDone() const { return m_SpiteCtrl && m_SpiteCtrl->prop_IsDone(); }  // with a picture or without
    void SetDateTime(const User::BannerData& banner);
    void OnClick() override;  // the carousel's
    void OnDestroy() override;

    List<engine::Ref<engine::Image>> ref_Images;  // show the sprites of the banner's sheet, in order
    engine::Ref<engine::Label> m_DateText;

private:
    engine::Routine LoadAsyncSpritePath(std::string path);
    std::shared_ptr<UICommon::SpriteCtrl<int>> m_SpiteCtrl;
    engine::Ref<engine::SceneObject> m_ref_Obj;  // runs the load
};

class UIBannerSelect : public UICommon::UIOutGameBtnBase, public engine::PressHandler, public engine::ClickHandler {
    COMPONENT(UIBannerSelect, UICommon::UIOutGameBtnBase)
    MEMBER_ENUM(STATE, NONE = -1, INIT, MAIN, NUM)
    static constexpr float AUTO_MOVE_SEC = 3;

    engine::Routine LoadAsyncSetup(List<User::BannerData> bnr_data_list);
    void Init(int defaultIndex);
    void OnClickRight();
    void OnClickLeft();
    void OnClickDecide();
    void OnClickPageBtn();
    bool IsDecide() const { return m_IsBtnTrig; }
    int GetSelectIndex() const;
    const User::BannerData* GetBanner() const;  // of the current page
    bool IsLoadedBannerSprite();
    bool IsLoadedTopBannerSprite() const;

    void OnPointerDown(const engine::PointerEvent& e) override;
    void OnPointerUp(const engine::PointerEvent& e) override;
    void OnPointerClick(const engine::PointerEvent& e) override;
    void SetEnable(bool flag) override;
    void OnCreate() override;
    void OnFrame() override;

    engine::Ref<UIBannerButton> tmpl_BannerObj;  // as large as a page
    engine::Ref<engine::Image> ref_StclTarget;
    engine::Ref<engine::SceneObject> ref_Content;
    engine::Ref<UICommon::UITextFraction> ref_UIPage;

private:
    void SetPage(int index);
    void StateInit();
    void StateMain();
    TState<STATE> m_State;
    bool m_IsRegistered = false;
    std::vector<engine::Ref<UIBannerButton>> m_BannerObjList;
    std::vector<User::BannerData> m_BannerDataList;
    engine::Ref<ScrollSnapSelector> m_ScrollSnapSelector;
    bool m_IsBtnBuff = false, m_IsBtnTrig = false, m_IsBtnPrev = false, m_IsLoaded = false;
    float m_AutoMoveSec = AUTO_MOVE_SEC;
};

}  // namespace OutGame

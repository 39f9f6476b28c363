// The player's page: name, comment, rank, favourite kaiju, and a line for each of his numbers.
#pragma once
#include "assets/SimpleComponent.h"
#include "assets/SpriteCtrl.h"
#include "ui/base/UIOutGameBase.h"

class CharaData;
namespace User {
struct UserData;
}
namespace UICommon {
class UIGauge;
class UIKaijuProjection;
class UIObjResizeContent;
}  // namespace UICommon

namespace OutGame {

class UIUserDataCell : public engine::Component {
    COMPONENT(UIUserDataCell, engine::Component)
    MEMBER_ENUM(SMALL_ICON_TYPE, NONE = -1, TOLL, GOLD, NUM)
    void Init(const std::string& text, SMALL_ICON_TYPE type);
    void SetDispIcon(bool is_disp);
    void OnCreate() override;
    engine::Ref<engine::Image> ref_Icon;
    engine::Ref<engine::Label> ref_Text;

private:
    UICommon::SpriteCtrl<SMALL_ICON_TYPE> m_SmallIconSpr;
};

// The favourite kaiju's model.
class UIUserPartnerSlot : public engine::Component {
    COMPONENT(UIUserPartnerSlot, engine::Component)
    void SetupSlot(const Shared<CharaData>& kaiju);
    void Init();  // without a model
    void OnDestroy() override;
    engine::Ref<UICommon::UIKaijuProjection> ref_DispSlot;

private:
    engine::Routine LoadObject();
    std::shared_ptr<SimpleComponent<engine::SceneObject>> m_UICamera = SimpleComponent<engine::SceneObject>::Make();
};

class UIUserData : public UICommon::UIOutGameBase {
    COMPONENT(UIUserData, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CHANGE_NAME, CHANGE_MESSAGE, NUM)
    MEMBER_ENUM(TEXT_KIND, NONE = -1, GELDNIUM, GOLD, CHARACTOR, FRIEND, START_DATE, TOTAL_DATE, CONTINUITY_DATE, NUM)
    struct DispData {
        Shared<CharaData> m_Favourite;      // or none
        Shared<User::UserData> m_UserData;  // the player model's own
    };
    void Init(const DispData& data);  // a later call refreshes name and comment alone
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    void OnStart() override { SetupButton(); }
    void OnDestroy() override;

    engine::Ref<engine::SceneObject> tmpl_InfoCell;
    engine::Ref<engine::Label> ref_UserName, ref_UserId, ref_UserRank, ref_NextExp, ref_Message;
    engine::Ref<UICommon::UIGauge> ref_ExpGauge;
    engine::Ref<UICommon::UIObjResizeContent> ref_ScrollContent;
    engine::Ref<UIUserPartnerSlot> ref_PartnerSlot;

private:
    void ShowRank(const User::UserData& user);
    void SetupReplaceInfo(TEXT_KIND kind, const User::UserData& user);
    bool m_Is1stDispUpdate = false;  // the whole page has been filled
};

}  // namespace OutGame

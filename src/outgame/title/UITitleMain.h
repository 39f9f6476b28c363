// The title screen: its buttons, the player's code and the version.
#pragma once
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

class UITitleMain : public UICommon::UIOutGameBase {
    COMPONENT(UITitleMain, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CONTACT, MODEL_CHANGE, DATA_REPAIR, DATA_DOWNLOAD, OP_MOVIE, START, TERMS_SERVICE, CACHE_EXPIRATION,
                NUM)
    void SetUserId(u64 id);  // 0 hides it
    void SetVersion(const std::string& text);
    void DispServiceClose(bool isClose);  // the buttons for the time after the service
    BTN_KIND GetClickBtn() { return static_cast<BTN_KIND>(GetClickBtnIndex()); }
    void OnStart() override;

    engine::Ref<UICommon::UITextCtrl> ref_UserID, ref_Version;
};

}  // namespace OutGame

// Questions and notices as routines: they end when the player has answered.
#include "assets/SimpleComponent.h"
#include "core/GameUtil.h"
#include "engine/Device.h"
#include "system/SoundMgr.h"
#include "ui/base/CanvasCtrl.h"
#include "ui/dialogs/Dialogs.h"

using engine::NextFrame;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using Sound::SoundMgr;
using UICommon::CanvasCtrl;
using UICommon::UISimpleDialog;

namespace {

constexpr char WindowOne[] = "UI/Common/Window/pfb_ui_Window_One", WindowTwo[] = "UI/Common/Window/pfb_ui_Window_Two",
               WindowReview[] = "UI/Common/Window/pfb_ui_Window_Review";

// The window goes with the routine, also when that is stopped before an answer.
class Dialog {
public:
    ~Dialog() {
        holder->SetActive(false);
        holder->Dispose();
    }
    std::shared_ptr<SimpleComponent<UISimpleDialog>> holder = SimpleComponent<UISimpleDialog>::Make();
};

}  // namespace

Routine GameUtil::CommonWindowSub(std::string uiPath, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent, Text msg, Text strYes,
                                  Text strNo) {
    m_CommonYesNoWindowResult = false;
    Dialog window;
    co_await window.holder->LoadAsyncWait(uiPath);
    auto dialog = window.holder->Ctrl();
    if (!dialog) co_return;
    if (canvasCtrl) canvasCtrl->MediateAttach(window.holder->Inst(), CanvasCtrl::PRIORTY_GROUP::TOP);
    else if (parent) window.holder->Inst()->SetParent(parent, false);
    window.holder->SetActive(true);
    if (!msg.IsNone()) dialog->SetMessage(msg);
    if (!strYes.IsNone()) dialog->SetBtnTextChange(UISimpleDialog::BTN_KIND::YES, strYes);
    if (!strNo.IsNone()) dialog->SetBtnTextChange(UISimpleDialog::BTN_KIND::NO, strNo);
    dialog->InWindow();
    while (dialog && !dialog->IsClick()) co_await NextFrame();
    bool isYes = dialog && dialog->GetClickBtn() == UISimpleDialog::BTN_KIND::YES;
    SoundMgr::I()->PlaySystemSE(isYes ? SoundMgr::SYSTEM_SE::DECIDE : SoundMgr::SYSTEM_SE::CANCEL);
    m_CommonYesNoWindowResult = isYes;
}

Routine GameUtil::CommonOKWindow(std::string msg, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return CommonWindowSub(WindowOne, canvasCtrl, parent, msg, {}, {});
}
Routine GameUtil::CommonOKWindow(std::string path, std::string msg, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return CommonWindowSub(path, canvasCtrl, parent, msg, {}, {});
}
Routine GameUtil::CommonYesNoWindow(std::string msg, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return CommonWindowSub(WindowTwo, canvasCtrl, parent, msg, {}, {});
}
Routine GameUtil::CommonYesNoWindow(std::string msg, Text strYes, Text strNo, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return CommonWindowSub(WindowTwo, canvasCtrl, parent, msg, strYes, strNo);
}
Routine GameUtil::CommonYesNoWindow(std::string path, std::string msg, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return CommonWindowSub(path, canvasCtrl, parent, msg, {}, {});
}

Routine GameUtil::CommonApplicationQuitCheckWindow(Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    SoundMgr::I()->PlaySystemSE(SoundMgr::SYSTEM_SE::SELECT);
    co_await CommonYesNoWindow("アプリを終了してもよろしいですか？", canvasCtrl, parent);
    if (CommonYesNoWindowResult()) engine::Device::Quit();
}
Routine GameUtil::CommonReviewWindow(Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    co_await CommonWindowSub(WindowReview, canvasCtrl, parent, {}, {}, {});
    if (CommonYesNoWindowResult()) engine::Device::OpenUrl("market://details?id=" + engine::Device::PackageId());
}

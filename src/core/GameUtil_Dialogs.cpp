// Questions and notices as routines: they end when the player has answered.
#include "core/GameUtil.h"
#include "engine/Device.h"
#include "system/SystemSE.h"
#include "ui/base/CanvasCtrl.h"
#include "ui/dialogs/Ask.h"

using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using UICommon::CanvasCtrl;

static constexpr auto& WindowOne = UICommon::s_WindowOne;
static constexpr auto& WindowTwo = UICommon::s_WindowTwo;
static constexpr char WindowReview[] = "UI/Common/Window/pfb_ui_Window_Review";

Routine GameUtil::CommonWindowSub(std::string uiPath, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent, Text msg, Text strYes,
                                  Text strNo) {
    m_CommonYesNoWindowResult = false;
    m_CommonYesNoWindowResult =
        co_await UICommon::Ask(canvasCtrl, {.m_Message = msg, .m_Yes = strYes, .m_No = strNo, .m_Path = uiPath}, parent);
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
    PlaySE(SYSTEM_SE::SELECT);
    co_await CommonYesNoWindow("アプリを終了してもよろしいですか？", canvasCtrl, parent);
    if (CommonYesNoWindowResult()) engine::Device::Quit();
}
Routine GameUtil::CommonReviewWindow(Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    co_await CommonWindowSub(WindowReview, canvasCtrl, parent, {}, {}, {});
    if (CommonYesNoWindowResult()) engine::Device::OpenUrl("market://details?id=" + engine::Device::PackageId());
}

// Other names for UICommon::Ask: their answer stands in CommonYesNoWindowResult.
#include "core/GameUtil.h"
#include "ui/base/CanvasCtrl.h"
#include "ui/dialogs/Ask.h"

using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using UICommon::CanvasCtrl;

Routine GameUtil::Answer(engine::Wait<bool> question) {
    m_CommonYesNoWindowResult = false;
    m_CommonYesNoWindowResult = co_await std::move(question);
}

Routine GameUtil::CommonWindowSub(std::string uiPath, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent, Text msg, Text strYes,
                                  Text strNo) {
    return Answer(UICommon::Ask(canvasCtrl, {.m_Message = msg, .m_Yes = strYes, .m_No = strNo, .m_Path = uiPath}, parent));
}
Routine GameUtil::CommonOKWindow(std::string msg, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return CommonWindowSub(UICommon::s_WindowOne, canvasCtrl, parent, msg, {}, {});
}
Routine GameUtil::CommonOKWindow(std::string path, std::string msg, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return CommonWindowSub(path, canvasCtrl, parent, msg, {}, {});
}
Routine GameUtil::CommonYesNoWindow(std::string msg, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return CommonWindowSub(UICommon::s_WindowTwo, canvasCtrl, parent, msg, {}, {});
}
Routine GameUtil::CommonYesNoWindow(std::string msg, Text strYes, Text strNo, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return CommonWindowSub(UICommon::s_WindowTwo, canvasCtrl, parent, msg, strYes, strNo);
}
Routine GameUtil::CommonYesNoWindow(std::string path, std::string msg, Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return CommonWindowSub(path, canvasCtrl, parent, msg, {}, {});
}
Routine GameUtil::CommonApplicationQuitCheckWindow(Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return Answer(UICommon::AskToQuit(canvasCtrl, parent));
}
Routine GameUtil::CommonReviewWindow(Ref<CanvasCtrl> canvasCtrl, Ref<SceneObject> parent) {
    return Answer(UICommon::AskForReview(canvasCtrl, parent));
}

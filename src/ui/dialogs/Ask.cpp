#include "ui/dialogs/Ask.h"

#include "assets/SimpleComponent.h"
#include "ui/base/CanvasCtrl.h"
#include "ui/dialogs/Dialogs.h"

namespace UICommon {
namespace {

// Gone with the routine, also when that is stopped before an answer.
struct Window {
    ~Window() {
        holder->SetActive(false);
        holder->Dispose();
    }
    std::shared_ptr<SimpleComponent<UISimpleDialog>> holder = SimpleComponent<UISimpleDialog>::Make();
};

}  // namespace

engine::Wait<bool> Ask(engine::Ref<CanvasCtrl> canvas, Question question, engine::Ref<engine::SceneObject> parent) {
    using enum UISimpleDialog::BTN_KIND;
    Window window;
    co_await window.holder->LoadAsyncWait(question.m_Path);
    auto dialog = window.holder->Ctrl();
    if (!dialog) co_return false;
    if (canvas) canvas->MediateAttach(window.holder->Inst(), CanvasCtrl::PRIORTY_GROUP::TOP);
    else if (parent) window.holder->Inst()->SetParent(parent, false);
    window.holder->SetActive(true);
    if (!question.m_Title.IsNone()) dialog->SetTitle(question.m_Title);
    if (!question.m_Message.IsNone()) dialog->SetMessage(question.m_Message);
    if (!question.m_Yes.IsNone()) dialog->SetBtnTextChange(YES, question.m_Yes);
    if (!question.m_No.IsNone()) dialog->SetBtnTextChange(NO, question.m_No);
    if (question.m_IsOne) dialog->SetBtnDisp(NO, false);
    dialog->InWindow();
    while (dialog && !dialog->IsClick()) co_await engine::NextFrame();
    bool isYes = dialog && dialog->GetClickBtn() == YES;
    PlaySE(isYes ? SYSTEM_SE::DECIDE : SYSTEM_SE::CANCEL);
    co_return isYes;
}

engine::Routine Tell(engine::Ref<CanvasCtrl> canvas, std::string message) {
    static_cast<void>(co_await Ask(canvas, {.m_Message = message, .m_Path = s_WindowOne}));
}

}  // namespace UICommon

#include "team/Informs.h"

#include "outgame/OutGameTexts.h"
#include "ui/dialogs/Ask.h"

namespace OutGame {

using OutGameDef::INFORM_KIND;

void Informs::Order(INFORM_KIND kind) {
    if (Idx(kind) >= 0 && Idx(kind) < Idx(INFORM_KIND::NUM)) m_IsInforms.set(static_cast<size_t>(Idx(kind)));
}
engine::Routine Informs::Tell(std::function<engine::Routine(INFORM_KIND)> tell) {
    for (size_t i = 0; i < m_IsInforms.size(); ++i) {
        if (!m_IsInforms.test(i)) continue;
        co_await tell(static_cast<INFORM_KIND>(i));
        m_IsInforms.reset(i);
    }
}

engine::Wait<bool> TellInform(engine::Ref<UICommon::CanvasCtrl> canvas, INFORM_KIND kind) {
    auto [title, message] = OutGameDef::S_INFORM_TEXT_ARY[kind];
    if (kind == INFORM_KIND::CONTAINS_NONE_LEVEL_90) co_return co_await UICommon::Ask(canvas, {message});
    if (kind == INFORM_KIND::LACK_OF_LEVEL_90) co_await UICommon::Tell(canvas, message);
    else
        static_cast<void>(co_await UICommon::Ask(
            canvas, {.m_Message = message, .m_Title = title, .m_Path = "UI/Arena/pfb_ui_Arena_Window", .m_IsOne = true}));
    co_return true;
}

}  // namespace OutGame

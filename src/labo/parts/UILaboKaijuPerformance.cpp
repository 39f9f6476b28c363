#include "labo/parts/UILaboKaijuPerformance.h"

#include "engine/Clock.h"
#include "ui/base/Show.h"

using engine::Routine;

namespace OutGame {

DESCRIBE(UILaboKaijuPerformance) {
    FIELD(ref_Title).Title();
    FIELD(ref_CatList).Entries<CAT_KIND>();
    FIELD(ref_BtnList).Entries<BTN_KIND>();
}

void UILaboKaijuPerformance::SetTitle(const std::string& title) { Write(ref_Title, title); }
void UILaboKaijuPerformance::OnEnable() {
    Base::OnEnable();
    SetupButton();
    m_IsEnd = false;
    StartRoutine(Perform());
}

Routine UILaboKaijuPerformance::Perform() {
    constexpr float SECONDS = 3;
    auto show = [this](CAT_KIND kind, bool isShown) { Show(ref_CatList.at(static_cast<size_t>(Idx(kind))), isShown); };
    for (auto kind : {CAT_KIND::PROGRESS, CAT_KIND::RESULT, CAT_KIND::SCREEN_END}) show(kind, kind == CAT_KIND::PROGRESS);
    auto button = GetBtnObj(Idx(BTN_KIND::DESIDE));
    Show(button, true);
    for (float rest = SECONDS; rest >= 0 && !IsClick(); rest -= engine::Time::DeltaTime()) co_await engine::NextFrame();

    show(CAT_KIND::PROGRESS, false);
    show(CAT_KIND::RESULT, true);
    Show(button, false);
    co_await engine::Seconds(SECONDS);

    show(CAT_KIND::SCREEN_END, true);
    Show(button, true);
    do co_await engine::NextFrame();
    while (!IsClick());
    m_IsEnd = true;
}

}  // namespace OutGame

#include "quest/UIQuestHome.h"

#include "core/enums/EventPos.h"

namespace OutGame {

using OutGameDef::CONTENTS_OPEN;
using OutGameDef::SCREEN_KIND;

DESCRIBE(UIQuestHome) { FIELD(ref_BtnList).Entries<BTN_KIND>().Only<UIQuestBtn>(); }

const char* const UIQuestHome::S_CLOSE_TEXT_ARY[] = {
    "",
    "メインクエストACT1 1-2クリアで解放",
    "メインクエストACT1 1-2クリアで解放",
    "メインクエストACT1 1-4クリアで解放",
    "メインクエストACT2 2-5クリアで解放",
};

namespace {

struct Entry {
    SCREEN_KIND screen;
    CONTENTS_OPEN needs;  // 0: always open
    EventPos pos;
};
constexpr Entry s_Entries[] = {
    // by BTN_KIND
    {SCREEN_KIND::QUEST__STORY, CONTENTS_OPEN{}, EventPos::MainQuest},
    {SCREEN_KIND::QUEST__DNA, CONTENTS_OPEN::OPEN_DNA_AND_MATERIAL, EventPos::DnaQuest},
    {SCREEN_KIND::QUEST__DAILY, CONTENTS_OPEN::OPEN_DNA_AND_MATERIAL, EventPos::MaterialQuest},
    {SCREEN_KIND::QUEST__LIMITED_EVENT, CONTENTS_OPEN::OPEN_LIMITED_EVENT, EventPos::LimitedTimeQuest},
    {SCREEN_KIND::QUEST__LEVEL_SELECT, CONTENTS_OPEN::OPEN_ARENA, EventPos::None},
};

}  // namespace

SCREEN_KIND UIQuestHome::ScreenOf(BTN_KIND btn) { return s_Entries[Idx(btn)].screen; }

engine::Ref<UIQuestBtn> UIQuestHome::Button(BTN_KIND btn) {
    auto object = GetBtnObj(Idx(btn));
    return object ? object->Get<UIQuestBtn>() : engine::Ref<UIQuestBtn>();
}

void UIQuestHome::SetOpen(CONTENTS_OPEN open) {
    for (int i = 0; i < Idx(BTN_KIND::NUM); ++i) {
        auto button = Button(static_cast<BTN_KIND>(i));
        if (!button) continue;
        button->SetOpenConditionText(S_CLOSE_TEXT_ARY[i]);
        button->QuestOpen((Idx(s_Entries[i].needs) & ~Idx(open)) == 0);
    }
}

void UIQuestHome::MakeBalloons(const UICommon::UIModulePreset& preset) {
    for (int i = 0; i < Idx(BTN_KIND::NUM); ++i) {
        auto button = Button(static_cast<BTN_KIND>(i));
        if (button && s_Entries[i].pos != EventPos::None) button->MakeEventBalloons(preset, s_Entries[i].pos, true);
    }
}

}  // namespace OutGame

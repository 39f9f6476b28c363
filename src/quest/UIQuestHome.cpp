#include "quest/UIQuestHome.h"

#include "core/ByName.h"
#include "core/enums/EventPos.h"
#include "player/UserParam.h"

namespace OutGame {

using OutGameDef::CONTENTS_OPEN;
using OutGameDef::SCREEN_KIND;
using User::UserParam;

DESCRIBE(UIQuestHome) { FIELD(ref_BtnList).Entries<BTN_KIND>().Only<UIQuestBtn>(); }

namespace {

struct Entry {
    SCREEN_KIND screen;
    EventPos pos;
    CONTENTS_OPEN needs{};  // none: always open
    const char* closeText = "";
};
using B = UIQuestHome::BTN_KIND;
constexpr ByName<B, Entry> s_Entries = {
    {B::STORY, {SCREEN_KIND::QUEST__STORY, EventPos::MainQuest}},
    {B::DNA, {SCREEN_KIND::QUEST__DNA, EventPos::DnaQuest, CONTENTS_OPEN::OPEN_DNA_AND_MATERIAL, "メインクエストACT1 1-2クリアで解放"}},
    {B::DAILY,
     {SCREEN_KIND::QUEST__DAILY, EventPos::MaterialQuest, CONTENTS_OPEN::OPEN_DNA_AND_MATERIAL, "メインクエストACT1 1-2クリアで解放"}},
    {B::LIMITED_EVENT,
     {SCREEN_KIND::QUEST__LIMITED_EVENT, EventPos::LimitedTimeQuest, CONTENTS_OPEN::OPEN_LIMITED_EVENT,
      "メインクエストACT1 1-4クリアで解放"}},
    {B::FACTOR, {SCREEN_KIND::QUEST__LEVEL_SELECT, EventPos::None, CONTENTS_OPEN::OPEN_ARENA, "メインクエストACT2 2-5クリアで解放"}},
};

}  // namespace

SCREEN_KIND UIQuestHome::ScreenOf(BTN_KIND btn) { return s_Entries[btn].screen; }

engine::Ref<UIQuestBtn> UIQuestHome::Button(BTN_KIND btn) {
    auto object = GetBtnObj(Idx(btn));
    return object ? object->Get<UIQuestBtn>() : engine::Ref<UIQuestBtn>();
}

void UIQuestHome::SetOpen(CONTENTS_OPEN open) {
    for (int i = 0; i < Idx(BTN_KIND::NUM); ++i) {
        auto kind = static_cast<BTN_KIND>(i);
        auto button = Button(kind);
        if (!button) continue;
        button->SetOpenConditionText(s_Entries[kind].closeText);
        button->QuestOpen((Idx(s_Entries[kind].needs) & ~Idx(open)) == 0);
    }
}

void UIQuestHome::MakeBalloons(const UICommon::UIModulePreset& preset) {
    for (int i = 0; i < Idx(BTN_KIND::NUM); ++i) {
        auto kind = static_cast<BTN_KIND>(i);
        auto button = Button(kind);
        auto pos = s_Entries[kind].pos;
        if (button && pos != EventPos::None) button->MakeEventBalloons(preset, UserParam::I()->GetEventDataList(pos), true);
    }
}

}  // namespace OutGame

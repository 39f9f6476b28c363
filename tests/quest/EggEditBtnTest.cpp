#include <algorithm>

#include "../TestWorld.h"
#include "../ui/MakeWidget.h"
#include "player/localsave/LocalSave.h"
#include "quest/widgets/UIQuestEggEditBtn.h"

using engine::Driver;

namespace {

class Panel : public UICommon::UIOutGameBase {
    COMPONENT(Panel, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, START, EGG_EDIT, NUM)
    void OnStart() override { SetupButton(); }
    void OnFrame() override { heard.push_back(ClickBtn<BTN_KIND>()); }
    std::vector<BTN_KIND> heard;
};
DESCRIBE(Panel) {
    FIELD(ref_BtnList).Entries<BTN_KIND>().Bare().With<UICommon::UIOutGameBtn>({"START"}).With<OutGame::UIQuestEggEditBtn>({"EGG_EDIT"});
}

}  // namespace

TEST(EggEditBtnTest, TellsItsPanelAndWhetherAnEggIsFinished) {
    auto panel = MakeWidget<Panel>();
    Frames(1);
    EXPECT_TRUE(Driver::Tap("スキルエッグ"));
    EXPECT_EQ(std::ranges::count(panel->heard, Panel::BTN_KIND::EGG_EDIT), 1);
    EXPECT_EQ(std::ranges::count(panel->heard, Panel::BTN_KIND::START), 0);
    EXPECT_FALSE(Driver::Sees("完成"));

    LocalSave::I()->SetValue(LocalSave::Item::SkillEggGeneratorFinished, 1);
    panel->Owner().SetActive(false);
    panel->Owner().SetActive(true);
    EXPECT_TRUE(Driver::Sees("完成"));
}

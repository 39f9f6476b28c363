// The help window that screens open from their header.
#include "outgame/UIArenaHelpWindow.h"

#include "assets/SimpleComponent.h"
#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "engine/Template.h"
#include "masterdata/HelpData.h"
#include "player/ShippedData.h"
#include "system/SystemScreen.h"

using engine::Driver;
using OutGame::UIArenaHelpWindow;
using enum UIArenaHelpWindow::BTN_KIND;

namespace {

// Closes the window as a screen does: unless something is open inside.
class HelpOpener : public engine::Component {
    COMPONENT(HelpOpener, engine::Component)
    void OnFrame() override { m_IsClosed |= m_Window->GetClickBtn() == CLOSE && !m_Window->IsOpenOnWindow(); }
    engine::Ref<UIArenaHelpWindow> m_Window;
    bool m_IsClosed = false;
};
DESCRIBE(HelpOpener) {}

struct HelpWindowTest : ShippedData {
    void SetUp() override {
        ShippedData::SetUp();
        data.SetTable<HelpData>({{HelpBigCategory::Arena, "ルール", "勝敗", "全滅させると勝ちです。", ""},
                                 {HelpBigCategory::Arena, "報酬", "順位", "週に一度届きます。", ""}});
        SystemScreen::I();
        auto canvas = engine::SceneObject::Make("Canvas");
        canvas->Add<engine::Canvas>();
        window = engine::Instantiate(engine::Resources::Load<engine::ObjectTemplate>("UI/Arena/pfb_ui_Arena_HelpWindow")->Root, canvas)
                     ->Get<UIArenaHelpWindow>();
        window->StartRoutine(window->Init());
        Frames(10);
        opener = engine::SceneObject::Make("Opener")->Add<HelpOpener>();
        opener->m_Window = window;
    }
    bool IsClosedBy(const std::function<void()>& act) const {
        opener->m_IsClosed = false;
        act();
        Driver::Wait(0.5f);
        return opener->m_IsClosed;
    }
    engine::Ref<HelpOpener> opener;
    engine::Ref<UIArenaHelpWindow> window;
};

TEST_F(HelpWindowTest, LeadsThroughOneCategory) {
    window->InWindow(HelpBigCategory::Arena, "");
    Driver::Wait(0.5f);
    EXPECT_TRUE(Driver::Sees("アリーナ"));
    EXPECT_FALSE(Driver::Find("戻る"));
    EXPECT_TRUE(Driver::Tap("報酬"));
    ASSERT_TRUE(Driver::WaitFor("順位", 2));
    EXPECT_TRUE(Driver::Tap("順位"));
    ASSERT_TRUE(Driver::WaitFor("週に一度届きます", 2));
    EXPECT_FALSE(IsClosedBy([] { Driver::Back(); }));  // only the page
    EXPECT_TRUE(Driver::Tap("戻る"));
    ASSERT_TRUE(Driver::WaitFor("ルール", 2));
    EXPECT_TRUE(Driver::Tap("ルール"));
    ASSERT_TRUE(Driver::WaitFor("勝敗", 2));
    EXPECT_FALSE(IsClosedBy([] { Driver::Back(); }));
    EXPECT_TRUE(Driver::Sees("報酬"));
    EXPECT_TRUE(IsClosedBy([] { Driver::Back(); }));
}

TEST_F(HelpWindowTest, OpensOnThePagesOfAMiddleCategory) {
    window->InWindow(HelpBigCategory::Arena, "ルール");
    ASSERT_TRUE(Driver::WaitFor("勝敗", 2));
    EXPECT_FALSE(Driver::Find("戻る"));
    EXPECT_TRUE(IsClosedBy([] { EXPECT_TRUE(Driver::Tap("閉じる")); }));
}

}  // namespace

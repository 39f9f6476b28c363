// What the driver promises to whoever plays through it: a test, the terminal, a scene that shows more than widgets.
#include "engine/Driver.h"

#include "TestWorld.h"
#include "engine/AltText.h"
#include "engine/Canvas.h"
#include "engine/Graphics.h"
#include "engine/Input.h"
#include "engine/Scene3D.h"
#include "engine/Template.h"
#include "engine/Widgets.h"

using engine::Driver;
using engine::Ref;
using engine::SceneObject;

namespace {

class FriendRow : public engine::Component {
    COMPONENT(FriendRow, engine::Component)
    static inline std::string Tapped;
    void OnTap() { Tapped = ref_Name->Text; }
    Ref<engine::Label> ref_Name, ref_Caption;
    Ref<engine::Button> ref_Button;
};
DESCRIBE(FriendRow) {
    FIELD(ref_Name);
    FIELD(ref_Button);
    FIELD(ref_Caption).Inside("ref_Button");
    METHOD(OnTap).On("OnClick", "ref_Button");
}

class FriendList : public engine::Component {
    COMPONENT(FriendList, engine::Component)
    List<Ref<FriendRow>> ref_Rows;
};
DESCRIBE(FriendList) { FIELD(ref_Rows).Count(6); }

class StampCard : public engine::Component {
    COMPONENT(StampCard, engine::Component)
    void OnClose() {}
    Ref<engine::Label> ref_Day;
};
DESCRIBE(StampCard) {
    d.Blocker();
    FIELD(ref_Day).Text("1日目");
    METHOD(OnClose).Button("閉じる");
}

TEST(DriverTest, AWindowIsNoRowThoughAnotherOneStandsBesideIt) {
    auto canvas = SceneObject::Make("Canvas");
    canvas->Add<engine::Canvas>();
    auto card = engine::BuildTemplate("card", {&StampCard::StaticClass()});
    engine::Instantiate(card, canvas)->SetActive(false);
    engine::Instantiate(card, canvas);
    Frames(1);
    EXPECT_EQ(Driver::Look().size(), 2u);
    for (auto& item : Driver::Look()) EXPECT_FALSE(item.row) << item.text;
}

TEST(DriverTest, WhatHasGoneForTheMomentTakesNoValueFromItsCaption) {
    auto canvas = SceneObject::Make("Canvas");
    canvas->Add<engine::Canvas>();
    for (auto* text : {"戦闘力", "締め切り", "90"}) SceneObject::Make(text, canvas)->Add<engine::Label>()->Text = text;
    auto& news = *canvas->Children()[1];
    news.Add<engine::AltText>()->KeepsPlace = true;
    news.SetActive(false);
    EXPECT_TRUE(Driver::Sees("戦闘力 90"));
}

TEST(DriverTest, TheButtonOfOneRowIsNamedByWhatTheRowSays) {
    auto canvas = SceneObject::Make("Canvas");
    canvas->Add<engine::Canvas>();
    auto list = engine::Instantiate(engine::BuildTemplate("friends", {&FriendList::StaticClass()}), canvas)->Get<FriendList>();
    const std::string rows[][2] = {{"ハルカ", "解除"}, {"ハル", "解除"}, {"ケン", "申請"},
                                   {"ユイ", "解除"},   {"Ann", "解除"},  {"ann", "解除"}};
    for (size_t i = 0; i < std::size(rows); ++i) {
        list->ref_Rows[i]->ref_Name->Text = rows[i][0];
        list->ref_Rows[i]->ref_Caption->Text = rows[i][1];
    }
    Frames(1);
    for (auto& [name, caption] : rows) {
        for (std::string label : {"解除", "申請"}) {
            FriendRow::Tapped.clear();
            EXPECT_EQ(Driver::Tap(label, name), label == caption);
            EXPECT_EQ(FriendRow::Tapped, label == caption ? name : "") << label;
        }
    }
}

TEST(DriverTest, ASceneShowsItsGridTakesTapsOnItAndSaysWhenItGoesOnByItself) {
    int busyFrames = 30;
    std::string tapped;
    Driver::Extras()["battle"] = {
        [] { return std::vector<std::string>{" .A.", " ..\x1b[2Jb"}; },
        [&] { return busyFrames-- > 0; },
        [&](int x, int y, float seconds) {
            tapped = Str(x, ',', y, ',', seconds);
            return x < 3;
        },
    };
    EXPECT_TRUE(Driver::Sees(" .A."));
    EXPECT_EQ(Driver::Look()[1].text.find('\x1b'), std::string::npos);
    EXPECT_TRUE(Driver::Busy());
    EXPECT_TRUE(Driver::WaitReady());
    EXPECT_TRUE(Driver::TapCell(2, 1, 1.5f));
    EXPECT_EQ(tapped, "2,1,1.5");
    EXPECT_FALSE(Driver::TapCell(3, 1));

    // One that fails, as after its scene has gone, harms nobody.
    g_ExpectFailures = true;
    Driver::Extras()["battle"].isBusy = [gone = Ref<SceneObject>()] { return gone->Active(); };
    EXPECT_FALSE(Driver::Busy());
    Driver::Extras().erase("battle");
    EXPECT_FALSE(Driver::Sees(" .A."));
    EXPECT_FALSE(Driver::TapCell(2, 1));
}

TEST(DriverTest, WhoeverIsWaitedForIsNotAskedToWait) {
    Driver::Extras()["battle"].isBusy = [] { return true; };
    for (auto await : {+[] { engine::Input::AwaitTap(); }, +[] { Driver::Await("choose a colour"); }}) {
        await();
        EXPECT_FALSE(Driver::Busy());
        Frames(1);
        EXPECT_TRUE(Driver::Busy());
    }
    EXPECT_FALSE(Driver::Sees("choose a colour"));
    Driver::Await("choose a colour");
    EXPECT_TRUE(Driver::Sees("choose a colour"));
}

TEST(DriverTest, ATapStaysATapHoweverLongAFrameIs) {
    double longest = 0;
    auto frame = std::exchange(Driver::Frame(), [&](float most) {
        Frames(1, std::min(most, 0.5f));
        longest = std::max(longest, static_cast<double>(engine::Time::UnscaledDeltaTime()));
    });
    Driver::TapScreen();
    Driver::Back();
    EXPECT_LT(longest, 0.02);
    Driver::Wait(1);
    EXPECT_GT(longest, 0.4);
    Driver::Frame() = frame;
}

}  // namespace

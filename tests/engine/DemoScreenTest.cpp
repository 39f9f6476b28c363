// A whole screen of described classes alone, played through the driver: a list, and a dialog that asks before a row is sold.
#include "TestWorld.h"
#include "engine/Animator.h"
#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "engine/Graphics.h"
#include "engine/Input.h"
#include "engine/Template.h"
#include "ui/lists/UIScrollListView.h"

using engine::Driver;
using engine::Ref;
using engine::SceneObject;
using STATUS = UICommon::UIOutGameBtnBase::STATUS;

namespace {

struct Ware : UICommon::CellDataBase {
    std::string m_Name;
};

class WareCell : public UICommon::UIScrollListCellBase<Ware> {
    COMPONENT(WareCell, UICommon::UIScrollListCellBase<Ware>)
    void SetUpCell(const Shared<Ware>& data) override {
        Base::SetUpCell(data);
        ref_BtnList[0]->Get<UICommon::UIOutGameBtn>()->SetText(data->m_Name);
    }
};
DESCRIBE(WareCell) { FIELD(ref_BtnList).Entries({"SELL"}); }

class WareList : public UICommon::UIScrollListView<Ware> {
    COMPONENT(WareList, UICommon::UIScrollListView<Ware>)
};
DESCRIBE(WareList) { FIELD(temp_CellPrefabList).Each<WareCell>(); }

class AskDialog : public engine::Component {
    COMPONENT(AskDialog, engine::Component)
    MEMBER_ENUM(ANSWER, NONE = -1, NO, YES, NUM)
    engine::Routine Ask(std::string question) {
        m_Answer = ANSWER::NONE;
        ref_Message->Text = question;
        Owner().SetActive(true);
        while (m_Answer == ANSWER::NONE) co_await engine::NextFrame();
        auto animator = Get<engine::Animator>();
        animator->Play("out");
        do co_await engine::NextFrame();
        while (!animator->CurrentState().IsName("out") || animator->CurrentState().normalizedTime < 1);
        Owner().SetActive(false);
    }
    void OnAnswer(ANSWER answer) { m_Answer = answer; }
    void OnFrame() override {
        if (engine::Input::IsKeyDown(engine::Key::Back)) m_Answer = ANSWER::NO;
    }
    ANSWER m_Answer = ANSWER::NONE;
    Ref<engine::Label> ref_Message;
    List<Ref<SceneObject>> ref_BtnList;
};
DESCRIBE(AskDialog) {
    d.Needs<engine::Animator>().Blocker();
    FIELD(ref_Message);
    FIELD(ref_BtnList).Entries<ANSWER>().Each<engine::Button>();
    METHOD(OnAnswer).Button("NO", "NO").Button("YES", "YES");
}

class WareScreen : public engine::Component {
    COMPONENT(WareScreen, engine::Component)
    void OnStart() override {
        auto wares = List<Shared<Ware>>::Empty();
        for (int i = 0; i < 500; ++i) {
            wares.push_back(Shared<Ware>::Make());
            wares.back()->Index(i);
            wares.back()->m_Name = Str("ware ", i);
        }
        ref_List->MakeItemDataList(wares);
    }
    void OnFrame() override {
        if (!ref_List->IsSelectedItem()) return;
        int ware = ref_List->GetSelectItemIndex();
        if (ref_List->GetSelectBtnStatus() == STATUS::HOLD) ref_News->Text = Str("about ", ware);
        else StartRoutine(Sell(ware));
    }
    engine::Routine Sell(int ware) {
        co_await ref_Dialog->Ask(Str("sell ", ware, "?"));
        ref_News->Text = Str(ref_Dialog->m_Answer == AskDialog::ANSWER::YES ? "sold " : "kept ", ware);
    }
    Ref<engine::Label> ref_News;
    Ref<WareList> ref_List;
    Ref<AskDialog> ref_Dialog;
};
DESCRIBE(WareScreen) {
    FIELD(ref_News);
    FIELD(ref_List);
    FIELD(ref_Dialog).Hidden();
}

class DemoScreenTest : public testing::Test {
protected:
    void SetUp() override {
        auto canvas = SceneObject::Make("Canvas");
        canvas->Add<engine::Canvas>();
        m_Screen = engine::Instantiate(engine::BuildTemplate("screen", {&WareScreen::StaticClass()}), canvas)->Get<WareScreen>();
        Frames(3);
    }
    Ref<WareScreen> m_Screen;
};

TEST_F(DemoScreenTest, TheDialogStopsAllBelowItUntilItHasClosed) {
    EXPECT_FALSE(Driver::Find("YES"));
    EXPECT_TRUE(Driver::Tap("ware 2"));
    EXPECT_TRUE(Driver::Sees("sell 2?"));
    EXPECT_TRUE(Driver::Sees("ware 3"));
    EXPECT_FALSE(Driver::Tap("ware 3"));
    EXPECT_FALSE(Driver::Scroll("", 1));

    EXPECT_TRUE(Driver::Tap("YES"));
    EXPECT_TRUE(Driver::Sees("sell 2?"));  // it is still sliding out
    EXPECT_FALSE(Driver::Tap("ware 3"));
    EXPECT_TRUE(Driver::WaitFor("sold 2", 1));
    EXPECT_FALSE(Driver::Sees("sell 2?"));

    EXPECT_TRUE(Driver::Scroll("", 1));
    EXPECT_FALSE(Driver::Find("ware 2"));
    EXPECT_TRUE(Driver::Tap("ware 8"));
    Driver::Back();
    EXPECT_TRUE(Driver::WaitFor("kept 8", 1));
}

TEST_F(DemoScreenTest, AListIsReadFromItsTopDownAndTellsHowMuchIsOutOfView) {
    auto rows = [] {
        std::vector<std::string> rows;
        for (auto& w : Driver::Widgets()) rows.push_back(w.text);
        return rows;
    };
    auto before = rows();
    EXPECT_EQ(before.front(), "ware 0");
    EXPECT_TRUE(Driver::Sees("more below"));
    for (float pages : {1.0f, 1.0f, 1.0f}) {  // its rows are used again
        EXPECT_TRUE(Driver::Scroll("", pages));
        auto now = rows();
        ASSERT_EQ(now.size(), before.size());
        for (size_t i = 0; i < now.size(); ++i)
            EXPECT_EQ(now[i], Str("ware ", std::stoi(before[i].substr(5)) + static_cast<int>(now.size())));
        before = now;
    }
    EXPECT_TRUE(Driver::Sees("more below and above"));
    EXPECT_TRUE(Driver::Scroll("", 1000));
    EXPECT_TRUE(Driver::Sees("99%"));
    EXPECT_TRUE(Driver::Find("ware 499"));  // at once, without a rest of the way on its own
}

TEST_F(DemoScreenTest, AHeldRowIsNoTap) {
    EXPECT_TRUE(Driver::Hold("ware 1"));
    EXPECT_TRUE(Driver::Sees("about 1"));
    EXPECT_FALSE(Driver::Sees("sell 1?"));
}

TEST_F(DemoScreenTest, WhatIsDestroyedUnderAFingerIsNeverClickedAndReadsAsNone) {
    EXPECT_TRUE(Driver::Tap("ware 1"));
    auto yes = Driver::Find("YES");
    ASSERT_TRUE(yes);
    engine::Input::Press(engine::Canvas::FindTouchPoint(*yes));
    Frames(1);
    m_Screen->ref_Dialog->Owner().Destroy();
    engine::Input::Release();
    Frames(1);  // the click, then the end of the frame
    EXPECT_FALSE(yes);
    EXPECT_FALSE(m_Screen->ref_Dialog);
    EXPECT_FALSE(Driver::Tap(yes));

    // Whoever uses it all the same fails alone.
    g_ExpectFailures = true;
    EXPECT_TRUE(Driver::Tap("ware 4"));
    Frames(5);
    EXPECT_FALSE(g_Failures.empty());
    EXPECT_TRUE(Driver::Hold("ware 3"));
    EXPECT_TRUE(Driver::Sees("about 3"));
}

}  // namespace

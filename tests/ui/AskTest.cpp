// What a press means when several could take it, and that a question can be answered.
#include "core/PostEffects.h"
#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "engine/Template.h"
#include "masterdata/DBUserRank.h"
#include "masterdata/GameDataMgr.h"
#include "outgame/Busy.h"
#include "player/ShippedData.h"
#include "system/SystemScreen.h"
#include "ui/base/CanvasCtrl.h"
#include "ui/dialogs/Ask.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/dialogs/UIUserRankUp.h"

using engine::Driver;
using engine::Ref;
using namespace UICommon;

namespace {

// Asks one thing after the other, and counts what was answered.
class Asker : public engine::Component {
    COMPONENT(Asker, engine::Component)
    engine::Routine AskTwice(Ref<CanvasCtrl> canvas) {
        for (const char* question : {"一つ目？", "二つ目？"}) {
            m_Yes += co_await Ask(canvas, {question});
            ++m_Answers;
        }
    }
    // As steps do that have windows of their own, without a frame between them.
    engine::Routine CloseTwo(Ref<UISimpleDialog> first, Ref<UISimpleDialog> second) {
        for (auto& window : {first, second}) {
            while (!window->IsClick()) co_await engine::NextFrame();
            window->Owner().SetActive(false);
            ++m_Answers;
        }
    }
    int m_Answers = 0, m_Yes = 0;
};
DESCRIBE(Asker) {}

struct AskTest : ShippedData {
    void SetUp() override {
        ShippedData::SetUp();
        SystemScreen::I();
        canvas = Make<CanvasCtrl>({&engine::Canvas::StaticClass()});
        asker = canvas->Owner().Add<Asker>();
    }
    template <class T>
    static Ref<T> Make(std::vector<const engine::ClassInfo*> more = {}, Ref<engine::SceneObject> parent = {}) {
        more.push_back(&T::StaticClass());
        return engine::Instantiate(engine::BuildTemplate("part", more), parent)->template Get<T>();
    }
    Ref<CanvasCtrl> canvas;
    Ref<Asker> asker;
};

TEST_F(AskTest, CanBeAnsweredWhateverIsLocked) {
    OutGame::Busy busy(canvas);
    asker->StartRoutine(asker->AskTwice(canvas));
    for (const char* question : {"一つ目？", "二つ目？"}) {
        ASSERT_TRUE(Driver::WaitFor(question, 5));
        EXPECT_TRUE(Driver::Tap("はい")) << question;
        Frames(1);
    }
    EXPECT_EQ(asker->m_Yes, 2);
    EXPECT_TRUE(canvas->ref_IpnutLock->ActiveSelf());  // for the rest it stays locked
}

TEST_F(AskTest, APressAnswersOneWindow) {
    asker->StartRoutine(asker->AskTwice(canvas));
    ASSERT_TRUE(Driver::WaitFor("一つ目？", 5));
    Driver::Back();
    ASSERT_TRUE(Driver::WaitFor("二つ目？", 5));
    EXPECT_EQ(asker->m_Answers, 1);
    Driver::Back();
    Frames(1);
    EXPECT_EQ(asker->m_Answers, 2);

    auto parent = canvas->GetPriorityObj(CanvasCtrl::PRIORTY_GROUP::TOP);
    asker->StartRoutine(asker->CloseTwo(Make<UISimpleDialog>({}, parent), Make<UISimpleDialog>({}, parent)));
    Driver::Back();
    EXPECT_EQ(asker->m_Answers, 3);
    Driver::Back();
    EXPECT_EQ(asker->m_Answers, 4);
}

TEST_F(AskTest, EachRankShowsWhatItBrings) {
    GameDataMgr::I()->SetTable<DB::DBUserRank>({{.m_Rank = 1, .m_MaxAP = 20, .m_HoldingFrame = 100},
                                                {.m_Rank = 2, .m_MaxAP = 22, .m_HoldingFrame = 100},
                                                {.m_Rank = 3, .m_MaxAP = 22, .m_HoldingFrame = 105}});
    auto panel = Make<UIUserRankUp>();
    auto shown = [&](int rank) {
        panel->Init(rank, rank + 1, true);
        return std::pair(panel->m_CharaNumRoot->ActiveSelf(), panel->m_StaminaRoot->ActiveSelf());
    };
    EXPECT_EQ(shown(1), std::pair(false, true));
    EXPECT_EQ(shown(2), std::pair(true, false));
}

TEST_F(AskTest, AGreyFilterLeavesOtherImagesAlone) {
    auto filter = Make<Monochrome>({&engine::Image::StaticClass()});
    auto other = Make<engine::Image>();
    filter->Get<engine::Image>()->Color = {1, 0, 0, 1};
    Frames(1);
    EXPECT_FALSE(filter->GetMaterial()->Arrays.empty());
    EXPECT_TRUE(other->Material->Arrays.empty());
}

}  // namespace

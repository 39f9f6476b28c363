// Windows and screen parts: what their owners learn of presses, and how they close.
#include "TestWorld.h"
#include "core/Global.h"
#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "engine/Template.h"
#include "masterdata/DBConstParam.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "net/GameNetworkMgr.h"
#include "net/api/account.h"
#include "player/UserParam.h"
#include "quest/widgets/UIBoostRetryDialog.h"
#include "system/SystemScreen.h"
#include "units/QuestParam.h"

using engine::Driver;
using engine::Ref;
using engine::SceneObject;
using namespace UICommon;

namespace {

using Presses = std::vector<int>;

// Asks once a frame, as screens do.
class Owner : public engine::Component {
    COMPONENT(Owner, engine::Component)
    void OnFrame() override {
        if (m_Window && m_Window->IsClick()) m_Presses.push_back(m_Window->GetClickBtnIndex());
    }
    Presses Take() { return std::exchange(m_Presses, {}); }
    Ref<UIWindowBase> m_Window;
    Presses m_Presses;
};
DESCRIBE(Owner) {}

class Panel : public UIOutGameBase {
    COMPONENT(Panel, UIOutGameBase)
    void OnCreate() override {
        Base::OnCreate();
        SetupButton();
    }
    void OnFrame() override {
        Base::OnFrame();
        if (!IsClick()) return;
        auto button = GetBtnObj(GetClickBtnIndex())->Get<UIOutGameBtn>();
        m_Seen += Str(GetClickBtnIndex(), NameOf(button->GetStatus()), " ");
    }
    std::string m_Seen;
};
DESCRIBE(Panel) { FIELD(ref_BtnList).Entries({"A", "B"}); }

struct WindowTest : testing::Test {
    void SetUp() override {
        GameNetworkMgr::I()->CrntAccessPoint(AccessPoint::Offline);
        SystemScreen::I();
        canvas = SceneObject::Make("Canvas");
        canvas->Add<engine::Canvas>();
        owner = canvas->Add<Owner>();
    }
    template <class T>
    Ref<T> Make() {
        return engine::Instantiate(engine::BuildTemplate("part", {&T::StaticClass()}), canvas)->template Get<T>();
    }
    Ref<SceneObject> canvas;
    Ref<Owner> owner;
};

TEST_F(WindowTest, APressIsToldOnce) {
    auto dialog = Make<UISimpleDialog>();
    owner->m_Window = dialog;
    EXPECT_TRUE(Driver::Tap("YES"));
    EXPECT_EQ(owner->Take(), Presses{1});
    Driver::Back();
    EXPECT_EQ(owner->Take(), Presses{0});
    dialog->SetBtnDisp(UISimpleDialog::BTN_KIND::NO, false);
    Driver::Back();  // no way to deny
    EXPECT_EQ(owner->Take(), Presses{1});
}

TEST_F(WindowTest, ClosesWhenItsAnimationHasEnded) {
    auto dialog = Make<UISimpleDialog>();
    Frames(60);
    dialog->OutWindow();
    Frames(10);
    dialog->OutWindow();  // does not begin anew
    EXPECT_EQ(dialog->GetState(), UIWindowBase::WINDOW_BASE_STATE::OUT);
    Frames(12);
    EXPECT_EQ(dialog->GetState(), UIWindowBase::WINDOW_BASE_STATE::WAIT);
    EXPECT_FALSE(dialog->ref_TouchOutsideArea->ActiveSelf());
}

TEST_F(WindowTest, AHoldIsNoClick) {
    auto panel = Make<Panel>();
    panel->InWindow();
    EXPECT_TRUE(Driver::Tap("B"));
    EXPECT_EQ(std::exchange(panel->m_Seen, ""), "1CLICK ");
    EXPECT_TRUE(Driver::Hold("A"));
    EXPECT_EQ(std::exchange(panel->m_Seen, ""), "0HOLD ");
    EXPECT_EQ(panel->GetBtnObj(0)->Get<UIOutGameBtn>()->GetStatus(), UIOutGameBtnBase::STATUS::HOLD);  // until it is taken
    EXPECT_TRUE(Driver::Tap("A"));
    EXPECT_EQ(panel->m_Seen, "0CLICK ");
}

TEST_F(WindowTest, PlayingAgainCostsHalfInACampaign) {
    GameDataMgr::I()->SetTable<DB::DBConstParam>({{static_cast<u64>(Idx(ConstCategory::BoostRateLimit)), 3}});
    GameDataMgr::I()->SetTable<DB::DBQuestHeadline>({{.m_QuestID = 1001001011, .m_IsBoost = true}, {.m_QuestID = 1001001021}});
    QuestParam quest{.m_QuestKind = Idx(QuestKind::Main), .m_QuestID = 1001001011, .m_NeedAP = 7};
    auto dialog = Make<UIBoostRetryDialog>();
    auto cost = [&] {
        dialog->SetupData(quest, 2);
        Frames(1);
        return dialog->ref_UICostValue->GetMainText();
    };
    EXPECT_EQ(cost(), "14");
    EXPECT_FALSE(dialog->IsCanRetry());  // the player has no stamina
    EXPECT_TRUE(Driver::Sees("消費スタミナ"));

    using Response = webif::account::user_info::Response;
    auto response = Shared<Response>::Make();
    response->result = decltype(response->result)::Make();
    using Event = Response::result_t::event_list_t;
    response->result->event_list = {Shared<Event>::Make(Event{70, 13, 20210101000000, 20210201000000})};
    User::UserParam::I()->UpdateUserInfo(response);
    EXPECT_EQ(cost(), "6");
    quest.m_NeedAP = 1;
    EXPECT_EQ(cost(), "2");
    EXPECT_TRUE(dialog->ref_UICounter->Owner().ActiveSelf());
    quest.m_QuestID = 1001001021;  // not to be boosted
    cost();
    EXPECT_FALSE(dialog->ref_UICounter->Owner().ActiveSelf());
}

}  // namespace

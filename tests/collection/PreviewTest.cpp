#include "collection/library/UIKaijuLibraryDetail.h"
#include "collection/preview/UICharaGet.h"
#include "collection/preview/UICharaSpPreview.h"
#include "collection/preview/UIKaijuProjection.h"
#include "collection/preview/UIPrefabProjection.h"
#include "engine/Device.h"
#include "engine/Math.h"
#include "masterdata/DBCharaParam.h"
#include "outgame/RewardFlows.h"
#include "ui/MakeWidget.h"
#include "ui/ShippedParts.h"
#include "units/KaijuModel.h"

using engine::Driver;
using engine::Vector2;
using engine::Vector3;

struct PreviewTest : ShippedParts {
    template <class T>
    std::shared_ptr<SimpleComponent<T>> Load(const char* path) {
        auto part = SimpleComponent<T>::Make();
        part->LoadAsync(path, parent);
        EXPECT_TRUE(Driver::WaitUntil([&] { return part->IsLoaded(); }));
        return part;
    }
    static float Heading(const engine::SceneObject& object) { return object.Place().EulerAngles().y; }
};

TEST_F(PreviewTest, ReceivedKaijuArePresentedOneAfterTheOther) {
    auto part = Load<UICommon::UICharaGet>("UI/Common/CharaGet/pfb_ui_CharaGet");
    auto kaiju = [](u64 id, Rarity rarity) { return Shared<CharaData>::Make(id, rarity, 1, 1, CharaData::SkillLevelParam()); };
    auto lost = kaiju(102, Rarity::Star_5);
    lost->CurrentParam()->m_ModelPath = lost->CurrentParam()->m_WinScenePath = "Character/lost";
    auto run = canvas->StartRoutine(OutGame::ShowCharaGet(part, {kaiju(101, Rarity::Star_3), lost, kaiju(133, Rarity::Star_2)}));
    EXPECT_TRUE(Sees("イワガラドが現れた！"));
    EXPECT_FALSE(Driver::Find("閉じる"));
    EXPECT_TRUE(part->Ctrl()->IsPlayingJingle());
    EXPECT_TRUE(Sees("★3"));
    EXPECT_TRUE(Driver::Sees("岩山をまとう者"));
    EXPECT_TRUE(Tap("閉じる"));

    EXPECT_TRUE(Sees("★5"));  // without its scene
    EXPECT_FALSE(Driver::Sees("イワガラド"));
    EXPECT_TRUE(Tap("閉じる"));

    EXPECT_TRUE(Sees("ドクヌマドが現れた！"));
    Driver::Back();
    Frames(2);
    EXPECT_FALSE(run.IsRunning());
    EXPECT_FALSE(part->Ctrl()->IsPlayingJingle());
    EXPECT_FALSE(part->IsActive());

    run = canvas->StartRoutine(OutGame::ShowCharaGet(part, "Character/lost", "スキルエッグが生まれた！"));
    EXPECT_TRUE(Sees("スキルエッグが生まれた！"));
    auto layerOf = [](const char* text) {
        auto items = Driver::Look();
        return std::ranges::find(items, text, &Driver::Item::text)->layer;
    };
    EXPECT_TRUE(Driver::WaitFor("閉じる", 5));
    EXPECT_EQ(layerOf("スキルエッグが生まれた！"), layerOf("閉じる"));  // in the window, not on what it covers
    EXPECT_TRUE(Tap("閉じる"));
    EXPECT_FALSE(part->Ctrl()->IsJingleStart());
    Frames(2);
    EXPECT_FALSE(run.IsRunning());
}

TEST_F(PreviewTest, TheMarketShowsAKaijuAtItsStrongest) {
    using State = UICommon::UICharaSpPreview::State;
    using enum State;
    auto part = Load<UICommon::UICharaSpPreview>("UI/Common/CharaSpPreview/pfb_ui_CharaSpPreviewMarket");
    part->SetActive(true);
    auto preview = part->Ctrl();
    std::vector<State> seen;
    auto watch = [&](Row<DB::DBCharaParam> kaiju) {  // for a minute
        seen.clear();
        preview->Play(kaiju, {});
        for (int i = 0; i < 3600; ++i) {
            Frames(1);
            if (seen.empty() || seen.back() != preview->GetState()) seen.push_back(preview->GetState());
        }
    };
    watch(data.GetDBCharaParam(101));
    ASSERT_GE(seen.size(), 8u);
    seen.resize(8);
    EXPECT_EQ(seen, (std::vector<State>{None, Appeal, CharaName, SpPlay, None, Appeal, CharaName, SpPlay}));
    EXPECT_TRUE(Driver::Sees("岩山をまとう者イワガラド"));
    EXPECT_TRUE(Driver::Sees("追いかける砂塵"));

    auto lost = *data.GetDBCharaParam(133);
    lost.m_ModelPath = lost.m_WinScenePath = lost.m_SpAttackPath = "Character/lost";
    g_Lines.clear();
    watch(&lost);
    EXPECT_EQ(seen.back(), CharaName);  // stays, and doesn't ask again and again
    EXPECT_TRUE(Driver::Sees("ドクヌマド"));
    EXPECT_EQ(std::ranges::count(g_Lines, "a scene could not be loaded"), 2);
    preview->DestroyCutScene();
    EXPECT_EQ(preview->GetState(), None);
}

TEST_F(PreviewTest, AFingerInsideThePictureTurnsTheModel) {
    auto projection = MakeWidget<UICommon::UIKaijuProjection>();
    projection->m_Image->Place().SetSize({400, 300});
    Vector2 middle = engine::Device::ScreenSize() / 2;
    projection->SetPosition(100, 0, 0);
    projection->Init(data.GetDBCharaParam(101));
    ASSERT_TRUE(Driver::WaitUntil([&] { return projection->prop_IsLoaded(); }, 5));
    EXPECT_TRUE(Driver::Sees("イワガラド"));
    auto& model = engine::SceneObject::FindAny<KaijuModel>()->Owner();
    EXPECT_EQ(model.Place().Position(), Vector3(100, 0, 0));
    float before = Heading(model);
    Frames(60);
    EXPECT_NEAR(Heading(model), before + 50, 0.5f);  // by itself

    before = Heading(model);
    Driver::DragScreen({{middle + Vector2(300, 0), middle}});  // begins beside the picture
    EXPECT_GT(Heading(model), before);
    Driver::DragScreen({{middle, middle}});
    before = Heading(model);
    Driver::DragScreen({{middle, middle + Vector2(200, 0)}});
    EXPECT_NEAR(engine::DeltaAngle(before, Heading(model)), -45, 0.5f);
    Frames(60);
    EXPECT_NEAR(engine::DeltaAngle(before, Heading(model)), -45, 0.5f);

    projection->Init(data.GetDBCharaParam(102));
    projection->Owner().SetActive(false);
    Frames(5);
    EXPECT_FALSE(projection->prop_IsLoaded());
    projection->Owner().SetActive(true);
    EXPECT_TRUE(Driver::WaitUntil([&] { return projection->prop_IsLoaded(); }, 5));

    auto lost = *data.GetDBCharaParam(133);
    lost.m_ModelPath = "Character/lost";
    projection->Init(&lost);
    EXPECT_TRUE(Driver::WaitUntil([&] { return !projection->IsLoading(); }, 5));
    EXPECT_TRUE(Logged("Failed to load :"));
}

TEST_F(PreviewTest, APanelOfTheBookShowsItsFirstKaiju) {
    auto panel = MakeWidget<OutGame::UIKaijuLibraryDetail>();
    EXPECT_TRUE(Sees("コブシゴン"));
}

TEST_F(PreviewTest, TwoFingersChangeTheSizeOfAnObject) {
    auto projection = MakeWidget<UICommon::UIPrefabProjection>();
    projection->m_ViewImage->Place().SetSize({400, 300});
    auto loading = canvas->StartRoutine(projection->Init());
    ASSERT_TRUE(Driver::WaitUntil([&] { return !loading.IsRunning(); }, 5));
    auto object = engine::SceneObject::Make("figure");
    object->Place().SetLocalScale({2, 2, 2});
    projection->SetViewObj(object);
    Vector2 middle = engine::Device::ScreenSize() / 2, near(50, 0), far(150, 0);
    Driver::DragScreen({{middle - near, middle - far}, {middle + near, middle + far}});
    EXPECT_NEAR(object->Place().LocalScale().x, 2 * 1.4f, 0.02f);
    for (int i = 0; i < 5; ++i) Driver::DragScreen({{middle - far, middle - near}, {middle + far, middle + near}});
    EXPECT_FLOAT_EQ(object->Place().LocalScale().x, 1);
    Driver::DragScreen({{middle, middle + Vector2(200, 0)}});
    EXPECT_NEAR(Heading(*object), 360 - 90, 0.5f);
}

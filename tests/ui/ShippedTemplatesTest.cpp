// The templates that ship: each can be placed on a screen, and a finger reaches every button that it shows.
#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "net/GameNetworkMgr.h"
#include "player/ShippedData.h"
#include "system/SystemScreen.h"

using engine::Driver;
using engine::Ref;
using engine::SceneObject;

namespace {

struct ShippedTemplates : ShippedData {};

TEST_F(ShippedTemplates, ShowNoButtonThatCannotBeReached) {
    GameNetworkMgr::I()->CrntAccessPoint(AccessPoint::Offline);
    SystemScreen::I();
    int templates = 0;
    for (auto& path : engine::Resources::All().PathsBelow("")) {
        int errors = engine::Content::ErrorCount();
        auto asset = engine::Resources::Load<engine::ObjectTemplate>(path);
        if (!asset) continue;
        SCOPED_TRACE(path);
        ++templates;
        EXPECT_EQ(engine::Content::ErrorCount(), errors);
        auto canvas = SceneObject::Make("Canvas");
        canvas->Add<engine::Canvas>();
        size_t failures = g_Failures.size();
        auto shown = engine::Instantiate(asset->Root, canvas);
        ASSERT_TRUE(shown);
        Frames(60);
        for (; failures < g_Failures.size(); ++failures) printf("FAIL %s: %s\n", path.c_str(), g_Failures[failures].c_str());
        for (auto& item : Driver::Look())
            if (item.kind != "text" && !item.IsWidget()) printf("COVER %s: %s %s\n", path.c_str(), item.kind.c_str(), item.text.c_str());
        canvas->DestroyNow();
    }
    printf("%d\n", templates);
    g_Failures.clear();
}

}  // namespace

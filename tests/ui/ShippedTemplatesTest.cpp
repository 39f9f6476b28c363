// The templates that ship: each can be put on a screen, and a finger reaches every widget that it shows.
#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Driver.h"
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "net/GameNetworkMgr.h"
#include "player/ShippedData.h"
#include "system/SystemScreen.h"

using engine::Driver;
using engine::SceneObject;

struct ShippedTemplates : ShippedData {};

TEST_F(ShippedTemplates, NothingIsBrokenOrOutOfReach) {
    GameNetworkMgr::I()->CrntAccessPoint(AccessPoint::Offline);
    SystemScreen::I();
    int templates = 0;
    for (auto& path : engine::Resources::All().PathsBelow("")) {
        SCOPED_TRACE(path);
        int errors = engine::Content::ErrorCount();
        auto asset = engine::Resources::Load<engine::ObjectTemplate>(path);
        EXPECT_EQ(engine::Content::ErrorCount(), errors) << g_Lines.back();
        if (!asset) continue;  // a sprite, a sound
        ++templates;
        auto canvas = SceneObject::Make("Canvas");
        canvas->Add<engine::Canvas>();
        size_t failures = g_Failures.size();
        auto shown = engine::Instantiate(asset->Root, canvas);
        Frames(60);  // windows slide in
        EXPECT_EQ(g_Failures.size(), failures) << g_Failures.back();
        // A choice that is made already takes no touch, but lies open all the same.
        for (auto& widget : canvas->GetAllBelow<engine::Control>()) widget->Interactable = true;
        for (auto& item : Driver::Look())
            EXPECT_TRUE(item.kind == "text" || item.kind == "room" || item.object) << item.text << " is covered";
        canvas->DestroyNow();
    }
    EXPECT_GT(templates, 0);
}

#include "engine/Device.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/Driver.h"
#include "engine/File.h"
#include "engine/Native.h"
#include "engine/VideoPlayer.h"
#include "engine/WebView.h"
#include "engine/World.h"

using namespace engine;

namespace {
struct DeviceTest : testing::Test {
    DeviceTest() { ResetAll(); }
};
}  // namespace

TEST_F(DeviceTest, TurningTheScreenTurnsItsSizeAndSafeArea) {
    using enum ScreenOrientation;
    EXPECT_EQ(Device::SafeArea().width, 1920);
    Device::SafeArea({80, 0, 1840, 1080});
    Device::Orientation(Portrait);
    EXPECT_EQ(Device::ScreenSize().y, 1920);
    EXPECT_EQ(Device::SafeArea().y, 80);

    Device::Orientation(AutoRotation);
    EXPECT_EQ(Device::Orientation(), Portrait);  // where it may stay it stays
    Device::AutorotateToPortrait(false);
    Device::AutorotateToLandscapeLeft(false);
    Device::Orientation(AutoRotation);
    EXPECT_EQ(Device::Orientation(), LandscapeRight);
    EXPECT_EQ(Device::SafeArea().x, 80);
}

TEST_F(DeviceTest, OnlyWebAndStoreAddressesOpen) {
    EXPECT_TRUE(Device::OpenUrl("https://example.com/faq"));
    EXPECT_TRUE(Device::OpenUrl("market://details?id=" + Device::PackageId()));
    for (const char* url : {"", "file:///etc/passwd", "javascript:alert(1)", "market://a b", "intent://x"})
        EXPECT_FALSE(Device::OpenUrl(url)) << url;
    EXPECT_EQ(Device::OpenedUrls().size(), 2u);
}

TEST_F(DeviceTest, PreferencesAndDeviceIdAreStored) {
    std::string folder = Device::DataFolder() + "/player";
    Device::StoreIn(folder);
    EXPECT_EQ(std::filesystem::status(Device::DataFolder()).permissions(), std::filesystem::perms::owner_all);  // the account's key
    std::string id = Device::DeviceId();
    Device::SetPreference("slot=1\n", "1,2\n=%\xe6\x80\xaa");
    Device::SetPreference("empty", "");

    Device::StoreIn(folder + "2");
    EXPECT_EQ(Device::GetPreference("slot=1\n"), "");
    EXPECT_NE(Device::DeviceId(), id);

    Device::StoreIn(folder);  // as the next process does
    EXPECT_EQ(Device::GetPreference("slot=1\n"), "1,2\n=%\xe6\x80\xaa");
    EXPECT_EQ(Device::GetPreference("empty", "other"), "");
    EXPECT_EQ(Device::GetPreference("none", "other"), "other");
    EXPECT_EQ(Device::DeviceId(), id);

    std::string file = Device::DataFolder() + "/preferences";
    ASSERT_TRUE(WriteFile(file, "cut sho"));
    Device::StoreIn(folder);
    Device::SetPreference("empty", "not any more");
    EXPECT_EQ(ReadFile(file + ".damaged"), "cut sho");  // nothing overwrites it

    ResetAll();
    EXPECT_FALSE(FolderExists(folder));  // what a test stored is gone
}

TEST_F(DeviceTest, TheAdvertisingIdComesAtOnceOrLater) {
    std::string id;
    auto keep = [&](const std::string& answer) { id = answer; };
    Device::RequestAdvertisingId(keep);
    EXPECT_NE(id, "");

    id.clear();
    Device::AdvertisingId({});
    Device::RequestAdvertisingId(keep);
    EXPECT_EQ(id, "");
    Device::AdvertisingId("late");
    EXPECT_EQ(id, "late");
}

TEST_F(DeviceTest, NativeCallsAnswerOrThrow) {
    Device::FreeMegabytes(12);
    EXPECT_EQ(Native::Call<s64>("ZelkDevice", "storageAvailableMb_", Device::DataFolder()), 12);
    EXPECT_EQ(Native::Call<std::string>("ZelkDevice", "getAndroidId"), Device::DeviceId());
    Native::Call("ZelkUserConfig", "setConfigNotification", 3, false);
    EXPECT_FALSE(Native::Call<bool>("ZelkUserConfig", "getConfigNotification", 3));
    EXPECT_TRUE(Native::Call<bool>("ZelkUserConfig", "getConfigNotification", 4));

    Native::Replace("ZelkDevice.getAndroidId", [](auto&) -> Native::Value { throw std::runtime_error("no id"); });
    EXPECT_THROW(Native::Call<std::string>("ZelkDevice", "getAndroidId"), std::runtime_error);
    EXPECT_ANY_THROW(Native::Call("ZelkDevice", "unknown"));
    EXPECT_ANY_THROW(Native::Call<bool>("ZelkLocaleUtil", "getCountry"));
    EXPECT_ANY_THROW(Native::Call("ZelkDevice", "storageAvailableMb_"));
    ResetAll();
    EXPECT_NO_THROW(Native::Call<std::string>("ZelkDevice", "getAndroidId"));
}

TEST_F(DeviceTest, NotificationsNeedSetUpAndPermission) {
    Device::RegisterNotification(60, "text", "title");
    EXPECT_TRUE(Device::Notifications().empty());
    Device::InitNotifications();
    Device::RegisterNotification(60, "text", "title");
    Device::NotificationsPermitted(false);
    Device::RegisterNotification(60, "text", "title");
    ASSERT_EQ(Device::Notifications().size(), 1u);
    EXPECT_EQ(Device::Notifications()[0].delay, 60);
    Device::CancelNotifications();
    EXPECT_TRUE(Device::Notifications().empty());
}

TEST_F(DeviceTest, AWebViewTellsWhetherAPageLoads) {
    auto view = SceneObject::Make("page")->Add<WebView>();
    std::string loaded, failed, message;
    view->OnLoaded.Add([&](const std::string& url) { loaded = url; });
    view->OnError.Add([&](const std::string& url) { failed = url; });
    view->OnMessage.Add([&](const std::string& text) { message = text; });
    World::I().Frame();
    view->Load("https://example.com/info.html#Info");
    EXPECT_EQ(loaded, "");
    World::I().Frame();
    EXPECT_EQ(loaded, "https://example.com/info.html#Info");
    view->Load("ftp://example.com");
    World::I().Frame();
    EXPECT_EQ(failed, "ftp://example.com");
    auto& speak = Driver::Commands()["message"].act;
    EXPECT_FALSE(speak("a page that nobody sees"));
    view->Visible(true);
    EXPECT_TRUE(speak("OpenURL(https://example.com)"));
    EXPECT_EQ(message, "OpenURL(https://example.com)");
}

TEST_F(DeviceTest, AVideoEndsUnlessItIsStoppedOrBroken) {
    auto player = SceneObject::Make("movie")->Add<VideoPlayer>();
    int ends = 0, errors = 0;
    player->OnEnd.Add([&] { ++ends; });
    player->OnError.Add([&](const std::string&) { ++errors; });
    player->Length = 1;
    World::I().Frame();

    struct Case {
        std::string url;
        bool stop;
        int ends, errors;
    };
    for (auto& c : std::vector<Case>{{"https://example.com/op.mp4", false, 1, 0},
                                     {"https://example.com/op.mp4", true, 0, 0},
                                     {Device::DataFolder() + "/missing.mp4", false, 0, 1},
                                     {"", false, 0, 1}}) {
        ends = errors = 0;
        player->Url = c.url;
        player->Play();
        World::I().Frame(0.5f);
        EXPECT_EQ(player->IsPlaying(), c.errors == 0);
        if (c.stop) player->Stop();
        for (int i = 0; i < 3; ++i) World::I().Frame(0.5f);
        EXPECT_EQ(ends, c.ends) << c.url;
        EXPECT_EQ(errors, c.errors) << c.url;
        EXPECT_FALSE(player->IsPlaying());
    }
}

#include "ApiServer.h"
#include "core/ServiceEndStatus.h"
#include "engine/Device.h"
#include "engine/Native.h"
#include "net/api/ItemApi.h"
#include "net/api/LoginApi.h"
#include "net/api/item.h"
#include "net/api/login.h"
#include "player/localsave/LocalSave.h"

namespace login = webif::login::login;

namespace {

struct LoginTest : ClientTest {
    LoginTest() {
        engine::Native::Replace("ZelkDevice.getAndroidId", [](auto&) { return std::string("phone 1"); });
        AnswerNance();
        server.Answer("/login/login", Welcome("key 1", "session 1"));
    }
    void AnswerNance() {
        auto nance = ApiServer::Success<webif::login::nance::Response>();
        nance.result = decltype(nance.result)::Make();
        nance.result->nance = "once";
        server.Answer("/login/nance", nance);
    }
    static login::Response Welcome(const Text& userKey, const Text& session) {
        auto answer = ApiServer::Success<login::Response>();
        answer.session_id = session;
        answer.result = decltype(answer.result)::Make();
        auto& user = answer.result->user = decltype(answer.result->user)::Make();
        user->user_id = 12;
        user->user_key = userKey;
        user->player_code = 345;
        user->last_login_date = engine::Time::DeviceNow().ToNumber();
        return answer;
    }
    // Runs the log-in to its end; false when it goes on waiting, for the player has a popup to answer.
    bool LogIn() {
        auto login = net.Login()->RequestLogin();
        for (int i = 0; i < 300; ++i) {
            if (!login.Step()) return true;
            Frames(1);
        }
        return false;
    }
    // What the next request carries.
    Text Session() {
        net.Item()->RequestItemList();
        Finish();
        auto sent = server.Last<webif::item::item_list::Request>();
        return sent ? sent->session_id : nullptr;
    }
    Text UserKey() const { return LocalSave::I()->GetUserKey(AccessPoint::Test); }
};

}  // namespace

TEST_F(LoginTest, ADeviceBecomesKnownAndStaysSo) {
    engine::Device::AdvertisingId("ad 1");
    User::UserParam::I()->DeviceToken = "push 1";
    net.OnOneDayFlag(OneDayFlagKind::LoginBonus);
    ASSERT_TRUE(LogIn());
    EXPECT_TRUE(net.IsConnected());
    ASSERT_EQ(server.Count(), 2u);
    EXPECT_EQ(server.Requests()[0].path, "/login/nance");
    auto first = server.Last<login::Request>();
    ASSERT_TRUE(first);
    EXPECT_EQ(first->nance, "once");
    EXPECT_EQ(first->platform_user_id, "phone 1");
    EXPECT_EQ(first->user_key, "");
    EXPECT_EQ(first->session_id, "");
    EXPECT_EQ(first->device_token, "push 1");
    EXPECT_EQ(first->country_code, "JP");
    EXPECT_EQ(first->currency_code, "JPY");
    EXPECT_EQ(first->ad_id, "ad 1");
    EXPECT_EQ(first->device_type, 2);
    EXPECT_EQ(UserKey(), "key 1");
    EXPECT_EQ(net.GetPlayerCode(), 345u);
    EXPECT_EQ(User::UserParam::I()->UserId(), 12u);
    EXPECT_FALSE(net.IsOneDayFlag(OneDayFlagKind::LoginBonus));
    EXPECT_EQ(Session(), "session 1");
    EXPECT_FALSE(net.IsDateLineChange());

    // Later on the same day, whatever else the server says.
    net.OnOneDayFlag(OneDayFlagKind::LoginBonus);
    server.Answer("/login/login", Welcome("key 2", "session 2"));
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(server.Count(), 4u);
    auto later = server.Last<login::Request>();
    EXPECT_EQ(later->user_key, "key 1");
    EXPECT_EQ(later->session_id, "");
    EXPECT_EQ(later->nance, nullptr);
    EXPECT_EQ(later->platform_user_id, nullptr);
    EXPECT_EQ(UserKey(), "key 1");
    EXPECT_TRUE(net.IsOneDayFlag(OneDayFlagKind::LoginBonus));
    EXPECT_EQ(Session(), "session 2");

    engine::Time::SetDeviceNow(DateTime(2021, 1, 16, 4, 0, 0));
    server.Answer("/login/login", Welcome("key 2", "session 3"));
    ASSERT_TRUE(LogIn());
    EXPECT_FALSE(net.IsOneDayFlag(OneDayFlagKind::LoginBonus));
    for (auto& line : g_Lines) {
        EXPECT_EQ(line.find("key 1"), line.npos) << line;
        EXPECT_EQ(line.find("session"), line.npos) << line;
    }
}

TEST_F(LoginTest, NothingIsStoredWhenItFails) {
    struct Case {
        const char* path;
        Text code;
        int status;
        bool isApiError;
    };
    OpenOverlay();
    for (auto& c : {Case{"/login/nance", "E0101", 500, false}, Case{"/login/nance", "E0101", 401, false},
                    Case{"/login/login", "E0101", 500, false}, Case{"/login/login", "E0102", 500, true}}) {
        SCOPED_TRACE(c.path + std::string(c.code));
        net.ResetState();
        server.Refuse(c.path, c.code, c.status);
        EXPECT_TRUE(LogIn());
        EXPECT_FALSE(net.IsConnected());
        EXPECT_EQ(net.IsApiError(), c.isApiError);
        EXPECT_TRUE(net.IsInitialLogin());
        EXPECT_EQ(net.GetPlayerCode(), 0u);
        AnswerNance();
    }
}

TEST_F(LoginTest, AnAccountWithoutAKeyHasSeenTheEndOfTheService) {
    auto answer = Welcome("key 1", "session 1");
    answer.result->user = nullptr;
    server.Answer("/login/login", answer);
    EXPECT_TRUE(LogIn());
    EXPECT_TRUE(ServiceEndStatus::IsServiceEnded());
    EXPECT_TRUE(net.IsInitialLogin());
}

TEST_F(LoginTest, OnlyAnAnswerWithAUserEndsTheTimeAfterTheService) {
    ASSERT_TRUE(LogIn());
    engine::Time::SetDeviceNow(ServiceEndStatus::RefundDate());
    auto closed = Welcome("key 1", "session 1");
    closed.result->user = nullptr;
    server.Refuse("/login/login", "E0101", 404);
    EXPECT_TRUE(LogIn());
    EXPECT_TRUE(ServiceEndStatus::IsRefundEnded());
    server.Refuse("/login/login", "N9999", 200);  // nothing new: no popup
    EXPECT_TRUE(LogIn());
    EXPECT_FALSE(net.LeadsToTitle());
    server.Answer("/login/login", closed);
    EXPECT_TRUE(LogIn());
    EXPECT_TRUE(ServiceEndStatus::IsRefundEnded());
    server.Answer("/login/login", Welcome("key 1", "session 2"));
    EXPECT_TRUE(LogIn());
    EXPECT_FALSE(ServiceEndStatus::IsOver());
}

TEST(AccessPointTest, AnUnknownOneIsRefused) {
    TestKeys keys;
    keys.Set("ACCESS_POINT", "Dev2");
    EXPECT_EQ(GameNetworkMgr::DefaultAccessPoint(), AccessPoint::Dev2);
    for (auto* name : {"production", "Num", "17", ""}) {
        keys.Set("ACCESS_POINT", name);
        EXPECT_ANY_THROW(GameNetworkMgr::DefaultAccessPoint()) << name;
    }
}

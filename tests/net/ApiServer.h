// The game server on this machine. It speaks as the real one does, and says what a test wants it to say; to all
// else it answers with a success whose result has nothing in it, but for the player himself.
//
//     ApiServer server;
//     server.Answer(webif::chara::buy::Request::url, record);
//     server.Refuse(webif::market::bid::Request::url, "E1201");
//     ... server.Last<webif::market::bid::Request>()->bid_price ...
//
// ClientTest is a client that talks to it.
#pragma once
#include "HttpServer.h"
#include "TestKeys.h"
#include "TestWorld.h"
#include "engine/Device.h"
#include "engine/Driver.h"
#include "engine/File.h"
#include "engine/Http.h"
#include "engine/Resources.h"
#include "net/GameNetworkMgr.h"
#include "net/WebRequest.h"
#include "net/api/common.h"
#include "player/UserParam.h"
#include "system/SystemScreen.h"

class ApiServer : public HttpServer {
public:
    struct Empty : webif::common::Response {  // as the server writes a result without data
        List<u64> result = List<u64>::Empty();
        FIELDS_AFTER(webif::common::Response, result)
    };
    ApiServer();

    template <class T = webif::common::Response>
    static T Success(const Text& code = "S0000") {
        T record;
        record.result_code = code;
        record.server_date_time = engine::Time::DeviceNow().ToNumber();
        return record;
    }
    // The reply may also come late, be cut short, or carry an error's status.
    template <class T>
    void Answer(const std::string& path, const T& record, Reply how = {}) {
        how.body = Network::WebRequest::MapPack::Pack(record);
        On(path, how);
    }
    void Refuse(const std::string& path, const Text& code, int status = 500) { Answer(path, Success(code), {.status = status}); }

    // The newest request to an API, or none.
    template <class T>
    Shared<T> Last() const {
        auto all = Requests();
        for (auto r = all.rbegin(); r != all.rend(); ++r)
            if (r->path == T::url && r->body.starts_with("params=")) return Network::WebRequest::MapPack::Unpack<T>(r->body.substr(7));
        return {};
    }
    // The API's own fields of the newest request, as "user_chara_id:5, slot_no:2".
    std::string LastFields() const;
    size_t Count() const { return Requests().size(); }
};

struct ClientTest : testing::Test {
    TestKeys keys;
    ApiServer server;
    GameNetworkMgr& net = *GameNetworkMgr::I();

    ClientTest() {
        keys.Set("SERVER_TEST", server.Url());
        net.CrntAccessPoint(AccessPoint::Test);
        User::UserParam::I()->UserData()->m_LastLoginDate = engine::Time::DeviceNow();
        engine::HttpRequest::SetPatience(5);
    }
    ~ClientTest() override { engine::HttpRequest::SetPatience(0); }

    // The parts of the overlay, which shows what went wrong, and the scene to which it leads.
    static void OpenOverlay() {
        std::string folder = engine::Device::DataFolder() + "/overlay";
        engine::MakeFolders(folder);
        ASSERT_TRUE(engine::WriteFile(folder + "/overlay.index",
                                      "template Prefab/pfb_ui_Canvas: engine::Canvas\n"
                                      "template UI/Common/Load/pfb_ui_Load_connecting: engine::Image\n"
                                      "template UI/Common/Error/pfb_ui_Error_Window_OneDecision: UIError::UIErrorWindow_OneDecision\n"
                                      "template UI/Common/Error/pfb_ui_Error_Window_TwoDecision: UIError::UIErrorWindow_TwoDecision\n"
                                      "scene Title\n"
                                      "scene BootSequence\n"));
        engine::Resources::Open(folder);
        SystemScreen::I();
    }
    bool IsSettled() const { return net.IsConnected() || net.IsError() || net.IsApiError(); }
    bool Finish() const {
        return engine::Driver::WaitUntil([this] { return IsSettled(); });
    }
};

// A player of the server that comes with the game, and the client's own requests to it.
#pragma once
#include <functional>

#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/File.h"
#include "net/GameNetworkMgr.h"
#include "net/Records.h"
#include "net/local/LocalPlayer.h"
#include "net/local/LocalServer.h"
#include "player/ShippedData.h"
#include "system/SystemScreen.h"

struct LocalServerTest : ShippedData {
    void SetUp() override {
        ShippedData::SetUp();
        keys.Set("SERVER_TEST", "local:");
        net.CrntAccessPoint(AccessPoint::Test);
        SystemScreen::I();
    }
    // Asks, and tells whether there is an answer.
    template <class... P, class... A>
    bool Ask(void (GameNetworkMgr::*request)(P...), A... arguments) {
        (net.*request)(arguments...);
        engine::Driver::WaitUntil([this] { return net.IsConnected() || net.IsError() || net.IsApiError(); });
        return net.IsConnected();
    }
    bool LogIn() {
        auto login = net.RequestLogin();
        while (login.Step()) Frames(1);
        return net.IsConnected() && Ask(&GameNetworkMgr::RequestUserInfo);
    }
    const webif::account::user_info::result_t& Player() { return *net.ResUserInfo()->result; }
    size_t Presents() {
        EXPECT_TRUE(Ask(&GameNetworkMgr::RequestPresentList));
        return net.ResPresentList()->result->present_list.size();
    }
    std::string Kaijus() {  // as "1: 1, 2: 113"
        EXPECT_TRUE(Ask(&GameNetworkMgr::RequestCharaList));
        std::string text;
        for (auto& kaiju : net.ResCharaList()->result->chara_list)
            text += Str(text.empty() ? "" : ", ", kaiju->user_chara_id, ": ", kaiju->chara_param_id);
        return text;
    }
    // Changes him as he is on the device, and begins anew.
    void Change(const std::function<void(LocalPlayer&)>& change) {
        LocalPlayer player;
        ASSERT_TRUE(engine::UnpackRecord(*engine::ReadFile(file), player, engine::PackForm::Map));
        change(player);
        ASSERT_TRUE(engine::WriteFile(file, engine::PackRecord(player)));
        StartAnew();
        ASSERT_TRUE(LogIn());
    }
    // The code of a refusal; "" for none.
    template <class... P, class... A>
    std::string Refusal(void (GameNetworkMgr::*request)(P...), A... arguments) {
        if (Ask(request, arguments...)) return "";
        std::string code = NameOf(net.ResultCode());
        net.ResetState();
        return code;
    }
    void StartAnew() {  // as after the end of the program
        net.ResetState();
        LocalServer::Open(1);
    }
    GameNetworkMgr& net = *GameNetworkMgr::I();
    std::string file = engine::Device::DataFolder() + "/player";
};

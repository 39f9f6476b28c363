// The quest screens, with a player of whom the server knows what he has won.
#pragma once
#include "../outgame/OutGameClient.h"
#include "net/api/AccountApi.h"
#include "net/api/quest.h"
#include "player/UserParam.h"

struct QuestScreens : OutGameClient {
    using enum OutGameDef::SCREEN_KIND;

    QuestScreens() { NewRecord(progress.result); }
    void KnowPlayer() {
        AnswerInfo();
        User::UserParam::I()->UpdateUserInfo(info);
    }
    void Play(const std::vector<u64>& won) {
        progress.server_date_time = engine::Time::DeviceNow().ToNumber();
        progress.result->quest_list = {};
        for (u64 id : won) AddRecord(progress.result->quest_list).quest_id = id;
        server.Answer(webif::quest::progress::Request::url, progress);
    }
    void AddEvent(u64 id, EventType type, u64 start = 20210101000000, u64 end = 20210201120000) {
        auto& event = AddRecord(info->result->event_list);
        event.event_id = id;
        event.event_type = static_cast<u64>(type);
        event.start_date = start;
        event.end_date = end;
    }
    // Time goes on, and the client hears of it.
    void Later(const DateTime& now) {
        engine::Time::SetDeviceNow(now);
        AnswerInfo();
        net.Account()->RequestUserInfo();
        EXPECT_TRUE(Finish());
    }
    static std::string Buttons(const std::string& part) {  // whose text has that part, a line for each
        std::string text;
        for (auto& item : Driver::Widgets())
            if (item.text.find(part) != std::string::npos) text += item.text + "\n";
        return text;
    }
    static bool Leads(const std::vector<u64>& difficulties) {
        return Driver::WaitUntil([&] { return Ctrl::I()->prop_Quest().DiffcultyIds == difficulties; }, 5);
    }

    webif::quest::progress::Response progress = ApiServer::Success<webif::quest::progress::Response>();
};

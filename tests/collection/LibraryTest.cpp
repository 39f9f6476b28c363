#include "core/ServiceEndStatus.h"
#include "engine/World.h"
#include "outgame/OutGameClient.h"
#include "player/UserParam.h"
#include "player/localsave/LocalLibrary.h"
#include "player/localsave/LocalSave.h"

using enum OutGameDef::SCREEN_KIND;
using Texts = std::vector<std::string>;
namespace book = webif::chara::book_status_list;

struct LibraryTest : OutGameClient {
    static constexpr u32 Got = 1, Met = 2;
    void Know(std::initializer_list<std::pair<u64, u32>> kaiju) {
        auto known = ApiServer::Success<book::Response>();
        NewRecord(known.result);
        known.result->status_list = List<Shared<book::result_t::status_list_t>>::Empty();
        for (auto [id, status] : kaiju) AddRecord(known.result->status_list) = {id, status};
        server.Answer(book::Request::url, known);
    }
    static void Look(const std::string& work, const std::string& kaiju) {
        EXPECT_TRUE(Tap(work));
        EXPECT_TRUE(Tap(kaiju));
        EXPECT_TRUE(Tap("閉じる"));
        EXPECT_TRUE(Driver::WaitUntil([&] { return Cell(kaiju) == kaiju; }, 5)) << kaiju;  // no longer new
        Driver::Back();
        EXPECT_TRUE(Driver::WaitUntil([&] { return bool(Driver::Find(work)); }, 5));
    }
    static std::string Cell(const std::string& name) {
        auto cell = Driver::Find(name);
        return cell ? Driver::LabelOf(*cell) : std::string();
    }
    static Texts Cells() {
        Texts cells;
        for (auto& item : Driver::Look())
            if (item.object && item.object->Name == "SELECT") cells.push_back(item.text);
        return cells;
    }
};

TEST_F(LibraryTest, MarksWhatIsNewUntilItIsRead) {
    User::UserParam::I()->OnHomeBadgeChara();
    Know({{101, Met}, {133, Got}, {102, Got}, {102, Met}});  // told twice: the first one counts
    Open(KAIJU__LIBRARY_LIST);
    EXPECT_EQ(Cell("大怪獣黎明記"), "大怪獣黎明記 / NEW / 2");
    EXPECT_EQ(Cell("火ノ島の守護獣"), "火ノ島の守護獣 / NEW / 1");
    EXPECT_EQ(Cell("深海巨獣アビロス"), "深海巨獣アビロス");
    EXPECT_TRUE(Tap("火ノ島の守護獣"));
    EXPECT_TRUE(Driver::Sees("火ノ島の守護獣"));
    EXPECT_EQ(Cells(), (Texts{"ホムラギバ / NEW"}));
    EXPECT_TRUE(Driver::Sees("？？？"));
    Driver::Back();

    Look("大怪獣黎明記", "イワガラド");
    Look("大怪獣黎明記", "ドクヌマド");
    EXPECT_TRUE(User::UserParam::I()->HomeBadgeChara());
    Look("火ノ島の守護獣", "ホムラギバ");
    EXPECT_FALSE(User::UserParam::I()->HomeBadgeChara());

    Know({{101, Got}, {133, Got}, {102, Got}});
    Driver::Back();
    ASSERT_TRUE(Stands({KAIJU}));
    EXPECT_TRUE(Tap("図鑑"));
    ASSERT_TRUE(Stands({KAIJU, KAIJU__LIBRARY_LIST}));
    EXPECT_EQ(Cell("大怪獣黎明記"), "大怪獣黎明記 / NEW / 1");  // he has got the one he had met
    EXPECT_EQ(Cell("火ノ島の守護獣"), "火ノ島の守護獣");
}

// The first entry appears in half a minute, another one's kaiju is unknown to the game: their work has nothing to show.
TEST_F(LibraryTest, ShowsWhatIsReleased) {
    std::string file = "masterdata/DBDictionaryList.tsv";
    Edit(file, "[LF]谷を出ると、砂塵の竜巻が後を追う。\t2018/07/01 00:00:00", "\t2021/01/15 12:00:30");
    Edit(file, "133\t133\t", "133\t99999\t");
    engine::Resources::Open(folder);
    auto loading = GameDataMgr::I()->InitAsync();
    while (loading.Step()) Frames(1);
    Open(KAIJU__LIBRARY_LIST);
    EXPECT_EQ(Cells().front(), "火ノ島の守護獣");
}

TEST_F(LibraryTest, AnEntryShowsWhatIsKnown) {
    auto views = [] {
        Texts views;
        for (auto* view : {"必殺技を見る", "必殺技を最初から見る", "攻撃を見る", "アピールを見る"})
            if (Driver::Find(view)) views.push_back(view);
        return views;
    };
    auto music = [] { return Sound::SoundMgr::I()->GetVolumeSlot(Sound::SoundMgr::BGM); };
    Know({{101, Met}, {133, Got}});
    Open(KAIJU__LIBRARY_LIST);
    EXPECT_TRUE(Tap("大怪獣黎明記"));
    EXPECT_TRUE(Tap("イワガラド"));
    EXPECT_TRUE(Driver::WaitFor("この怪獣を手に入れると見られます", 5));
    EXPECT_FALSE(Driver::Sees("身長"));
    EXPECT_EQ(views(), Texts());
    Driver::Back();

    EXPECT_TRUE(Tap("ドクヌマド"));
    EXPECT_TRUE(Driver::WaitFor("身長 43m", 5));
    EXPECT_EQ(views(), (Texts{"必殺技を見る", "攻撃を見る", "アピールを見る"}));
    float loud = music();
    EXPECT_TRUE(Tap("必殺技を見る"));
    EXPECT_TRUE(Driver::WaitFor("ドクヌマドの必殺技「", 5));
    Driver::Wait(20);
    EXPECT_TRUE(Driver::Sees("ドクヌマドの必殺技「"));  // again and again
    EXPECT_FALSE(Driver::Find("鳴き声"));
    EXPECT_FLOAT_EQ(music(), loud / 2);
    Driver::Back();
    EXPECT_TRUE(Tap("鳴き声"));
    EXPECT_FALSE(Driver::Sees("ドクヌマドの必殺技「"));
    Driver::Wait(5);
    EXPECT_FLOAT_EQ(music(), loud);
    Driver::Back();
    EXPECT_TRUE(Driver::WaitUntil([] { return !Driver::Sees("身長"); }, 5));
    EXPECT_TRUE(Stands({KAIJU__LIBRARY_LIST}));
}

// The kept player has his own marks on that device.
TEST_F(LibraryTest, WhatIsSeenOfflineIsForgotten) {
    net.CrntAccessPoint(AccessPoint::Offline);
    Open(KAIJU__LIBRARY_LIST);
    Look("大怪獣黎明記", "イワガラド");
    auto* save = LocalSave::I();
    EXPECT_NE(save->GetBadge_LibraryChara(101), 0);
    save->Unload(LocalSave::Section::LibraryChara);
    save->LoadOnce(LocalSave::Section::LibraryChara);
    EXPECT_EQ(save->GetBadge_LibraryChara(101), 0);
}

TEST_F(LibraryTest, AfterTheServicesEndItStandsAlone) {
    auto known = ApiServer::Success<book::Response>();
    NewRecord(known.result);
    known.result->status_list = List<Shared<book::result_t::status_list_t>>::Empty();
    AddRecord(known.result->status_list) = {101, Got};
    LocalLibrary(*LocalSave::I()).Save(known);
    ServiceEndStatus::SetStatus(ServiceEndStatus::StausIndex::ServiceEnded);
    Scenes::Load("KaijuLibrary");
    ASSERT_TRUE(Stands({KAIJU__LIBRARY_LIST}));
    EXPECT_EQ(server.Count(), 0u);
    EXPECT_FALSE(Driver::Find("ホーム"));
    Look("大怪獣黎明記", "イワガラド");
    Driver::Back();
    EXPECT_TRUE(Driver::WaitUntil([] { return engine::World::I().SceneName() == "Title"; }, 10));
    ServiceEndStatus::SetStatus(ServiceEndStatus::StausIndex::OnService);
}

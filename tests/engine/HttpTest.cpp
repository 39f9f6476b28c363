#include "engine/Http.h"

#include <gtest/gtest.h>

#include <chrono>

#include "HttpServer.h"
#include "engine/Device.h"
#include "engine/File.h"
#include "engine/World.h"

using namespace engine;

namespace {
Routine Send(std::shared_ptr<HttpRequest> request) {
    request->Start();
    co_await request;
}

struct HttpTest : testing::Test {
    HttpServer server;

    HttpTest() {
        ResetAll();
        HttpRequest::SetPatience(20);
    }
    static std::shared_ptr<HttpRequest> Make(const std::string& url, const std::string& method = "GET") {
        return std::make_shared<HttpRequest>(method, url);
    }
    // Lets frames pass until the request is done; answers how many.
    static int Finish(const std::shared_ptr<HttpRequest>& request) {
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        Routine waiting = Send(request);
        int frames = 0;
        for (; waiting.Step() && std::chrono::steady_clock::now() < end; ++frames) World::I().Frame();
        EXPECT_TRUE(request->IsDone());
        return frames;
    }
};
}  // namespace

TEST_F(HttpTest, SendsWhatItWasGivenAndBringsTheReply) {
    server.On("/api/", [](auto& request) { return HttpServer::Reply{.body = "<" + request.body + ">"}; });
    const std::string bytes("a\0b=%2B", 7);
    for (const char* method : {"POST", "PUT", "GET"}) {
        auto request = Make(server.Url("/api/login?x=1"), method);
        request->Body = bytes;
        request->Headers = {{"Content-Type", "text/x"}, {"Accept-Encoding", "identity"}};
        EXPECT_EQ(request->ResponseCode(), -1);
        EXPECT_GE(Finish(request), 1);
        EXPECT_FALSE(request->IsError()) << request->ErrorText();
        EXPECT_EQ(request->ResponseCode(), 200);
        EXPECT_EQ(request->Bytes(), "<" + bytes + ">");
        EXPECT_EQ(request->DownloadProgress(), 1);

        auto seen = server.Requests().back();
        EXPECT_EQ(seen.method, method);
        EXPECT_EQ(seen.query, "x=1");
        EXPECT_EQ(seen.headers["content-type"], "text/x");
        EXPECT_EQ(seen.headers["accept-encoding"], "identity");
    }
}

TEST_F(HttpTest, WhatIsSentArrivesOnce) {
    server.On("/hello", {.body = "hello", .ending = HttpServer::Ending::Open});
    server.On("/buy", {.ending = HttpServer::Ending::CutAll});
    for (const char* method : {"GET", "POST"}) {
        auto first = Make(server.Url("/hello"), method), buy = Make(server.Url("/buy"), "POST");
        Finish(first);
        EXPECT_EQ(first->Bytes(), "hello");
        EXPECT_FALSE(buy->IsSent());
        Finish(buy);
        EXPECT_TRUE(buy->IsNetworkError() && buy->IsSent());
    }
    EXPECT_EQ(server.Requests().size(), 4u);
    auto nobody = Make(HttpServer().Url("/buy"), "POST");
    Finish(nobody);
    EXPECT_TRUE(nobody->IsNetworkError() && !nobody->IsSent());
}

TEST_F(HttpTest, TellsHowARequestFailed) {
    using Ending = HttpServer::Ending;
    const std::string page(1000, 'x');
    server.On("/cut", {.body = page, .ending = Ending::CutBody});
    server.On("/closed", {.body = page, .ending = Ending::CutAll});
    server.On("/long", {.body = page + "x"});
    server.On("/broken", {.status = 500, .body = "reason"});
    server.On("/to-file", {.status = 302, .headers = {{"Location", "file:///etc/hostname"}}});
    std::string gone = HttpServer().Url("/");

    struct Case {
        std::string url;
        int status;
        bool isHttpError, isNetworkError;
        std::string bytes;
    };
    for (auto& c : std::vector<Case>{{server.Url("/missing"), 404, true, false, "no such page"},
                                     {server.Url("/broken"), 500, true, false, "reason"},
                                     {server.Url("/cut"), 200, false, true, ""},
                                     {server.Url("/closed"), -1, false, true, ""},
                                     {server.Url("/long"), 200, false, true, ""},
                                     {server.Url("/to-file"), 302, false, true, ""},
                                     {gone, -1, false, true, ""},
                                     {"ftp://127.0.0.1/x", -1, false, true, ""},
                                     {"file://elsewhere/etc/hostname", -1, false, true, ""},
                                     {"", -1, false, true, ""}}) {
        SCOPED_TRACE(c.url);
        auto request = Make(c.url);
        request->MaxBytes = 1000;
        EXPECT_GE(Finish(request), 1);
        EXPECT_EQ(request->IsHttpError(), c.isHttpError);
        EXPECT_EQ(request->IsNetworkError(), c.isNetworkError);
        EXPECT_EQ(request->ResponseCode(), c.status);
        EXPECT_EQ(request->Bytes(), c.bytes);
        EXPECT_NE(request->ErrorText(), "");
    }
}

TEST_F(HttpTest, AnUnansweredRequestHoldsUpNothingAndCanBeDropped) {
    server.On("/silent", {.ending = HttpServer::Ending::Silent});
    server.On("/page", {.body = "here"});
    auto silent = Make(server.Url("/silent")), dropped = Make(server.Url("/silent")), page = Make(server.Url("/page"));
    silent->Start();
    dropped->Start();
    Finish(page);
    EXPECT_EQ(page->Bytes(), "here");
    EXPECT_FALSE(silent->IsDone());

    dropped.reset();
    silent->Abort();
    silent->Abort();
    EXPECT_TRUE(silent->IsNetworkError());
    World::I().Frame();
    EXPECT_EQ(silent->ErrorText(), "aborted");

    auto never = Make(server.Url("/page"));
    never->Abort();  // nothing to abort: it can still be sent
    Finish(never);
    EXPECT_EQ(never->Bytes(), "here");
}

TEST_F(HttpTest, ReadsLocalFiles) {
    std::string path = Device::DataFolder() + "/an archive", large(size_t(9) << 20, 'x');
    ASSERT_TRUE(WriteFile(path, "bytes") && WriteFile(path + "2", large));
    for (auto& url : {path, "file://" + path, "file://" + Device::DataFolder() + "/an%20archive"}) {
        auto request = Make(url);
        EXPECT_GE(Finish(request), 1);
        EXPECT_EQ(request->Bytes(), "bytes") << url << request->ErrorText();
    }
    auto slow = Make(path + "2");
    EXPECT_GT(Finish(slow), 2);  // a frame reads only a part
    EXPECT_EQ(slow->Bytes(), large);

    for (auto& url : {path + "3", Device::DataFolder(), path + "2"}) {
        auto request = Make(url);
        request->MaxBytes = 1000;
        Finish(request);
        EXPECT_TRUE(request->IsNetworkError()) << url;
    }
}

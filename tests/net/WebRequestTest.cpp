// What travels between client and server, and what a hostile or broken server can send.
#include "ApiServer.h"
#include "engine/Crypto.h"
#include "engine/Uri.h"
#include "net/AesCryptor.h"
#include "net/api/CharaApi.h"
#include "net/api/ItemApi.h"
#include "net/api/chara.h"

using Network::WebRequest::Encipher;
using Network::WebRequest::MapPack;
using Network::WebRequest::Post;

namespace {

struct WebRequestTest : ClientTest {};

std::string Repeated(const std::string& text, size_t times) {
    std::string all;
    while (times--) all += text;
    return all;
}

}  // namespace

// Made with another program: servers know exactly this form.
TEST_F(WebRequestTest, TravelsInTheServersForm) {
    webif::common::get_transaction::Request record;
    record.app_version = "1.0.0";
    record.session_id = "abcd";
    record.device_type = 2;
    server.On("/common/get_transaction", {.body = "AZ76emLL2wOS9Rugk4pdEHY09sivDgJiwrjAwFCKbqCN9blhw9Nn/lXNScGiLHis"});
    auto post = std::make_shared<Post>(server.Url(record.url), record);
    EXPECT_FALSE(post->isDone() || post->isError());
    EXPECT_EQ(post->responseCode(), -1);
    for (int i = 0; i < 2; ++i) {
        post->Send();
        ASSERT_TRUE(engine::Driver::WaitUntil([&] { return post->isDone(); }));
        auto reply = post->GetDownloadedDataWithUnpack<webif::common::Response>();
        ASSERT_TRUE(reply);
        EXPECT_EQ(reply->result_code, "S0000");
        EXPECT_EQ(reply->server_date_time, 20190116140000u);
        EXPECT_EQ(reply->session_id, nullptr);
        post->StopRequest();
        EXPECT_EQ(post->responseCode(), -1);
    }
    ASSERT_EQ(server.Count(), 2u);
    for (auto& sent : server.Requests()) {
        EXPECT_EQ(sent.method, "POST");
        EXPECT_EQ(sent.headers.at("content-type"), "application/x-www-form-urlencoded; charset=UTF-8");
        EXPECT_EQ(sent.headers.at("accept-encoding"), "identity");
        EXPECT_EQ(sent.body, "params=b9MYFy8jQabfM4ugqWtv3tGXuuq5dG8ikXDJkBegNtDcqHZTA8%2FLjWWpx3ZAGZBy4lZ3%2BM%2FAbqOnZqXpcjxjxQ%3D%3D");
    }
}

TEST_F(WebRequestTest, ABadReplyIsNoRecord) {
    using Reply = webif::chara::chara_list::Response;
    const std::string good = engine::PackRecord(ApiServer::Success());
    const std::string list =
        "\x82\xabresult_code\xa5S0000\xa6result\x81\xaa"
        "chara_list";
    const std::string cipher = Encipher(good);
    const struct {
        const char* what;
        std::string body;
        bool isRead = false;
    } cases[] = {
        {"as it should be", cipher, true},
        {"without escapes", engine::UnescapeUri(cipher), true},
        {"nothing", ""},
        {"a page of a proxy", "<html>Sign in to this network</html>"},
        {"a broken escape", cipher + "%4"},
        {"cut short", cipher.substr(0, cipher.size() / 2)},
        {"not enciphered", engine::ToBase64(good)},
        {"another key", engine::ToBase64(Network::AesCryptor::EncryptBytes(Network::AesCryptor::getRijndael(1, 2), good))},
        {"no record", Encipher("\xa5hello")},
        {"one kaiju", Encipher(list + "\x91\x81\xa5level\x05"), true},
        {"four billion kaiju", Encipher(list + "\xdd\xff\xff\xff\xff")},
        {"a name of four billion bytes", Encipher(list + "\x91\x81\xa4name\xdb\xff\xff\xff\xff")},
        {"lists without end", Encipher(list + std::string(1'000'000, '\x91') + "\xc0")},
        {"records without end", Encipher(list + "\x91" + Repeated("\x81\xa1x", 300'000) + "\xc0")},
        {"a level beyond its type", Encipher(list + "\x91\x81\xa5level\xce\xff\xff\xff\xff")},
        {"a negative number of the kaiju", Encipher(list + "\x91\x81\xaduser_chara_id\xff")},
        {"a text for a list", Encipher(list + "\xa5hello")},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        EXPECT_EQ(bool(MapPack::Unpack<Reply>(c.body)), c.isRead);
        server.On("/chara/chara_list", {.body = c.body});
        net.ResetState();
        net.Chara()->RequestCharaList();
        ASSERT_TRUE(Finish());
        EXPECT_EQ(bool(net.Chara()->ResCharaList()), c.isRead);
    }
}

TEST_F(WebRequestTest, NothingIsSentWithoutAKey) {
    keys.Set("CIPHER_STRING_2", "");
    net.Item()->RequestItemList();
    ASSERT_TRUE(Finish());
    EXPECT_TRUE(net.IsError());
    EXPECT_EQ(server.Count(), 0u);
}

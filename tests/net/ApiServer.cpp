#include "ApiServer.h"

#include <msgpack.hpp>
#include <sstream>

#include "engine/TextUtil.h"
#include "net/api/account.h"

ApiServer::ApiServer() {
    Answer("/", Success<Empty>());
    auto player = Success<webif::account::user_info::Response>();
    player.result = decltype(player.result)::Make();
    player.result->user = decltype(player.result->user)::Make();
    Answer(webif::account::user_info::URL::path, player);
}

std::string ApiServer::LastFields() const {
    auto all = Requests();
    if (all.empty() || !all.back().body.starts_with("params=")) return "no request";
    Text packed = Network::WebRequest::Decipher(all.back().body.substr(7));
    std::ostringstream out;
    out << msgpack::unpack(packed.data(), packed.size()).get();
    std::string text = out.str();
    std::erase(text, '"');
    text = engine::ReplaceAll(text, ",", ", ");
    const std::string common = "device_type:2";  // the last field that all requests have
    text = text.substr(1, text.size() - 2).substr(text.find(common) + common.size() - 1);
    return text.starts_with(", ") ? text.substr(2) : text;
}

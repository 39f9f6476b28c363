#include "net/kept/KeptServer.h"

#include <random>

#include "core/CommonUtil.h"
#include "engine/Clock.h"
#include "engine/FileLock.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "net/Records.h"
#include "net/WebRequest.h"
#include "net/api/common.h"
#include "net/api/mission.h"
#include "net/kept/KeptPlayer.h"

using namespace webif;
using Network::WebRequest::MapPack;

KeptServer::KeptServer(u64 chance) : DeviceServer(Answers()), m_Random(chance) {
    m_IsFree = false;
    m_StarPrice = 2;    // within reach of what he earns
    m_LegendRate = 10;  // weeks of it: the trade shops sell the same for as much patience
}

void KeptServer::Open() { Open(std::random_device()()); }
void KeptServer::Open(u64 chance) {
    std::shared_ptr<KeptServer> server(new KeptServer(chance));
    engine::HttpRequest::Serve("local:", [server](const engine::HttpRequest& request) {
        auto path = std::string_view(request.Url).substr(std::string_view("local:").size());
        auto body = std::string_view(request.Body);
        body.remove_prefix(std::min(body.size(), std::string_view("params=").size()));
        auto reply = server->Answer(path, body);
        return engine::HttpRequest::Reply{reply.isRefused ? 500 : 200, std::move(reply.bytes)};
    });
}

// ---- From request to reply -------------------------------------------------------------------------

namespace {

template <class Response>
std::string Seal(Response& reply, std::string_view code) {
    reply.result_code = std::string(code);
    reply.session_id = "local";
    reply.server_date_time = engine::Time::DeviceNow().ToNumber();
    return MapPack::Pack(reply);
}

}  // namespace

template <class Request>
KeptServer::Reply KeptServer::AnswerTo(std::string_view body) {
    using Response = std::remove_cvref_t<decltype(*m_Answers.To(Request()))>;
    engine::FileLock turn(File() + ".lock");  // another game may play the same one
    engine::Random::Apart apart(m_Random);
    std::string code = NameOf(ResultCode::E9000);
    try {
        auto request = MapPack::Unpack<Request>(body);
        if (!request) throw std::runtime_error("the request can't be read");
        Prepare(*request);
        u64 transaction = 0;
        if constexpr (requires { request->transaction_id; }) transaction = request->transaction_id;
        constexpr bool isOnce = Request::whenTwice == common::Twice::AnsweredAlike;
        std::string asked = isOnce ? Request::url + std::string(body) : "";
        if (transaction != 0 ? transaction == m_Done.transaction : isOnce && asked == m_Done.request)
            return {false, Seal(*MapPack::Unpack<Response>(m_Done.reply), "S0000")};
        m_Done.request.clear();  // from now on the same would be a new wish
        Answer(*request);
        if (!m_UserKey.empty()) TellStock(*request);
        auto& answer = m_Answers.To(*request);
        Response reply = answer ? *answer : Response();
        if (!m_UserKey.empty()) Keep();
        auto bytes = Seal(reply, "S0000");
        if (isOnce || transaction != 0) m_Done = {transaction, asked, bytes};
        return {false, std::move(bytes)};
    } catch (const Refusal& refusal) {
        code = NameOf(refusal.code) + std::string(refusal.why.empty() ? "" : "\n") + refusal.why;
    } catch (const std::exception& e) { Log::Error("the local server has failed at ", Request::url, ": ", e.what()); }
    Forget();
    common::Response refused;
    return {true, Seal(refused, code)};
}

KeptServer::Reply KeptServer::Answer(std::string_view path, std::string_view body) {
#define API(family, name, slot, twice) \
    if (path == family::name::Request::url) return AnswerTo<family::name::Request>(body);
#include "net/Apis.inc"
    Log::Error("the local server knows no ", path);
    return {true, {}};
}

// ---- What several answers share --------------------------------------------------------------------

void KeptServer::CheckText(const Text& text) {
    if (CommonUtil::CheckNgWord(text)) Refuse(ResultCode::E9003);
}

#include "net/WebRequest.h"

#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/Uri.h"
#include "net/AesCryptor.h"

namespace Network::WebRequest {
namespace {
constexpr u64 LongestReply = u64(64) << 20;
}

Text Encipher(std::string_view packed) {
    try {  // the texts hold the session: only their lengths are logged
        std::string text = engine::ToBase64(AesCryptor::EncryptBytes(AesCryptor::getRijndael(), packed));
        Log::Info("Reqest urlエンコード前", text.size());
        text = engine::EscapeUri(text);
        Log::Info("Reqest urlエンコード後", text.size());
        return text;
    } catch (const std::exception& e) {
        Log::Error("a request could not be enciphered: ", e.what());
        return {};
    }
}

Text Decipher(std::string_view reply) {
    if (reply.empty()) return {};
    try {
        auto bytes = engine::FromBase64(engine::UnescapeUri(reply));
        if (bytes) return AesCryptor::DecryptBytes(AesCryptor::getRijndael(), *bytes);
    } catch (const std::exception& e) { Log::Error("a reply could not be deciphered: ", e.what()); }
    return {};
}

void RequestBase::Send() {
    if (!HasBody()) return;
    m_Request = std::make_shared<engine::HttpRequest>(m_Method, m_UrlPath);
    m_Request->Headers = {{"Content-Type", "application/x-www-form-urlencoded; charset=UTF-8"}, {"Accept-Encoding", "identity"}};
    m_Request->Body = "params=" + m_PackData.Value();
    m_Request->MaxBytes = LongestReply;
    m_Request->Start();
}

void RequestBase::StopRequest() {
    if (m_Request) m_Request->Abort();
    m_Request = nullptr;
}

}  // namespace Network::WebRequest

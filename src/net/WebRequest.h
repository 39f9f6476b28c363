// How a record travels: packed, enciphered, as Base64 and percent-escaped in a posted form, and back the same way.
// The body is packed once, when the request is made; sending it again sends the same bytes.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/Record.h"

namespace Network::WebRequest {

ENUM(PackMode, Map = 0, Array)

// The body without its "params=", or none when it cannot be enciphered.
Text Encipher(std::string_view packed);
// The packed record inside a reply, or none. Whatever is wrong with the reply ends here.
Text Decipher(std::string_view reply);

template <class T> Text Pack(const T& record, PackMode mode = PackMode::Map) {
    return Encipher(engine::PackRecord(record, mode == PackMode::Map ? engine::PackForm::Map : engine::PackForm::Array));
}
template <class T> Shared<T> Unpack(std::string_view reply, PackMode mode = PackMode::Map) {
    Text packed = Decipher(reply);
    auto record = Shared<T>::Make();
    std::string error;
    if (!packed.IsNone() &&
        engine::UnpackRecord(packed.Value(), *record, mode == PackMode::Map ? engine::PackForm::Map : engine::PackForm::Array, &error))
        return record;
    if (!error.empty()) Log::Error("a reply does not fit its record: ", error);
    return {};
}

class RequestBase : public engine::Object {
public:
    RequestBase(std::string method, std::string url, Text packData, PackMode mode)
        : m_Method(std::move(method)), m_UrlPath(std::move(url)), m_PackData(std::move(packData)), m_PackMode(mode) {}

    void Send();         // again after StopRequest; nothing without a body
    void StopRequest();  // gives the transfer up
    bool isDone() const { return m_Request && m_Request->IsDone(); }
    bool isHttpError() const { return m_Request && m_Request->IsHttpError(); }
    bool isNetworkError() const { return m_Request && m_Request->IsNetworkError(); }
    bool isError() const { return isHttpError() || isNetworkError(); }
    s64 responseCode() const { return m_Request ? m_Request->ResponseCode() : -1; }
    const std::string& Url() const { return m_UrlPath; }
    bool HasBody() const { return !m_PackData.IsNone(); }

    template <class T> Shared<T> GetDownloadedDataWithUnpack() const {
        if (!isDone()) return {};
        return Unpack<T>(m_Request->Bytes(), m_PackMode);
    }

private:
    std::string m_Method, m_UrlPath;
    Text m_PackData;
    PackMode m_PackMode;
    std::shared_ptr<engine::HttpRequest> m_Request;
};

class Post : public RequestBase {
public:
    using RequestBase::RequestBase;
    template <class T> static std::shared_ptr<Post> CreatePostObject(std::string url, const T& record) {
        return std::make_shared<Post>("POST", std::move(url), Pack(record), PackMode::Map);
    }
};

}  // namespace Network::WebRequest

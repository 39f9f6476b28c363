// How a record travels: packed, enciphered, as Base64 and percent-escaped in a posted form, and back the same way.
// The body is packed once, when the request is made; sending it again sends the same bytes.
#pragma once
#include <memory>
#include <string>

#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/Record.h"

namespace Network::WebRequest {

ENUM(PackMode, Map = 0, Array)

// The body without its "params=", or none when it cannot be enciphered.
Text Encipher(std::string_view packed);
// The packed record inside a reply, or none. Whatever is wrong with the reply ends here.
Text Decipher(std::string_view reply);

// A record by the names of its fields, or by their order.
template <PackMode Mode>
struct Packer {
    static constexpr auto method = Mode == PackMode::Map ? engine::PackForm::Map : engine::PackForm::Array;

    template <class T>
    static Text Pack(const T& record) {
        return Encipher(engine::PackRecord(record, method));
    }
    template <class T>
    static Shared<T> Unpack(std::string_view reply) {
        Text packed = Decipher(reply);
        auto record = Shared<T>::Make();
        std::string error;
        if (!packed.IsNone() && engine::UnpackRecord(packed.Value(), *record, method, &error)) return record;
        if (!error.empty()) Log::Error("a reply does not fit its record: ", error);
        return {};
    }
};
using MapPack = Packer<PackMode::Map>;
using ArrayPack = Packer<PackMode::Array>;

class RequestBase : public engine::Object {
public:
    RequestBase(std::string_view method, std::string url, Text packData)
        : m_Method(method), m_UrlPath(std::move(url)), m_PackData(std::move(packData)) {}

    void Send();         // again after StopRequest; nothing without a body
    void StopRequest();  // gives the transfer up
    bool IsSending() const { return m_Request && !m_Request->IsDone(); }
    bool isDone() const { return m_Request && m_Request->IsDone(); }
    bool isHttpError() const { return m_Request && m_Request->IsHttpError(); }
    bool isNetworkError() const { return m_Request && m_Request->IsNetworkError(); }
    bool isError() const { return isHttpError() || isNetworkError(); }
    bool IsSent() const { return m_Request && m_Request->IsSent(); }  // the server may have got it
    std::string ErrorText() const { return m_Request ? m_Request->ErrorText() : ""; }
    s64 responseCode() const { return m_Request ? m_Request->ResponseCode() : -1; }
    float uploadProgress() const { return m_Request ? m_Request->UploadProgress() : 0; }  // 0..1
    float downloadProgress() const { return m_Request ? m_Request->DownloadProgress() : 0; }
    const std::string& Url() const { return m_UrlPath; }
    bool HasBody() const { return !m_PackData.IsNone(); }
    std::string_view GetDownloadedData() const { return isDone() ? std::string_view(m_Request->Bytes()) : std::string_view(); }

private:
    std::string m_Method, m_UrlPath;
    Text m_PackData;
    std::shared_ptr<engine::HttpRequest> m_Request;
};

ENUM(RequestMethod, GET, POST, PUT, DELETE)

template <RequestMethod Method, PackMode Mode>
class RequestOf : public RequestBase {
public:
    template <class T>
    RequestOf(std::string url, const T& record) : RequestBase(NameOf(Method), std::move(url), Packer<Mode>::Pack(record)) {}
    template <class T>
    Shared<T> GetDownloadedDataWithUnpack() const {
        return Packer<Mode>::template Unpack<T>(GetDownloadedData());
    }
};
// The game server is asked with Post alone.
class Post : public RequestOf<RequestMethod::POST, PackMode::Map> {
    using RequestOf::RequestOf;
};
using Put = RequestOf<RequestMethod::PUT, PackMode::Array>;
using Get = RequestOf<RequestMethod::GET, PackMode::Array>;
using Delete = RequestOf<RequestMethod::DELETE, PackMode::Array>;

}  // namespace Network::WebRequest

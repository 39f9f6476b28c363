// One request to a server, or the reading of one local file, without ever holding up a frame:
//
//     auto request = std::make_shared<HttpRequest>("POST", url);
//     request->Body = bytes;
//     request->Start();
//     co_await request;
//     if (!request->IsError()) Use(request->Bytes());
//
// Servers are asked over http or https, and their certificates are checked. "file:///folder/name" and a path
// without a scheme name a local file; whether it lies where it may is for the caller to know.
// What has a body is sent once, and nothing is given up after a time: whoever has waited enough aborts.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Routine.h"
#include "engine/Values.h"

namespace engine {

// The path of the file that an address names; empty when it names none on this device.
std::string LocalPathOf(std::string_view url);

class HttpRequest : public Operation {
public:
    HttpRequest(std::string method, std::string url);
    ~HttpRequest() override;

    // What is sent; changes after the start have no effect.
    std::string Method, Url, Body;
    std::vector<std::pair<std::string, std::string>> Headers;
    u64 MaxBytes = u64(512) << 20;  // a longer reply is an error

    void Start();  // once
    void Abort();  // a running request ends with an error

    bool IsDone() const override;  // never in the frame that began it
    bool IsHttpError() const { return IsDone() && m_Status >= 400; }
    bool IsNetworkError() const { return IsDone() && !m_Error.empty(); }  // no whole reply came
    bool IsError() const { return IsHttpError() || IsNetworkError(); }
    bool IsSent() const;                                 // the server may have got some of it
    s64 ResponseCode() const { return m_Status; }        // -1 until there is one
    float UploadProgress() const { return m_Uploaded; }  // 0..1
    float DownloadProgress() const { return m_Downloaded; }
    std::string ErrorText() const;  // empty without an error
    const std::string& Bytes() const { return m_Bytes; }

    // A server in this program: it answers the addresses that begin with `prefix`, at once and once each.
    struct Reply {
        s64 status = 200;  // -1: no answer comes
        std::string bytes;
    };
    static void Serve(std::string prefix, std::function<Reply(const HttpRequest&)> server);

    // How long a frame may wait for the network while requests run: not at all when a person plays. Frames of
    // simulated time are over before any server has answered, so tests and the terminal allow some.
    static void SetPatience(int milliseconds);

private:
    struct Transfer;
    static void Pump();
    void Finish(std::string error = {});

    std::unique_ptr<Transfer> m_Transfer;  // while it runs
    bool m_Done = false, m_IsSent = false;
    int m_Begun = -1;
    s64 m_Status = -1;
    float m_Uploaded = 0, m_Downloaded = 0;
    std::string m_Error, m_Bytes;
};

}  // namespace engine

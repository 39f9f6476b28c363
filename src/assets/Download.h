// One file of the asset server, from the device's cache when it is there. Ask it once a frame: a server that has
// fallen silent is given up.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/Http.h"

class Download {
public:
    struct Source {
        std::string url;
        std::string name = {}, version = {};  // in the cache; without a name it is not kept
        std::optional<u32> crc = {};          // of the whole file
        bool isCacheOnly = false;
    };
    explicit Download(Source source);

    bool Update();  // true once it has ended
    void Retry() { Begin(); }
    const Source& From() const { return m_Source; }
    const std::string& Error() const { return m_Error; }  // empty when all is there
    const std::string& Bytes() const { return m_Request->Bytes(); }

private:
    void Begin();
    void Ask(const std::string& url);
    bool IsSilent();
    std::string Check() const;
    bool End(std::string error);  // the log tells why it failed

    const Source m_Source;
    std::shared_ptr<engine::HttpRequest> m_Request;
    bool m_IsFromCache = false, m_IsDone = false;
    size_t m_Received = 0;
    float m_Silence = 0;  // seconds
    std::string m_Error;
};

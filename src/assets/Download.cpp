/*
 * Fetches one file with a request, be it from the server or from its path in the cache. Begin
 * chooses between the two and Ask starts the request; then each Update watches for silence, checks
 * what came, and stores a new file or marks a cached one as used. Retry goes through Begin, so it
 * chooses anew.
 */
#include "assets/Download.h"

#include "assets/DownloadCache.h"
#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "engine/Log.h"

namespace {
constexpr float Patience = 60;  // seconds without a byte
}

Download::Download(Source source) : m_Source(std::move(source)) { Begin(); }

void Download::Begin() {
    m_IsFromCache = m_Source.isCacheOnly || (!m_Source.name.empty() && DownloadCache::Has(m_Source.name, m_Source.version));
    Ask(m_IsFromCache ? DownloadCache::PathOf(m_Source.name, m_Source.version) : m_Source.url);
}
void Download::Ask(const std::string& url) {
    m_Request = std::make_shared<engine::HttpRequest>("GET", url);
    m_Request->Start();
    m_IsDone = false;
    m_Received = 0;
    m_Silence = 0;
    m_Error.clear();
}

bool Download::IsSilent() {
    // A changed byte count starts the silence afresh. A frame adds one second at most: after ten
    // minutes of sleep the next call adds 1 and not 600.
    size_t before = std::exchange(m_Received, m_Request->Bytes().size());
    m_Silence = m_Received == before ? m_Silence : 0;
    m_Silence += std::min(engine::Time::UnscaledDeltaTime(), 1.0f);  // a phone that slept has not waited
    return m_Silence > Patience;
}

std::string Download::Check() const {
    if (m_Request->IsError()) return m_Request->ErrorText();
    return m_Source.crc && *m_Source.crc != engine::Crc32(m_Request->Bytes()) ? "the checksum is wrong" : "";
}

bool Download::Update() {
    if (m_IsDone) return true;
    if (!m_Request->IsDone()) {
        if (!IsSilent()) return false;
        m_Request->Abort();
        return End("the server does not answer");
    }
    std::string error = Check();
    // The cached copy is tried once. With m_IsFromCache cleared, an error in the server's answer
    // no longer enters this branch but ends the download. A cache-only source has nowhere else to
    // turn and reports its error.
    if (m_IsFromCache && !error.empty() && !m_Source.isCacheOnly) {  // damaged on the device
        DownloadCache::Delete(m_Source.name, m_Source.version);
        m_IsFromCache = false;
        Ask(m_Source.url);
        return false;
    }
    // A file that cannot be stored is still a successful download, as its bytes are read from the
    // request.
    if (error.empty() && !m_Source.name.empty()) {
        if (m_IsFromCache) DownloadCache::MarkAsUsed(m_Source.name, m_Source.version);
        else DownloadCache::Store(m_Source.name, m_Source.version, m_Request->Bytes());
    }
    return End(std::move(error));
}
bool Download::End(std::string error) {
    m_Error = std::move(error);
    if (!m_Error.empty()) Log::Warning("no download from ", m_Source.url, ": ", m_Error);
    return m_IsDone = true;
}

// Downloaded files that stay on the device, by name and version. Any text can be a name or a version: what comes
// from a server never leads out of the cache's folder.
#pragma once
#include <string>

#include "engine/ByteView.h"

class DownloadCache {
public:
    static bool Has(const std::string& name, const std::string& version);
    static std::string PathOf(const std::string& name, const std::string& version);  // where it lies, or would
    static bool Store(const std::string& name, const std::string& version, engine::ByteView bytes);
    static bool Delete(const std::string& name, const std::string& version);
    static bool Clear();

    // A file that is neither read nor marked for so long can be deleted.
    static inline Prop<u32> ExpirationDelay{150 * 24 * 60 * 60};  // seconds
    static bool MarkAsUsed(const std::string& name, const std::string& version);
    static bool MarkAsUsed(const std::string& name);  // all versions; false when there is none
    static void DeleteUnused();
};

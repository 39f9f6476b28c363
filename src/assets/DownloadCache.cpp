/*
 * Lays out a folder for each name with a file for each version in it. There is no index: a file's
 * size tells whether it is there, and its modification time when it was last stored or marked.
 * MarkAsUsed renews that time, and DeleteUnused goes by it.
 */
#include "assets/DownloadCache.h"

#include <chrono>
#include <filesystem>

#include "engine/Crypto.h"
#include "engine/Device.h"
#include "engine/File.h"
#include "engine/Log.h"

namespace fs = std::filesystem;

namespace {

std::string Folder() { return engine::Device::CacheFolder() + "/archives"; }

// Short texts of a-z, 0-9 and underscores stay as they are; others become a hyphen and their MD5.
// A plain text cannot contain a hyphen, so the two kinds never meet. "ui_1" is kept, while "../x",
// "UI" and the empty text are hashed.
std::string SafeName(const std::string& text) {
    bool isSafe = !text.empty() && text.size() <= 200 && std::all_of(text.begin(), text.end(), [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_';
    });
    return isSafe ? text : "-" + engine::Md5(text);
}

bool Touch(const fs::path& path) {
    std::error_code error;
    fs::last_write_time(path, fs::file_time_type::clock::now(), error);
    return !error;
}
}  // namespace

std::string DownloadCache::PathOf(const std::string& name, const std::string& version) {
    return Folder() + "/" + SafeName(name) + "/" + SafeName(version);
}
bool DownloadCache::Has(const std::string& name, const std::string& version) {
    std::error_code error;
    auto size = fs::file_size(PathOf(name, version), error);
    // On failure file_size returns the largest number there is, so the size alone would make a
    // missing file look present.
    return !error && size > 0;
}

// Not synced, which takes longer than the download: what is lost with the power is empty or fails its checksum, and is
// fetched again.
bool DownloadCache::Store(const std::string& name, const std::string& version, engine::ByteView bytes) {
    bool isStored = engine::MakeFolders(Folder() + "/" + SafeName(name)) && engine::WriteFile(PathOf(name, version), bytes, false);
    if (!isStored) Log::Warning("a download cannot be kept: ", PathOf(name, version));
    return isStored;
}
bool DownloadCache::Delete(const std::string& name, const std::string& version) { return engine::DeleteFile(PathOf(name, version)); }
bool DownloadCache::Clear() { return engine::DeleteFolder(Folder()); }

bool DownloadCache::MarkAsUsed(const std::string& name, const std::string& version) { return Touch(PathOf(name, version)); }
bool DownloadCache::MarkAsUsed(const std::string& name) {
    std::string folder = Folder() + "/" + SafeName(name);
    auto versions = engine::ListFolder(folder);
    // The listed names have been through SafeName already. Passing them through PathOf would hash
    // a hyphenated one a second time and miss the file.
    for (auto& version : versions) Touch(folder + "/" + version);
    return !versions.empty();
}

void DownloadCache::DeleteUnused() {
    auto oldest = fs::file_time_type::clock::now() - std::chrono::seconds(ExpirationDelay());
    for (auto& name : engine::ListFolder(Folder()))
        for (auto& version : engine::ListFolder(Folder() + "/" + name)) {
            std::string path = Folder() + "/" + name + "/" + version;
            std::error_code error;
            // On failure last_write_time returns the earliest time, which would count as expired;
            // the error test, made after the call, keeps such a file.
            if (fs::last_write_time(path, error) < oldest && !error) engine::DeleteFile(path);
        }
}

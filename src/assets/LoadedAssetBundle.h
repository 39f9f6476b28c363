// One archive, from its first request until its last holder gives it back.
//
// On the server it lies in a wrapper: a pack whose one file is the enciphered archive, itself a pack.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "assets/Download.h"
#include "engine/Content.h"

namespace AssetBundles::Manager {

std::shared_ptr<engine::BinaryAsset> FindFile(engine::Content& pack, std::string_view name);

struct LoadedAssetBundle {
    LoadedAssetBundle(std::string name, bool isManifest) : m_Name(std::move(name)), m_IsManifest(isManifest) {}

    const std::string m_Name;  // of its file
    const bool m_IsManifest;
    int m_ReferencedCount = 1;
    std::unique_ptr<Download> m_Download;  // until it has arrived
    int m_RetryCount = 0;
    std::shared_ptr<engine::Content> m_DecryptedAssetBundle;
    std::string m_Error;

    std::string PlainName() const;                         // what the file's name says, for messages
    static std::string Encrypt(std::string_view archive);  // into a wrapper
    // Opens the archive in a wrapper; the error stays empty when that worked.
    void Decrypt(std::string_view wrapper);
};

}  // namespace AssetBundles::Manager

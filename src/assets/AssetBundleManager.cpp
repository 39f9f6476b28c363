// Set-up and what is known of the archives. AssetBundleManager_Loading.cpp loads them.
#include "assets/AssetBundleManager.h"

#include "assets/AssetBundleState.h"
#include "assets/Download.h"
#include "assets/DownloadCache.h"
#include "assets/Quorx.h"
#include "assets/ServerSetting.h"
#include "engine/Crypto.h"
#include "engine/Device.h"
#include "engine/File.h"
#include "engine/TextUtil.h"
#include "engine/World.h"
#include "player/localsave/LocalSave.h"

using engine::Routine;

namespace AssetBundles::Manager {

DESCRIBE(AssetBundleManager) {}

// Never deleted, so code that runs while the process ends can still use it.
AssetBundleState& State() {
    static auto& state = *new AssetBundleState;  // lives as long as the process
    return state;
}

namespace {
// Assigns into the existing state, so references to it stay valid. The component is forgotten with
// it, and the next Initialize makes a new one.
const engine::ResetHook s_Reset([] {
    State() = {};
    for (auto* domain : {&AssetBundleManager::StreamingDomain, &AssetBundleManager::DomainRoot, &ServerSetting::Domain}) (*domain)("");
    AssetBundleManager::ForceUseCacheOnly(false);
    AssetBundleManager::ForceDownloadManifest(false);
    AssetBundleManager::logMode(AssetBundleManager::LogMode::All);
});

// On the server all names are in lower case.
std::string KeyOf(const std::string& archive) {
    // The folder drops out on the way: "UI/Shop/Popup.bytes" and "ui/popup.bytes" both give the
    // enciphered form of "popup". Archives must therefore differ in their file names, not just in
    // their folders.
    return AssetBundleManager::GetCRCKeyName(AssetBundleManager::GetEncryptedPath(engine::ToLower(archive), true));
}

// The cache can have lost the file since: it drops what was long unused, and the device may clear it.
bool IsDownloaded(const std::string& archive, const CRCInfo& info) {
    // The record holds the CRC as decimal text. When the list brings another CRC for the archive,
    // the two differ and it counts as not downloaded.
    return LocalSave::I()->DownloadedCRC_Get(KeyOf(archive)) == std::to_string(info.m_CRC) && AssetBundleManager::IsCacheExists(archive);
}

// None when it isn't on the device, or damaged there.
std::shared_ptr<engine::Content> OpenOnDevice(const std::string& archive) {
    std::string file = AssetBundleManager::GetEncryptedPath(archive, true);
    // One that is loaded already is used as it is, without taking a hold.
    if (auto loaded = AssetBundleManager::GetLoadedAssetBundle(file)) return loaded->m_DecryptedAssetBundle;
    auto version = AssetBundleManager::AssetBundleManifestObject()->GetAssetBundleHash(archive);
    auto bytes = engine::ReadFile(DownloadCache::PathOf(KeyOf(archive), version));
    auto* info = State().m_CRCInfo.Find(KeyOf(archive));
    // An archive that the CRC list lacks is taken unchecked.
    if (!bytes || (info && info->m_CRC != engine::Crc32(*bytes))) return nullptr;
    // Serves only to decipher and never enters the table, so there is nothing to give back
    // afterwards.
    LoadedAssetBundle bundle(file, false);
    bundle.Decrypt(*bytes);
    return bundle.m_DecryptedAssetBundle;
}
}  // namespace

// ---- Names -----------------------------------------------------------------------------------

std::string AssetBundleManager::GetEncryptedPath(const std::string& path, bool toLower) {
    // Only the last part of the path is enciphered: "ui/shop/popup.bytes" becomes "data/" and the
    // enciphered "popup". toLower acts on the result, not on what goes in, so callers whose path
    // may have capitals lower it first.
    std::string name = engine::WithoutExtension(path);
    name = "data/" + Quorx::EncryptAsciiString(name.substr(name.rfind('/') + 1));
    return toLower ? engine::ToLower(name) : name;
}
// Keeps the folder, unlike the file's name: "ui/shop/popup.prefab" becomes "ui/shop/popup.bytes".
// A name that already ends so stays the same.
std::string AssetBundleManager::GetHashName(const std::string& path) { return engine::WithoutExtension(path) + ".bytes"; }
std::string AssetBundleManager::GetCRCKeyName(const std::string& name) {
    return engine::ReplaceAll(engine::WithoutExtension(name), "data/", "");
}
std::string AssetBundleManager::GetManifestFileName() { return GetEncryptedPath(ServerSetting::ManifestFileName(), true); }

// A Warning goes out as information, and not at all under JustErrors. Before "::" the name Log
// means the logger and not this method, as the language skips functions there.
void AssetBundleManager::Log(LogType logType, const std::string& text) {
    if (logType == LogType::Error) Log::Error("[AssetBundleManager] ", text);
    else if (logMode() == LogMode::All) Log::Info("[AssetBundleManager] ", text);
}

// ---- Set-up ----------------------------------------------------------------------------------

void AssetBundleManager::ResourceDomain(const std::string& url) { ServerSetting::Domain(url); }
std::string AssetBundleManager::ServerURL() {
    return engine::ReplaceAll(ServerSetting::ServerURL(), "${persistentDataPath}", engine::Device::DataFolder());
}

bool AssetBundleManager::IsDownloadedCRC() { return State().m_IsDownloadedCRC; }
Routine AssetBundleManager::DownloadCRC() {
    // Without downloads this counts as done at once, and the list stays as it was. Otherwise it is
    // false until a new list has been read in full.
    State().m_IsDownloadedCRC = ForceUseCacheOnly();
    if (ForceUseCacheOnly()) co_return;
    State().m_CRCInfo.Clear();
    State().m_DownloadingErrors.Clear();
    Download list({.url = ServerURL() + "data/_"});
    while (!list.Update()) co_await engine::NextFrame();
    // Leaves the list empty and adds nothing to the table of errors: callers learn of it from
    // IsDownloadedCRC alone.
    if (!list.Error().empty()) co_return;
    State().m_IsDownloadedCRC = State().m_CRCInfo.Read(list.Bytes());
    if (!IsDownloadedCRC()) Log(LogType::Warning, "CRC file SUM error");
}

std::shared_ptr<AssetBundleLoadManifestOperation> AssetBundleManager::Initialize() {
    if (IsLoadingManifest()) return nullptr;
    auto& state = State();
    // The component's OnFrame drives the downloads, so it has to outlive changes of scene. It is
    // made once, and later calls only load the manifest again.
    if (!state.m_GameObject) {
        auto object = engine::SceneObject::Make("AssetBundleManager");
        object->Persist();
        state.m_GameObject = object->Add<AssetBundleManager>();
        if (!ForceUseCacheOnly()) DownloadCache::DeleteUnused();  // only what can be had again
    }
    state.m_DownloadingErrors.Clear();
    std::string name = GetManifestFileName();
    // Without this the table would hand back the manifest that is loaded already, and nothing
    // would be downloaded.
    if (ForceDownloadManifest()) state.m_LoadedAssetBundles.Remove(name);
    auto operation =
        std::make_shared<AssetBundleLoadManifestOperation>(LoadAssetBundleWithHashName(name, name, true), ForceDownloadManifest());
    state.m_InProgressOperations.push_back(operation);
    state.m_ManifestOperation = operation;
    return operation;
}
bool AssetBundleManager::IsLoadingManifest() {
    // Known only weakly: the list of operations in progress keeps it alive until it is done, and
    // afterwards it may vanish with its last caller.
    auto operation = State().m_ManifestOperation.lock();
    return operation && !operation->IsDone();
}
const std::shared_ptr<const AssetBundleManifest>& AssetBundleManager::AssetBundleManifestObject() { return State().m_AssetBundleManifest; }
void AssetBundleManager::DropManifest() { State().m_AssetBundleManifest = nullptr; }

// ---- What is on the device -------------------------------------------------------------------

std::vector<std::string> AssetBundleManager::AllArchiveNames() {
    return IsInitialized() ? AssetBundleManifestObject()->GetAllAssetBundles() : std::vector<std::string>();
}

u64 AssetBundleManager::GetFullDownloadSize(bool ignoreCache) {
    if (!IsInitialized()) return 0;
    if (!ignoreCache) return State().m_CRCInfo.TotalSize();
    // Adds up what is still to come. With archives of 100 and 50 bytes in both the list and the
    // manifest, and the first one on the device, this gives 50.
    u64 size = 0;
    for (auto& name : AllArchiveNames()) {
        auto* info = State().m_CRCInfo.Find(KeyOf(name));
        if (info && !IsDownloaded(name, *info)) size += info->m_Size;
    }
    return size;
}
bool AssetBundleManager::IsNeedDownload(const std::string& assetBundleName) {
    auto* info = State().m_CRCInfo.Find(KeyOf(assetBundleName));
    // One that the list lacks counts as needed, too.
    return !info || !IsDownloaded(assetBundleName, *info);
}
bool AssetBundleManager::IsCacheExists(const std::string& path) {
    // Asks for the version that the manifest names now, so the answer can change when a new
    // manifest is read.
    return IsInitialized() && DownloadCache::Has(KeyOf(path), AssetBundleManifestObject()->GetAssetBundleHash(GetHashName(path)));
}
std::vector<std::shared_ptr<engine::Asset>> AssetBundleManager::ReadFromDevice(const std::string& path) {
    if (!IsInitialized()) return {};
    auto names = AssetBundleManifestObject()->GetAllDependencies(GetHashName(path));
    // The archive itself comes first, since its assets are the ones returned. If it or anything it
    // needs can't be opened, the result is empty.
    names.insert(names.begin(), GetHashName(path));
    engine::Content::Sets archives;
    for (auto& name : names)
        if (!archives.emplace_back(OpenOnDevice(name))) return {};
    engine::Content::Beside beside(archives);
    return archives[0]->GetAll();
}
bool AssetBundleManager::ClearCache() {
    ForceUnloadAll();
    // Done before the cache is cleared and kept in a variable, so that a failure of one doesn't
    // keep the other from running.
    bool isForgotten = LocalSave::I()->DownloadedCRC_DeleteAll();
    return DownloadCache::Clear() && isForgotten;
}
bool AssetBundleManager::MarkAsUsedToCache(const std::string& assetBundleName) { return DownloadCache::MarkAsUsed(KeyOf(assetBundleName)); }
bool AssetBundleManager::MarkAsUsedToManifest() { return DownloadCache::MarkAsUsed(GetCRCKeyName(GetManifestFileName())); }

}  // namespace AssetBundles::Manager

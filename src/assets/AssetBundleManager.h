// The game's downloadable content: archives on an asset server, each enciphered and under a scrambled name, kept on
// the device once they were downloaded. The boot sets the address, then awaits DownloadCRC and Initialize; from then on
//
//     auto load = AssetBundleManager::LoadAssetAsync("UI/Shop/pfb_ui_Shop_Popup");
//     co_await load;
//     auto asset = load->GetAsset<ObjectTemplate>();
//     AssetBundleManager::Release(*load);
//
// What fails goes to a table of errors, which the system overlay reads and clears.
#pragma once
#include "assets/AssetBundleLoadOperation.h"
#include "assets/AssetBundleManifest.h"
#include "assets/CRCList.h"
#include "engine/Describe.h"

namespace AssetBundles::Manager {

class AssetBundleManager : public engine::Component {
    COMPONENT(AssetBundleManager, engine::Component)
    MEMBER_ENUM(LogMode, All = 0, JustErrors)
    MEMBER_ENUM(LogType, Info = 0, Warning, Error)
    static constexpr int ERROR_RETRY_COUNT = 3;

    // ---- Where the archives come from
    static inline Prop<std::string> StreamingDomain;  // the address that the game server announced
    static inline Prop<std::string> DomainRoot;       // the same without "resources/": the information pages lie there
    static void ResourceDomain(const std::string& url);
    static std::string ServerURL();
    static inline Prop<bool> ForceUseCacheOnly;      // nothing is downloaded any more
    static inline Prop<bool> ForceDownloadManifest;  // the server has new resources; cleared by the manifest that brings them

    // ---- Set-up
    static engine::Routine DownloadCRC();  // IsDownloadedCRC tells how it ended
    static bool IsDownloadedCRC();
    // Begins to load the manifest; none while one is being loaded. A present one serves on until the new one is there.
    static std::shared_ptr<AssetBundleLoadManifestOperation> Initialize();
    static bool IsLoadingManifest();
    static bool IsInitialized() { return AssetBundleManifestObject() != nullptr; }
    static const std::shared_ptr<const AssetBundleManifest>& AssetBundleManifestObject();

    // ---- Loads. None without a manifest.
    static std::shared_ptr<AssetBundleLoadAssetOperation> LoadAssetAsync(const std::string& path);
    static std::shared_ptr<AssetBundleLoadAssetOperation> LoadAssetAsyncWithHashName(const std::string& assetBundleName,
                                                                                     const std::string& hashName,
                                                                                     const std::string& assetName);
    static std::shared_ptr<AssetBundleLoadLevelOperation> LoadLevelAsyncWithHashName(const std::string& assetBundleName,
                                                                                     const std::string& hashName,
                                                                                     const std::string& levelName, bool isAdditive);
    static void Release(AssetBundleLoadOperation& operation);  // gives its archive back, once; at any time

    // ---- Archives by the name of their file. Each call takes or gives back one hold.
    static std::shared_ptr<LoadedAssetBundle> LoadAssetBundleWithHashName(const std::string& assetBundleName, const std::string& hashName,
                                                                          bool isLoadingAssetBundleManifest = false);
    static std::shared_ptr<LoadedAssetBundle> GetLoadedAssetBundle(const std::string& assetBundleName);  // none before it has arrived
    static void UnloadAssetBundle(const std::string& assetBundleName);
    static void ForceUnloadAll();

    // ---- Errors
    static bool IsAnyError();
    static std::string GetError();  // the first one
    static void ClearError();       // unloads all archives, too
    static void AddError(const std::string& assetBundleName, const std::string& text);

    // ---- What is on the device
    static std::vector<std::string> AllArchiveNames();  // in the manifest's order
    static u64 GetFullDownloadSize(bool ignoreCache);   // in bytes; ignoreCache: without what was downloaded already
    static bool IsNeedDownload(const std::string& assetBundleName);
    static bool IsCacheExists(const std::string& path);
    static std::vector<std::shared_ptr<engine::Asset>> ReadFromDevice(const std::string& path);  // at once. None when it isn't there
    // Deletes it all, with the records of it. What is loaded stays usable and is downloaded anew when it is next asked for.
    static bool ClearCache();
    // What goes unused for a long time is deleted.
    static bool MarkAsUsedToCache(const std::string& assetBundleName);
    static bool MarkAsUsedToManifest();

    // ---- The three names of an archive: of its file, in the manifest, in the CRC list. A path is cut at its last ".".
    static std::string GetEncryptedPath(const std::string& path, bool toLower);
    static std::string GetHashName(const std::string& path);
    static std::string GetCRCKeyName(const std::string& name);
    static std::string GetManifestFileName();

    static inline Prop<LogMode> logMode;
    static void Log(LogType logType, const std::string& text);

    void OnFrame() override;

private:
    friend class AssetBundleLoadManifestOperation;
    static void DropManifest();
};

}  // namespace AssetBundles::Manager

// Loading: requests and holds, the step of every frame, errors.
#include "assets/AssetBundleManager.h"
#include "assets/AssetBundleState.h"
#include "assets/DownloadCache.h"
#include "engine/TextUtil.h"
#include "engine/World.h"
#include "player/localsave/LocalSave.h"

namespace AssetBundles::Manager {
namespace {

// Storing and reading without downloads both use it, and must agree for the kept manifest to be
// found.
constexpr char ManifestVersion[] = "0";  // one is kept: the last that could be read

// False when it was unloaded before: another of its name may be there by now.
bool Forget(const LoadedAssetBundle& bundle) {
    return State().m_LoadedAssetBundles.Get(bundle.m_Name).get() == &bundle && State().m_LoadedAssetBundles.Remove(bundle.m_Name);
}

// Ends a load for good. The error reaches the waiting operations through m_Error, and dropping the
// download lets them stop waiting. It also destroys what the download held, so a caller must not
// touch its error or bytes afterwards. Out of the table, the archive can be tried anew once the
// errors are cleared.
void Fail(LoadedAssetBundle& bundle, const std::string& text) {
    AssetBundleManager::AddError(bundle.m_Name, text);
    bundle.m_Error = text;
    bundle.m_Download = nullptr;
    Forget(bundle);
}

// The caller must hold a shared pointer of its own: Forget may drop the table's, and the name is
// still read after that. The count stops at zero, so one call too many does no more than try to
// unload.
void GiveBack(LoadedAssetBundle& bundle) {
    if (bundle.m_ReferencedCount > 0) --bundle.m_ReferencedCount;
    if (bundle.m_ReferencedCount > 0 || bundle.m_Download) return;  // a download goes on, for the cache
    if (Forget(bundle)) AssetBundleManager::Log(AssetBundleManager::LogType::Info, bundle.m_Name + " has been unloaded successfully");
}

// The old manifest serves until the new one has been read, on the device as well.
void ReadManifest(LoadedAssetBundle& bundle) {
    // The file with the needs is preferred, and the plain one is read only when the archive lacks
    // it.
    auto file = FindFile(*bundle.m_DecryptedAssetBundle, AssetBundleManifest::FileWithNeeds);
    if (!file) file = FindFile(*bundle.m_DecryptedAssetBundle, AssetBundleManifest::File);
    auto manifest = file ? AssetBundleManifest::Read(file->Bytes) : nullptr;
    if (!manifest) return Fail(bundle, bundle.m_Name + " is not a valid asset bundle.");
    State().m_AssetBundleManifest = manifest;
    // Stored only after it could be read, so a damaged one never replaces the kept one. What came
    // from the cache needn't go back there.
    if (!bundle.m_Download->From().isCacheOnly)
        DownloadCache::Store(AssetBundleManager::GetCRCKeyName(bundle.m_Name), ManifestVersion, bundle.m_Download->Bytes());
}

void RecordDownload(const Download::Source& source) {
    // Sources without a CRC, which are the manifest and loads from the cache only, leave no
    // record. Nor does a file that didn't reach the cache, as the record would claim what isn't
    // there.
    if (!source.crc || !DownloadCache::Has(source.name, source.version)) return;
    std::string crc = std::to_string(*source.crc);
    if (LocalSave::I()->DownloadedCRC_Get(source.name) == crc) return;
    LocalSave::I()->DownloadedCRC_Set(source.name, crc, false);
    // OnFrame sees this after it has gone through the downloads, and saves then.
    State().m_IsDownloadUnsaved = true;
}

void OnDownloaded(LoadedAssetBundle& bundle) {
    auto& download = *bundle.m_Download;
    const std::string &name = bundle.m_Name, &error = download.Error();
    if (!error.empty()) {
        // No CRC means the manifest or a load from the cache only: these fail at the first error,
        // without a retry.
        if (!download.From().crc) return Fail(bundle, bundle.PlainName() + " is not found in cache. [" + name + "]");
        // Compares before it counts up. From 0, the errors at 0, 1 and 2 each lead to a retry and
        // the one at 3 ends it: four attempts in all.
        if (bundle.m_RetryCount++ == AssetBundleManager::ERROR_RETRY_COUNT)
            return Fail(bundle, "Failed downloading bundle " + name + " from " + download.From().url + ": " + error);
        AssetBundleManager::Log(AssetBundleManager::LogType::Info, "Reload :" + name + ":" + error);
        return download.Retry();
    }
    bundle.Decrypt(download.Bytes());
    if (!bundle.m_Error.empty()) return Fail(bundle, bundle.m_Error);
    if (bundle.m_IsManifest) ReadManifest(bundle);
    else RecordDownload(download.From());
    // Only now, since the steps above still read from the download. From here on
    // GetLoadedAssetBundle finds the archive and operations stop waiting for it.
    bundle.m_Download = nullptr;
    // Everyone gave it back while it was on its way; GiveBack left it in the table then, and takes
    // it out now.
    if (bundle.m_ReferencedCount == 0) GiveBack(bundle);
}

// The manifest is asked for anew each time and kept once it was read; all else comes from the server only once. None
// for an archive that the CRC list lacks.
std::optional<Download::Source> SourceOf(const std::string& name, const std::string& hashName, bool isManifest) {
    std::string key = AssetBundleManager::GetCRCKeyName(name);
    // Anything but the manifest needs a manifest to be present here, which
    // LoadAssetBundleWithHashName checks beforehand.
    std::string version = isManifest ? ManifestVersion : State().m_AssetBundleManifest->GetAssetBundleHash(hashName);
    std::string url = AssetBundleManager::ServerURL() + name;
    // Comes before the look into the CRC list, which may be empty when nothing is downloaded.
    if (AssetBundleManager::ForceUseCacheOnly()) return Download::Source{url, key, version, {}, true};
    if (isManifest) return Download::Source{url};
    auto* info = State().m_CRCInfo.Find(key);
    return info ? std::optional(Download::Source{url, key, version, info->m_CRC}) : std::nullopt;
}

// Begins a load, which the step of every frame carries on.
template <class Operation, class... A>
std::shared_ptr<Operation> Begin(const std::string& what, const std::string& assetBundleName, const std::string& hashName, A... arguments) {
    AssetBundleManager::Log(AssetBundleManager::LogType::Info, "Loading " + what + " from " + assetBundleName + " bundle");
    auto bundle = AssetBundleManager::LoadAssetBundleWithHashName(assetBundleName, hashName);
    if (!bundle) return nullptr;
    // The archive has to be first: the operations take their assets or scene from the first one.
    AssetBundleLoadOperation::Bundles bundles{std::move(bundle)};
    // Takes one hold on each archive needed, and Release gives them all back together. One that
    // fails is still in the list, with its error, and so ends the whole operation with that error.
    for (auto& need : State().m_AssetBundleManifest->GetAllDependencies(hashName))
        bundles.push_back(AssetBundleManager::LoadAssetBundleWithHashName(AssetBundleManager::GetEncryptedPath(need, true), need));
    auto operation = std::make_shared<Operation>(std::move(bundles), arguments...);
    // Even when everything is loaded already, the operation is done only at its next Update, never
    // on return from here.
    State().m_InProgressOperations.push_back(operation);
    return operation;
}

}  // namespace

// ---- Requests --------------------------------------------------------------------------------

std::shared_ptr<LoadedAssetBundle> AssetBundleManager::LoadAssetBundleWithHashName(const std::string& assetBundleName,
                                                                                   const std::string& hashName,
                                                                                   bool isLoadingAssetBundleManifest) {
    auto& state = State();
    if (!isLoadingAssetBundleManifest && !IsInitialized()) {
        Log(LogType::Error, "Please initialize AssetBundleManifest by calling AssetBundleManager.Initialize()");
        return nullptr;
    }
    // Also finds one that is still downloading, so several callers share a single download.
    if (auto* known = state.m_LoadedAssetBundles.Find(assetBundleName)) {
        ++(*known)->m_ReferencedCount;
        return *known;
    }
    auto bundle = std::make_shared<LoadedAssetBundle>(assetBundleName, isLoadingAssetBundleManifest);
    // A known error is answered at once, without asking the server again, until the errors are
    // cleared. This bundle stays out of the table, so giving it back removes nothing.
    if (auto* error = state.m_DownloadingErrors.Find(assetBundleName)) {
        bundle->m_Error = *error;
        return bundle;
    }

    auto source = SourceOf(assetBundleName, hashName, isLoadingAssetBundleManifest);
    if (!source) {
        Fail(*bundle, "CRC not found\n " + assetBundleName);
        return bundle;
    }
    bundle->m_Download = std::make_unique<Download>(*std::move(source));
    // In the table with its download, it is now found by OnFrame, which carries it on.
    state.m_LoadedAssetBundles.Add(assetBundleName, bundle);
    return bundle;
}

std::shared_ptr<AssetBundleLoadAssetOperation> AssetBundleManager::LoadAssetAsync(const std::string& path) {
    // Both names are made from the lower-case path; the path as given appears only in the log.
    std::string name = engine::ToLower(path);
    return LoadAssetAsyncWithHashName(GetEncryptedPath(name, true), GetHashName(name), path);
}
std::shared_ptr<AssetBundleLoadAssetOperation> AssetBundleManager::LoadAssetAsyncWithHashName(const std::string& assetBundleName,
                                                                                              const std::string& hashName,
                                                                                              const std::string& assetName) {
    // The asset's name is for the log alone: the operation delivers all assets of the archive, and
    // the caller picks.
    return Begin<AssetBundleLoadAssetOperation>(assetName, assetBundleName, hashName);
}
std::shared_ptr<AssetBundleLoadLevelOperation> AssetBundleManager::LoadLevelAsyncWithHashName(const std::string& assetBundleName,
                                                                                              const std::string& hashName,
                                                                                              const std::string& levelName,
                                                                                              bool isAdditive) {
    return Begin<AssetBundleLoadLevelOperation>(levelName, assetBundleName, hashName, levelName, isAdditive);
}

// ---- Every frame -----------------------------------------------------------------------------

void AssetBundleManager::OnFrame() {
    // The shared pointers also keep a bundle alive while a failure takes it out of the table.
    std::vector<std::shared_ptr<LoadedAssetBundle>> downloading;  // what arrives changes the table
    for (auto& [name, bundle] : State().m_LoadedAssetBundles)
        if (bundle->m_Download) downloading.push_back(bundle);
    for (auto& bundle : downloading)
        if (bundle->m_Download->Update()) OnDownloaded(*bundle);
    if (std::exchange(State().m_IsDownloadUnsaved, false)) LocalSave::I()->Save(LocalSave::Section::DownloadedCRC);  // once for all

    // After the downloads, so what arrived in this frame ends its operations in the same frame.
    // The loop goes by index because a step may add operations, which would invalidate iterators.
    auto& operations = State().m_InProgressOperations;
    for (size_t i = 0; i < operations.size();) {
        auto operation = operations[i];
        // Stays false if the step throws, so a failing operation is dropped and not repeated every
        // frame.
        bool goesOn = false;
        engine::World::Guard("a load from an archive", [&] { goesOn = operation->Update(); });
        if (goesOn) ++i;
        else operations.erase(operations.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

// ---- Holds -----------------------------------------------------------------------------------

void AssetBundleManager::Release(AssetBundleLoadOperation& operation) {
    // Empties the operation first, so a second Release gives nothing back. One still in progress
    // then ends at its next Update without a result.
    for (auto& bundle : std::exchange(operation.m_Bundles, {})) GiveBack(*bundle);
}
std::shared_ptr<LoadedAssetBundle> AssetBundleManager::GetLoadedAssetBundle(const std::string& assetBundleName) {
    auto bundle = State().m_LoadedAssetBundles.Get(assetBundleName);
    // Takes no hold: who keeps the archive for longer needs one from LoadAssetBundleWithHashName.
    return bundle && !bundle->m_Download ? bundle : nullptr;
}
void AssetBundleManager::UnloadAssetBundle(const std::string& assetBundleName) {
    if (auto bundle = State().m_LoadedAssetBundles.Get(assetBundleName)) GiveBack(*bundle);
}
void AssetBundleManager::ForceUnloadAll() {
    // A copy, since Forget removes from the table during the loop. Holds don't count here, but
    // those who have a bundle keep it, and their later Release doesn't touch a newer one of the
    // same name.
    auto bundles = State().m_LoadedAssetBundles;
    for (auto& [name, bundle] : bundles)
        if (!bundle->m_Download) Forget(*bundle);
}

// ---- Errors ----------------------------------------------------------------------------------

bool AssetBundleManager::IsAnyError() { return !State().m_DownloadingErrors.IsEmpty(); }
std::string AssetBundleManager::GetError() { return IsAnyError() ? State().m_DownloadingErrors.EntryAt(0).second : ""; }
void AssetBundleManager::ClearError() {
    ForceUnloadAll();
    State().m_DownloadingErrors.Clear();
}
void AssetBundleManager::AddError(const std::string& assetBundleName, const std::string& text) {
    State().m_DownloadingErrors.Add(assetBundleName, text);  // the first one stays
}

}  // namespace AssetBundles::Manager

/*
 * Ends the waiting of callers once their archives have arrived. The manager steps an operation
 * through Update once a frame; it goes on while a bundle still has a download, then calls
 * OnArchive or OnError, and the manager drops it. Subclasses keep what they need of the opened
 * archives themselves, so their results outlast a Release.
 */
#include "assets/AssetBundleLoadOperation.h"

#include "assets/AssetBundleManager.h"
#include "assets/LoadedAssetBundle.h"
#include "assets/SceneRequest.h"
#include "engine/TextUtil.h"

namespace AssetBundles::Manager {

bool AssetBundleLoadOperation::Update() {
    if (std::ranges::any_of(m_Bundles, [](auto& bundle) { return bundle->m_Download != nullptr; })) return true;
    m_IsDone = true;
    if (m_Bundles.empty()) return false;  // nobody waits any more
    Archives archives;
    for (auto& bundle : m_Bundles) {
        // The first error wins, looked for in the archive itself before those it needs.
        if (!IsError()) m_DownloadingError = bundle->m_Error;
        archives.push_back(bundle->m_DecryptedAssetBundle);
    }
    if (!IsError()) OnArchive(archives);
    else OnError();
    return false;
}

void AssetBundleLoadAssetOperation::OnArchive(const Archives& archives) {
    engine::Content::Beside beside(archives);
    if (archives[0]->Scenes().empty()) m_Assets = archives[0]->GetAll();
}

void AssetBundleLoadManifestOperation::OnArchive(const Archives&) {
    // Cleared on success only, so that after a failure the next Initialize forces again.
    if (m_IsForced) AssetBundleManager::ForceDownloadManifest(false);
}
void AssetBundleLoadManifestOperation::OnError() {
    Log::Warning("Failed to download AssetBundleManifest.");
    Log::Warning(m_DownloadingError);
    if (m_IsForced) AssetBundleManager::DropManifest();
}

void AssetBundleLoadLevelOperation::OnArchive(const Archives& archives) {
    for (auto& scene : archives[0]->Scenes()) {
        if (engine::ToLower(scene.substr(scene.rfind('/') + 1)) != engine::ToLower(m_LevelName)) continue;
        // The copied list keeps the archives open until the scene is built, even after a Release.
        auto build = [archives, scene] {
            engine::Content::Beside beside(archives);
            return archives[0]->BuildScene(scene);
        };
        m_Request = std::make_shared<SceneRequest>(m_LevelName, build, m_IsAdditive, m_SceneNo);
    }
    if (m_Request) return;
    m_DownloadingError = "there is no scene " + m_LevelName;
    AssetBundleManager::AddError(m_LevelName, m_DownloadingError);
}

}  // namespace AssetBundles::Manager

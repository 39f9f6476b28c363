#include "assets/AssetBundleLoadOperation.h"

#include "assets/AssetBundleManager.h"
#include "assets/LoadedAssetBundle.h"
#include "assets/SceneRequest.h"
#include "engine/TextUtil.h"

namespace AssetBundles::Manager {

bool AssetBundleLoadOperation::Update() {
    if (m_Bundle && m_Bundle->m_Download) return true;
    m_IsDone = true;
    if (!m_Bundle) return false;  // nobody waits any more
    m_DownloadingError = m_Bundle->m_Error;
    if (!IsError()) OnArchive(m_Bundle->m_DecryptedAssetBundle);
    else OnError();
    return false;
}

void AssetBundleLoadAssetOperation::OnArchive(const std::shared_ptr<engine::Content>& archive) {
    if (archive->Scenes().empty()) m_Assets = archive->GetAll();
}

void AssetBundleLoadManifestOperation::OnArchive(const std::shared_ptr<engine::Content>&) {
    if (m_IsForced) AssetBundleManager::ForceDownloadManifest(false);
}
void AssetBundleLoadManifestOperation::OnError() {
    Log::Warning("Failed to download AssetBundleManifest.");
    Log::Warning(m_DownloadingError);
    if (m_IsForced) AssetBundleManager::DropManifest();
}

void AssetBundleLoadLevelOperation::OnArchive(const std::shared_ptr<engine::Content>& archive) {
    for (auto& scene : archive->Scenes())
        if (engine::ToLower(scene.substr(scene.rfind('/') + 1)) == engine::ToLower(m_LevelName))
            m_Request = std::make_shared<SceneRequest>(
                m_LevelName, [archive, scene] { return archive->BuildScene(scene); }, m_IsAdditive, m_SceneNo);
    if (m_Request) return;
    m_DownloadingError = "there is no scene " + m_LevelName;
    AssetBundleManager::AddError(m_LevelName, m_DownloadingError);
}

}  // namespace AssetBundles::Manager

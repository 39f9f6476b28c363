// What the archive manager knows; for its own source files.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "assets/AssetBundleManager.h"
#include "assets/LoadedAssetBundle.h"
#include "engine/OrderedMap.h"

namespace AssetBundles::Manager {

struct AssetBundleState {
    CRCList m_CRCInfo;
    bool m_IsDownloadedCRC = false;
    bool m_IsDownloadUnsaved = false;  // some are recorded in memory only
    std::shared_ptr<const AssetBundleManifest> m_AssetBundleManifest;
    OrderedMap<std::string, std::shared_ptr<LoadedAssetBundle>>
        m_LoadedAssetBundles;  // by their file's name; also those still on their way
    OrderedMap<std::string, std::string> m_DownloadingErrors;
    std::vector<std::shared_ptr<AssetBundleLoadOperation>> m_InProgressOperations;
    std::weak_ptr<AssetBundleLoadManifestOperation> m_ManifestOperation;
    engine::Ref<AssetBundleManager> m_GameObject;  // runs the step of every frame
};
AssetBundleState& State();

}  // namespace AssetBundles::Manager

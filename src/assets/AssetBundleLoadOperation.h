// Loads from an archive that callers wait for. Each holds its archive once, and those that this one needs, until the caller gives
// them back with AssetBundleManager::Release. An archive that fails ends them with an error.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/Routine.h"
#include "engine/World.h"

namespace engine {
class Content;
}

namespace AssetBundles::Manager {

struct LoadedAssetBundle;

class AssetBundleLoadOperation : public engine::Operation {
public:
    using Bundles = std::vector<std::shared_ptr<LoadedAssetBundle>>;  // the archive, then what it needs
    explicit AssetBundleLoadOperation(Bundles bundles) : m_Bundles(std::move(bundles)) {}
    bool IsDone() const override { return m_IsDone; }
    bool IsError() const { return !m_DownloadingError.empty(); }
    const std::string& Error() const { return m_DownloadingError; }

    // The archive manager's, once a frame: false when it needs no further step.
    bool Update();

protected:
    using Archives = std::vector<std::shared_ptr<engine::Content>>;
    virtual void OnArchive(const Archives& archives) = 0;  // in the order of the bundles
    virtual void OnError() {}
    std::string m_DownloadingError;

private:
    friend class AssetBundleManager;
    Bundles m_Bundles;  // none once they are given back
    bool m_IsDone = false;
};

// All assets of an archive. They stay usable when the archive is given back.
class AssetBundleLoadAssetOperation : public AssetBundleLoadOperation {
public:
    using AssetBundleLoadOperation::AssetBundleLoadOperation;
    const std::vector<std::shared_ptr<engine::Asset>>& GetAllAssets() const { return m_Assets; }  // in the archive's order
    template <class T>
    std::shared_ptr<T> GetAsset() const {  // the first that is a T
        for (auto& asset : m_Assets)
            if (auto t = std::dynamic_pointer_cast<T>(asset)) return t;
        return {};
    }

private:
    void OnArchive(const Archives& archives) override;
    std::vector<std::shared_ptr<engine::Asset>> m_Assets;
};

class AssetBundleLoadManifestOperation : public AssetBundleLoadOperation {
public:
    AssetBundleLoadManifestOperation(std::shared_ptr<LoadedAssetBundle> bundle, bool isForced)
        : AssetBundleLoadOperation({std::move(bundle)}), m_IsForced(isForced) {}

private:
    void OnArchive(const Archives& archives) override;
    void OnError() override;
    const bool m_IsForced;  // the old one is known to be out of date
};

// Changes to a scene of an archive.
class AssetBundleLoadLevelOperation : public AssetBundleLoadOperation {
public:
    AssetBundleLoadLevelOperation(Bundles bundles, std::string levelName, bool isAdditive)
        : AssetBundleLoadOperation(std::move(bundles)), m_LevelName(std::move(levelName)), m_IsAdditive(isAdditive) {}
    bool IsDone() const override { return AssetBundleLoadOperation::IsDone() && (!m_Request || m_Request->IsDone()); }

private:
    void OnArchive(const Archives& archives) override;
    const std::string m_LevelName;
    const bool m_IsAdditive;
    const u64 m_SceneNo = engine::World::I().SceneNo();
    std::shared_ptr<engine::Operation> m_Request;
};

}  // namespace AssetBundles::Manager

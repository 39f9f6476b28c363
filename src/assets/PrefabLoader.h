// Loads an asset by path: from the built-in resources, or from the asset archives when those have nothing there.
#pragma once
#include "assets/LoadObjBase.h"
#include "core/SingletonMonoBehaviour.h"
#include "engine/Resources.h"

namespace AssetBundles::Manager {
class AssetBundleLoadAssetOperation;
}

// One load, on a scene object of its own.
class PrefabLoaderCore : public engine::Component {
    COMPONENT(PrefabLoaderCore, engine::Component)

    void LoadStart(const std::string& url);
    bool IsDone() const;
    bool IsLoaded() const;
    std::vector<std::shared_ptr<engine::Asset>> Assets() const;  // what has arrived
    std::vector<std::shared_ptr<engine::Asset>> GetAllAssetsInAssetBundle() const;
    bool IsFromArchive() const { return m_ABOp != nullptr; }
    engine::Routine WaitAsync();
    const std::string& Path() const { return m_URL; }
    void OnLoadEnd();  // lets go of the archive, once
    void OnDestroy() override { OnLoadEnd(); }

    static std::string ConvURL(std::string_view url);  // lower case, without extension
    static std::string GetAssetName(std::string_view url);

private:
    engine::Routine OnLoading(std::string url);
    std::shared_ptr<AssetBundles::Manager::AssetBundleLoadAssetOperation> m_ABOp;
    std::shared_ptr<engine::ResourceRequest> m_Req;
    bool m_IsStartWait = false;
    std::string m_URL;
};

// Owns all loads, and finishes the released ones once a frame: that is when their archives are let go.
class PrefabLoaderMgr : public SingletonMonoBehaviour<PrefabLoaderMgr> {
    COMPONENT(PrefabLoaderMgr, engine::Component)

    engine::Ref<PrefabLoaderCore> Add(const std::string& url);
    void Delete(const engine::Ref<PrefabLoaderCore>& loader);
    void OnFrame() override;

private:
    std::vector<engine::Ref<PrefabLoaderCore>> m_DeleteList;
};

// The handle that callers hold. Dropping it releases the load; until then the asset stays loaded.
class PrefabLoader : public LoadObjBase {
public:
    // While false, released loads keep their archives: set around a sequence that will ask for them again.
    static inline bool s_AssetBundleUnload = true;

    ~PrefabLoader() override { Delete(); }
    static bool Exists(const std::string& resourcePath);  // built in, or on the asset server
    // Without waiting: built in, or in an archive that is on the device by now. Else none.
    template <class T>
    static std::shared_ptr<T> LoadNow(const std::string& resourcePath) {
        if (auto builtIn = engine::Resources::Load<T>(resourcePath)) return builtIn;
        for (auto& asset : AssetsOnDevice(resourcePath))
            if (auto found = std::dynamic_pointer_cast<T>(asset)) return found;
        return {};
    }
    void LoadAsync(std::string_view resourcePath, engine::Ref<engine::SceneObject> parent = {}) override;
    engine::Routine WaitAsync() override;
    bool IsDone() override { return m_Loader && m_Loader->IsDone(); }
    bool IsLoaded() override { return m_Loader && m_Loader->IsLoaded(); }

    std::shared_ptr<engine::ObjectTemplate> GetPrefabObject() const { return GetAsset<engine::ObjectTemplate>(); }
    template <class T>
    std::shared_ptr<T> GetAsset() const {
        if (m_Loader)
            for (auto& a : m_Loader->Assets())
                if (auto t = std::dynamic_pointer_cast<T>(a)) return t;
        return {};
    }
    // All assets of exactly this class: of the archive that served the load, or built-in ones under the given path.
    template <class T>
    std::vector<std::shared_ptr<T>> LoadAssets(std::string_view path) const {
        std::vector<std::shared_ptr<T>> found;
        if (!m_Loader || !m_Loader->IsLoaded()) return found;
        for (auto& a : m_Loader->IsFromArchive() ? m_Loader->Assets() : engine::Resources::All().Get(path))
            if (engine::Asset& asset = *a; typeid(asset) == typeid(T)) found.push_back(std::static_pointer_cast<T>(a));
        return found;
    }
    std::vector<std::shared_ptr<engine::Asset>> GetAllAssetsInAssetBundle() const;
    std::string Path() const { return m_Loader ? m_Loader->Path() : std::string(); }
    void Delete();
    void OnLoadEnd() { Delete(); }

private:
    static std::vector<std::shared_ptr<engine::Asset>> AssetsOnDevice(const std::string& path);
    engine::Ref<PrefabLoaderCore> m_Loader;
};

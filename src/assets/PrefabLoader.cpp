#include "assets/PrefabLoader.h"

#include "assets/AssetBundleManager.h"
#include "engine/File.h"
#include "engine/TextUtil.h"

using AssetBundles::Manager::AssetBundleManager;
using engine::NextFrame;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;

DESCRIBE(PrefabLoaderCore) {}
DESCRIBE(PrefabLoaderMgr) {}

// ---- One load --------------------------------------------------------------------------------

std::string PrefabLoaderCore::ConvURL(std::string_view url) { return engine::ToLower(engine::WithoutExtension(url)); }
bool PrefabLoader::Exists(const std::string& resourcePath) {
    if (engine::Resources::All().Has(resourcePath)) return true;
    auto& manifest = AssetBundleManager::AssetBundleManifestObject();
    return manifest && !manifest->GetAssetBundleHash(AssetBundleManager::GetHashName(resourcePath)).empty();
}
std::vector<std::shared_ptr<engine::Asset>> PrefabLoader::AssetsOnDevice(const std::string& path) {
    return AssetBundleManager::ReadFromDevice(path);
}

std::string PrefabLoaderCore::GetAssetName(std::string_view url) { return std::string(url.substr(url.rfind('/') + 1)); }

void PrefabLoaderCore::LoadStart(const std::string& url) {
    m_IsStartWait = true;
    StartRoutine(OnLoading(url));
}

Routine PrefabLoaderCore::OnLoading(std::string url) {
    m_URL = ConvURL(url);
    m_Req = engine::Resources::LoadAsync(url);  // as it is spelt: tones bear this name
    co_await m_Req;
    if (!m_Req->Assets().empty()) {
        Log::Info("[PrefabLoader:Resources] ", url);
    } else {
        Log::Info("[PrefabLoader:AssetBundle] ", url);
        m_URL = AssetBundleManager::GetEncryptedPath(m_URL, false);
        m_ABOp = AssetBundleManager::LoadAssetAsyncWithHashName(m_URL, AssetBundleManager::GetHashName(url), GetAssetName(m_URL));
        m_Req = nullptr;
    }
    m_IsStartWait = false;
}

bool PrefabLoaderCore::IsDone() const {
    if (m_IsStartWait) return false;
    return m_ABOp ? m_ABOp->IsDone() : !m_Req || m_Req->IsDone();
}
bool PrefabLoaderCore::IsLoaded() const {
    if (!IsDone()) return false;
    return m_ABOp ? !m_ABOp->IsError() : m_Req && !m_Req->Assets().empty();
}
std::vector<std::shared_ptr<engine::Asset>> PrefabLoaderCore::Assets() const {
    if (m_ABOp) return m_ABOp->IsDone() ? m_ABOp->GetAllAssets() : std::vector<std::shared_ptr<engine::Asset>>();
    return m_Req && m_Req->IsDone() ? m_Req->Assets() : std::vector<std::shared_ptr<engine::Asset>>();
}
std::vector<std::shared_ptr<engine::Asset>> PrefabLoaderCore::GetAllAssetsInAssetBundle() const {
    return m_ABOp ? Assets() : std::vector<std::shared_ptr<engine::Asset>>();
}

Routine PrefabLoaderCore::WaitAsync() {
    while (!IsDone()) co_await NextFrame();
    co_await NextFrame();
}

void PrefabLoaderCore::OnLoadEnd() {
    if (m_ABOp) AssetBundleManager::Release(*m_ABOp);
    m_ABOp = nullptr;
    m_Req = nullptr;
    m_URL.clear();
}

// ---- Their owner -----------------------------------------------------------------------------

Ref<PrefabLoaderCore> PrefabLoaderMgr::Add(const std::string& url) { return SceneObject::Make(url, &Owner())->Add<PrefabLoaderCore>(); }
void PrefabLoaderMgr::Delete(const Ref<PrefabLoaderCore>& loader) {
    if (loader) m_DeleteList.push_back(loader);
}
void PrefabLoaderMgr::OnFrame() {
    if (!PrefabLoader::s_AssetBundleUnload) return;
    for (auto& core : std::exchange(m_DeleteList, {}))
        if (core) core->Owner().DestroyNow();
}

// ---- The handle ------------------------------------------------------------------------------

void PrefabLoader::LoadAsync(std::string_view resourcePath, Ref<SceneObject>) {
    Delete();
    std::string url(resourcePath);
    m_Loader = PrefabLoaderMgr::I()->Add(url);
    m_Loader->LoadStart(url);
}
Routine PrefabLoader::WaitAsync() {
    if (m_Loader) co_await m_Loader->WaitAsync();
}
std::vector<std::shared_ptr<engine::Asset>> PrefabLoader::GetAllAssetsInAssetBundle() const {
    return m_Loader ? m_Loader->GetAllAssetsInAssetBundle() : std::vector<std::shared_ptr<engine::Asset>>();
}
void PrefabLoader::Delete() {
    if (m_Loader && PrefabLoaderMgr::Exists()) PrefabLoaderMgr::I()->Delete(m_Loader);
    m_Loader = nullptr;
}

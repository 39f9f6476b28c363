/*
 * On start, a routine waits until the manifest is no longer loading, requests the archive,
 * instantiates the template it finds there and gives the archive back.
 */
#include "assets/AssetLoader.h"

#include "assets/AssetBundleManager.h"
#include "engine/Template.h"

namespace AssetBundles::Manager {

DESCRIBE(AssetLoader) {
    FIELD(assetBundleName);
    FIELD(assetName);
}

void AssetLoader::OnStart() {
    Owner().Persist();
    StartRoutine(Load());
}

engine::Routine AssetLoader::Load() {
    AssetBundleManager::Initialize();
    while (AssetBundleManager::IsLoadingManifest()) co_await engine::NextFrame();
    auto load = AssetBundleManager::LoadAssetAsync(assetBundleName);
    if (!load) co_return;
    co_await load;
    auto asset = load->GetAsset<engine::ObjectTemplate>();
    if (asset) engine::Instantiate(asset->Root);
    // Comes after the instantiation, which uses the asset, and runs as well when no asset was
    // found.
    AssetBundleManager::Release(*load);
    Log::Info(assetName, asset ? " was" : " was not", " loaded successfully");
}

}  // namespace AssetBundles::Manager

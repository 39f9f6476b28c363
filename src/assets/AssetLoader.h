// Placed in a scene, it brings one template of an archive into it.
#pragma once
#include "engine/Describe.h"

namespace AssetBundles::Manager {

class AssetLoader : public engine::Component {
    COMPONENT(AssetLoader, engine::Component)
    std::string assetBundleName;  // the archive's path
    std::string assetName;

    void OnStart() override;

private:
    engine::Routine Load();
};

}  // namespace AssetBundles::Manager

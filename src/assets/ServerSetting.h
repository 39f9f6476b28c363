// Where the asset server is, by the settings asset_server_type, asset_server_path, asset_manifest_name and
// asset_platform_folder.
#pragma once
#include <string>

#include "engine/Enum.h"
#include "engine/Values.h"

namespace AssetBundles::Manager {

ENUM(ServerSettingType, Local = 0, Remote, StreamingAssets);

class ServerSetting {
public:
    static inline Prop<std::string> Domain;  // of a remote server: the game server announces it
    static std::string ServerURL();
    static std::string ManifestFileName();
};

// The platform's name in paths; empty for one that has no archives.
std::string GetPlatformName();

}  // namespace AssetBundles::Manager

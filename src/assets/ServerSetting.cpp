#include "assets/ServerSetting.h"

#include "core/Settings.h"
#include "engine/Device.h"

using engine::Device;
using engine::PlatformKind;

namespace AssetBundles::Manager {
namespace {
bool UsePlatformSubDir() { return Settings::Get("asset_platform_folder") == "true"; }
}  // namespace

std::string GetPlatformName() {
    switch (Device::Platform()) {
        case PlatformKind::Android: return "Android";
        case PlatformKind::IPhone: return "iOS";
        default: return "";
    }
}

std::string ServerSetting::ServerURL() {
    std::string path = Settings::Get("asset_server_path", "/"), url;
    switch (ParseEnum<ServerSettingType>(Settings::Get("asset_server_type", "Remote")).value_or(ServerSettingType::Remote)) {
        case ServerSettingType::Local: url = Settings::Get("asset_local_server", "http://127.0.0.1:7888/"); break;
        case ServerSettingType::Remote: url = Domain() + path; break;
        case ServerSettingType::StreamingAssets: url = Device::ShippedFolder() + "/" + path; break;
    }
    return UsePlatformSubDir() ? url + GetPlatformName() + "/" : url;
}
std::string ServerSetting::ManifestFileName() {
    return UsePlatformSubDir() ? GetPlatformName() : Settings::Get("asset_manifest_name", "manifest");
}

}  // namespace AssetBundles::Manager

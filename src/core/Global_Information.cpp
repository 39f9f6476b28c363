#include "assets/AssetBundleManager.h"
#include "core/Global.h"
#include "net/GameNetworkMgr.h"

namespace Global {

std::string InformationPath() {
    std::string path = AssetBundles::Manager::AssetBundleManager::DomainRoot();
    if (GameNetworkMgr::I()->IsAppleTestFromProduction()) path += "resources/APPInfo/";
    return path;
}

std::string InformationUrl() { return InformationPath() + INFO_HTML; }

}  // namespace Global

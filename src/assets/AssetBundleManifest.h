// Which archives there are, and which version of each is the present one. As text, a line for each:
// its name, a tab, its version. Names match whatever their letter case.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace AssetBundles::Manager {

class AssetBundleManifest {
public:
    static std::shared_ptr<const AssetBundleManifest> Read(std::string_view text);  // none when it is damaged
    std::string Write() const;

    [[nodiscard]] bool Add(const std::string& name, const std::string& version);  // false: there is one of that name
    const std::vector<std::string>& GetAllAssetBundles() const { return m_Names; }
    std::string GetAssetBundleHash(std::string_view name) const;  // the version; empty for an unknown name

private:
    std::vector<std::string> m_Names;
    std::unordered_map<std::string, std::string> m_Versions;
};

}  // namespace AssetBundles::Manager

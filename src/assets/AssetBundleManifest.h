// Which archives there are, which version of each is the present one, and which others it needs. As text, a line for each:
// its name, its version and the names of those others, with tabs between them. Names match whatever their letter case.
//
// The manifest's archive holds two such texts. Older clients know only the first, whose lines end with the version.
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
    std::string Write(bool withNeeds) const;
    static constexpr const char *File = "manifest", *FileWithNeeds = "manifest_needs";

    using Names = std::vector<std::string>;
    [[nodiscard]] bool Add(const std::string& name, const std::string& version, Names needs = {});  // false: there is one of that name
    const Names& GetAllAssetBundles() const { return m_Names; }
    std::string GetAssetBundleHash(std::string_view name) const;  // the version; empty for an unknown name
    Names GetAllDependencies(std::string_view name) const;        // also what those need

private:
    struct Archive {
        std::string version;
        Names needs;
    };
    const Archive* Find(std::string_view name) const;
    Names m_Names;
    std::unordered_map<std::string, Archive> m_Archives;
};

}  // namespace AssetBundles::Manager

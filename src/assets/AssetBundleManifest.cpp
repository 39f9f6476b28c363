#include "assets/AssetBundleManifest.h"

#include "engine/TextUtil.h"

namespace AssetBundles::Manager {

bool AssetBundleManifest::Add(const std::string& name, const std::string& version) {
    if (!m_Versions.emplace(engine::ToLower(name), version).second) return false;
    m_Names.push_back(name);
    return true;
}

std::string AssetBundleManifest::GetAssetBundleHash(std::string_view name) const {
    auto it = m_Versions.find(engine::ToLower(name));
    return it == m_Versions.end() ? "" : it->second;
}

std::shared_ptr<const AssetBundleManifest> AssetBundleManifest::Read(std::string_view text) {
    auto manifest = std::make_shared<AssetBundleManifest>();
    auto lines = engine::Split(text, '\n');
    if (!lines.back().empty()) return nullptr;  // cut short
    lines.pop_back();
    for (auto& line : lines) {
        auto fields = engine::Split(line, '\t');
        if (fields.size() != 2 || !manifest->Add(fields[0], fields[1])) return nullptr;
    }
    return manifest;
}

std::string AssetBundleManifest::Write() const {
    std::string text;
    for (auto& name : m_Names) text += name + "\t" + GetAssetBundleHash(name) + "\n";
    return text;
}

}  // namespace AssetBundles::Manager

/*
 * Keeps the archives in a map under lower-case names and, beside it, the names as they were given,
 * in the order of their adding, which is also the order of the written lines. Add fills both. Read
 * builds a manifest through Add and hands it out only when it is whole, and lookups go through
 * Find.
 */
#include "assets/AssetBundleManifest.h"

#include "engine/TextUtil.h"

namespace AssetBundles::Manager {

bool AssetBundleManifest::Add(const std::string& name, const std::string& version, Names needs) {
    // A refused name changes neither container, so each entry of m_Names has its archive and Write
    // can dereference what Find returns.
    if (!m_Archives.emplace(engine::ToLower(name), Archive{version, std::move(needs)}).second) return false;
    m_Names.push_back(name);
    return true;
}

const AssetBundleManifest::Archive* AssetBundleManifest::Find(std::string_view name) const {
    auto it = m_Archives.find(engine::ToLower(name));
    return it == m_Archives.end() ? nullptr : &it->second;
}
std::string AssetBundleManifest::GetAssetBundleHash(std::string_view name) const {
    auto* archive = Find(name);
    return archive ? archive->version : "";
}
AssetBundleManifest::Names AssetBundleManifest::GetAllDependencies(std::string_view name) const {
    Names all{engine::ToLower(name)};
    // The list grows while it is walked, hence an index and no iterator. If a needs b and c, and b
    // needs c, it goes from a to a, b, c, and c is not added again; the same test ends a circle of
    // needs.
    for (size_t i = 0; i < all.size(); ++i)
        if (auto* archive = Find(all[i]))
            for (auto& need : archive->needs)
                if (std::ranges::find(all, need) == all.end()) all.push_back(need);
    all.erase(all.begin());
    return all;
}

std::shared_ptr<const AssetBundleManifest> AssetBundleManifest::Read(std::string_view text) {
    auto manifest = std::make_shared<AssetBundleManifest>();
    auto lines = engine::Split(text, '\n');
    if (!lines.back().empty()) return nullptr;  // cut short
    lines.pop_back();
    for (auto& line : lines) {
        auto fields = engine::Split(line, '\t');
        // The size is tested first because begin() + 2 must not pass the end. With exactly two
        // fields the range is empty, so lines without needs are read as well.
        if (fields.size() < 2 || !manifest->Add(fields[0], fields[1], {fields.begin() + 2, fields.end()})) return nullptr;
    }
    // This has to wait until all lines are in, since a line may need an archive that is listed
    // further down.
    for (auto& [name, archive] : manifest->m_Archives)
        if (!std::ranges::all_of(archive.needs, [&](auto& need) { return manifest->Find(need); })) return nullptr;
    return manifest;
}

std::string AssetBundleManifest::Write(bool withNeeds) const {
    std::string text;
    for (auto& name : m_Names) {
        auto& [version, needs] = *Find(name);
        text += name + "\t" + version;
        if (withNeeds)
            for (auto& need : needs) text += "\t" + need;
        text += "\n";
    }
    return text;
}

}  // namespace AssetBundles::Manager

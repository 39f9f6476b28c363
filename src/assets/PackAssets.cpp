/*
 * Turns a content folder into the files for the server. ArchivesOf gathers every archive with its
 * bytes, then OwnersOf notes which archive holds which path, so that NeedsOf can find needs
 * whatever the order of the archives. PackAssets enciphers each one and enters it in the CRC list
 * and the manifest. The output folder is touched only when all of this has worked, and failures
 * are thrown as std::runtime_error.
 */
#include "assets/PackAssets.h"

#include <map>
#include <set>
#include <stdexcept>

#include "assets/AssetBundleManager.h"
#include "assets/LoadedAssetBundle.h"
#include "engine/Content.h"
#include "engine/Crypto.h"
#include "engine/File.h"
#include "engine/TextUtil.h"

using engine::Content;

namespace AssetBundles::Manager {
namespace {

using Files = std::vector<std::pair<std::string, std::string>>;  // names and bytes
struct Archive {
    std::string path;
    Files files;
};

std::string Read(const std::string& path) {
    auto bytes = engine::ReadFile(path);
    if (!bytes) throw std::runtime_error("cannot read " + path);
    return *std::move(bytes);
}

// An entry begins at the start of a line; what is indented below belongs to it.
std::vector<std::string> EntriesOf(std::string_view index) {
    std::vector<std::string> entries;
    for (auto& line : engine::Split(index, '\n')) {
        if (engine::IsBlank(line) || engine::Trim(line).starts_with('#')) continue;
        // The first line opens an entry even if it is indented, so entries.back() exists below.
        // Blank lines were skipped above, so line[0] is a real character.
        if (entries.empty() || (line[0] != ' ' && line[0] != '\t')) entries.emplace_back();
        entries.back() += line + "\n";
    }
    return entries;
}

void AddEntries(const std::string& file, const std::string& index, std::vector<Archive>& archives) {
    for (auto& entry : EntriesOf(index)) {
        Files files{{file, entry}};
        // Packing the entry and reading it back lets Content itself tell which path or scene the
        // entry declares.
        auto content = Content::FromPack(Content::Pack(files), file);
        auto paths = content->PathsBelow("");
        for (auto& scene : content->Scenes()) paths.push_back(scene);
        // The archive takes its name from this one path, so an entry that yields none or several
        // is refused.
        if (paths.size() != 1) throw std::runtime_error(file + ": not an entry: " + entry);
        archives.push_back({paths[0], std::move(files)});
    }
}

void AddAllBelow(const std::string& top, const std::string& path, Files& files) {
    for (auto& name : engine::ListFolder(top + "/" + path)) {
        // Names stay relative to top: the archive "ui" holds "ui/icons/a", without the content
        // folder in front.
        std::string file = path + "/" + name;
        if (engine::FolderExists(top + "/" + file)) AddAllBelow(top, file, files);
        else files.emplace_back(file, Read(top + "/" + file));
    }
}

// A table can be used by itself: it is an archive, with the files NAME_2.tsv, NAME_3.tsv... that hold more of its rows.
void AddTables(const std::string& top, const std::string& path, std::set<std::string> names, std::vector<Archive>& archives) {
    while (!names.empty()) {
        // A dot sorts before an underscore, so NAME.tsv comes up before NAME_2.tsv and collects
        // it. From hero.tsv, hero_2.tsv and hero_4.tsv come the archive hero with two files and,
        // as hero_3 is missing, a separate archive hero_4. Each name must end with ".tsv", or
        // nothing would be erased and the loop would not end.
        std::string table = names.begin()->substr(0, names.begin()->rfind('.'));
        Files files;
        for (std::string name = table; names.erase(name + ".tsv"); name = Str(table, '_', files.size() + 1))
            files.emplace_back(path + "/" + name + ".tsv", Read(top + "/" + path + "/" + name + ".tsv"));
        archives.push_back({path + "/" + table, std::move(files)});
    }
}

void AddFolder(const std::string& top, const std::string& path, std::vector<Archive>& archives) {
    auto names = engine::ListFolder(top + "/" + path);
    bool hasFiles = std::any_of(names.begin(), names.end(), [&](auto& name) { return engine::FileExists(top + "/" + path + "/" + name); });
    // Tables alone become an archive each. Otherwise a single file directly in the folder makes
    // one archive of everything below it, and a folder of folders is searched further down. An
    // empty folder passes this test too and adds nothing.
    if (std::ranges::all_of(names, [](auto& name) { return name.ends_with(".tsv"); })) {
        AddTables(top, path, {names.begin(), names.end()}, archives);
    } else if (hasFiles) {
        archives.push_back({path, {}});
        AddAllBelow(top, path, archives.back().files);
    } else {
        for (auto& name : names) AddFolder(top, path + "/" + name, archives);
    }
}

std::vector<Archive> ArchivesOf(const std::string& folder) {
    if (!engine::FolderExists(folder)) throw std::runtime_error("there is no folder " + folder);
    std::vector<Archive> archives;
    for (auto& name : engine::ListFolder(folder)) {
        std::string path = folder + "/" + name;
        if (engine::FolderExists(path)) AddFolder(folder, name, archives);
        else if (name.ends_with(".index")) AddEntries(name, Read(path), archives);
        else throw std::runtime_error(path + " belongs to no archive: give it a folder");
    }
    return archives;
}

std::string NameOf(const Archive& archive) { return engine::ToLower(archive.path); }

// Which archive holds what.
std::map<std::string, std::string> OwnersOf(const std::vector<Archive>& archives) {
    // Where two archives hold the same path, emplace keeps the one that came first.
    std::map<std::string, std::string> owners;
    for (auto& archive : archives)
        for (auto& path : Content::FromPack(Content::Pack(archive.files), archive.path)->PathsBelow(""))
            owners.emplace(Content::Key(path), NameOf(archive));
    return owners;
}
// An archive needs those that its entries name.
AssetBundleManifest::Names NeedsOf(const Archive& archive, const std::map<std::string, std::string>& owners) {
    // The set drops repeated needs and gives them a fixed order.
    std::set<std::string> needs;
    for (auto& [file, text] : archive.files) {
        if (!file.ends_with(".index")) continue;
        // Cuts the text at the separators and looks up each piece. "a=b/c" with a line feed gives
        // "a" from 0 to 1 and "b/c" from 2 to 5, then start is 6, the size, and the loop ends.
        // Without a last separator end is the size itself, which ends it as well.
        for (size_t start = 0, end; start < text.size(); start = end + 1) {
            end = std::min(text.find_first_of(" \t\n=|[]", start), text.size());
            auto owner = owners.find(Content::Key(std::string_view(text).substr(start, end - start)));
            // An archive is not listed as its own need. The others are entered under GetHashName,
            // as in the manifest itself, because Read rejects a need that it cannot find there.
            if (owner != owners.end() && owner->second != NameOf(archive)) needs.insert(AssetBundleManager::GetHashName(owner->second));
        }
    }
    return {needs.begin(), needs.end()};
}

}  // namespace

size_t PackAssets(const std::string& contentFolder, const std::string& outFolder) {
    auto archives = ArchivesOf(contentFolder);
    auto owners = OwnersOf(archives);
    Files packed;
    CRCList crcs;
    AssetBundleManifest manifest;
    for (auto& archive : archives) {
        auto& path = archive.path;
        // A tab would split the name into two fields in the manifest's lines.
        if (path.find_first_of("*.\t") != path.npos) throw std::runtime_error("no name for an archive: " + path);
        std::string name = NameOf(archive), file = AssetBundleManager::GetEncryptedPath(name, true);
        // Size, CRC and MD5 are all taken from the wrapper, the very bytes that are written, so a
        // download can be checked before it is deciphered. Other bytes give another MD5 and
        // thereby another version.
        std::string wrapper = LoadedAssetBundle::Encrypt(Content::Pack(archive.files));
        // The server knows an archive by the last part of its path alone.
        if (!crcs.Add(AssetBundleManager::GetCRCKeyName(file), {wrapper.size(), engine::Crc32(wrapper)}) ||
            !manifest.Add(AssetBundleManager::GetHashName(name), engine::Md5(wrapper), NeedsOf(archive, owners)))
            throw std::runtime_error("two archives have the name of " + path);
        // The bytes are moved away here, so this has to follow the checksums.
        packed.emplace_back(file, std::move(wrapper));
    }
    // The manifest is complete only after the loop. It gets a wrapper like the archives but no
    // line in the CRC list.
    packed.emplace_back(AssetBundleManager::GetManifestFileName(),
                        LoadedAssetBundle::Encrypt(Content::Pack({{AssetBundleManifest::File, manifest.Write(false)},
                                                                  {AssetBundleManifest::FileWithNeeds, manifest.Write(true)}})));
    // This list goes out as plain text, without a wrapper.
    packed.emplace_back("data/_", crcs.Write());

    std::set<std::string> names;
    bool isWritten = engine::MakeFolders(outFolder + "/data");
    for (auto& [file, bytes] : packed) {
        // After a first failure nothing more is written.
        isWritten = isWritten && engine::WriteFile(outFolder + "/" + file, bytes);
        names.insert(file);
    }
    if (!isWritten) throw std::runtime_error("cannot write to " + outFolder);
    // Reached only when every file was written, so a failed run deletes nothing. Just names made
    // wholly of lower-case hexadecimal digits are removed: an old "0a1f" goes, "notes.txt" stays.
    for (auto& old : engine::ListFolder(outFolder + "/data"))  // archives that are no more
        if (!names.contains("data/" + old) && old.find_first_not_of("0123456789abcdef") == old.npos)
            engine::DeleteFile(outFolder + "/data/" + old);
    // The manifest and the CRC list are not counted.
    return archives.size();
}

}  // namespace AssetBundles::Manager

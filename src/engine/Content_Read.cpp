// How a set of content comes into memory: from a folder or from a pack, file by file, and line by line where a file is an index.
#include <filesystem>

#include "engine/Content.h"
#include "engine/File.h"
#include "engine/Log.h"
#include "engine/TextUtil.h"

namespace engine {

// ---- Folders and packs

std::shared_ptr<Content> Content::FromFolder(const std::string& folder) {
    // The result is null only when the folder is not there; files that cannot be read are reported
    // and left out.
    auto content = std::make_shared<Content>();
    return content->AddFolder(folder) ? content : nullptr;
}

// Files are read in sorted order, whatever order the file system lists them in, because a scene in
// an index can build only on a scene added before it.
bool Content::AddFolder(const std::string& folder) {
    namespace fs = std::filesystem;
    std::error_code error;
    if (!fs::is_directory(folder, error)) return false;
    std::vector<std::string> files;
    for (auto it = fs::recursive_directory_iterator(folder, error); !error && it != fs::end(it); it.increment(error))
        if (it->is_regular_file()) files.push_back(fs::relative(it->path(), folder).generic_string());
    std::sort(files.begin(), files.end());
    for (auto& file : files) {
        if (auto bytes = ReadFile(folder + "/" + file)) Read(file, std::move(*bytes));
        else Report({.file = file}, 0, "cannot be read");
    }
    return true;
}

// A pack: "PACK", then for each file the length of its name, its name, its size and its bytes.
static void PutLength(std::string& to, size_t n) {
    // Lowest byte first, the order in which FromPack puts them together: 300 becomes 44, 1, 0, 0.
    for (int i = 0; i < 4; ++i) to += static_cast<char>(n >> (8 * i) & 0xff);
}

std::string Content::Pack(const std::string& folder, const std::vector<std::string>& files) {
    // All files are read before a byte is packed, and the first unreadable one throws, so no pack
    // comes out with a file missing.
    std::vector<std::pair<std::string, std::string>> read;
    for (auto& file : files) {
        auto bytes = ReadFile(folder + "/" + file);
        if (!bytes) throw std::runtime_error("cannot read " + file);
        read.emplace_back(file, std::move(*bytes));
    }
    return Pack(read);
}
std::string Content::Pack(const std::vector<std::pair<std::string, std::string>>& files) {
    std::string pack = "PACK";
    for (auto& [file, bytes] : files) {
        PutLength(pack, file.size());
        pack += file;
        PutLength(pack, bytes.size());
        pack += bytes;
    }
    return pack;
}

std::shared_ptr<Content> Content::FromPack(std::string_view bytes, const std::string& name) {
    // Cuts a length and as many bytes off the front of the view. The remainder is checked first,
    // since substr would quietly give less than was asked for. The result points into the caller's
    // memory, which is why Read gets copies.
    auto take = [&](std::string_view& out) {
        if (bytes.size() < 4) return false;
        size_t n = 0;
        // Without the cast to unsigned char, a byte from 128 up could be negative and set all
        // higher bits of n.
        for (size_t i = 0; i < 4; ++i) n |= size_t(static_cast<unsigned char>(bytes[i])) << (8 * i);
        bytes.remove_prefix(4);
        if (bytes.size() < n) return false;
        out = bytes.substr(0, n);
        bytes.remove_prefix(n);
        return true;
    };
    if (!bytes.starts_with("PACK")) return nullptr;
    bytes.remove_prefix(4);
    auto content = std::make_shared<Content>();
    while (!bytes.empty()) {
        std::string_view file, data;
        // The data may end only between two files. A cut elsewhere drops what was read so far;
        // PACK alone gives an empty content.
        if (!take(file) || !take(data)) {
            Log::Error("the pack ", name, " is cut short");
            return nullptr;
        }
        content->Read(std::string(file), std::string(data));
    }
    return content;
}

void Content::Read(const std::string& file, std::string bytes) {
    if (file.ends_with(".index")) ReadIndex(file, bytes);
    else Add({"file", file, std::move(bytes), {}, file, 0});
}

// ---- An index

void Content::ReadIndex(const std::string& file, std::string_view text) {
    Entry current;
    // An entry is added when the next one or the end of the text shows that its body is complete.
    // The exchange leaves an empty kind, so a second call adds nothing.
    auto finish = [&] {
        if (!current.kind.empty()) Add(std::exchange(current, {}));
    };
    int number = 0;
    for (auto& raw : Split(text, '\n')) {
        ++number;
        std::string line = Trim(raw);
        if (line.empty() || line.starts_with('#')) continue;
        // Asked of raw, since line has lost its indentation.
        if (raw.starts_with(' ') || raw.starts_with('\t')) {
            if (current.kind.empty()) Report({.file = file}, number, "a line that belongs to nothing");
            else current.body.push_back({line, number});
            continue;
        }
        // Closed before the new line is checked: after a kind that is not understood, current is
        // empty and the indented lines below it are reported instead of joining the entry above.
        finish();
        auto blank = line.find(' ');
        std::string kind = line.substr(0, blank);
        if (!FindKind(kind)) {
            Report({.file = file}, number, "not understood: " + kind);
            continue;
        }
        std::string rest = blank == line.npos ? "" : Trim(line.substr(blank));
        auto colon = rest.find(": ");
        // "template UI/Shop: Image" gives the path UI/Shop and the value Image. With nothing
        // behind the colon there is no blank after it either, so it stays in the path and is taken
        // off below.
        current = {kind, rest.substr(0, colon), colon == rest.npos ? "" : Trim(rest.substr(colon + 2)), {}, file, number};
        if (current.path.ends_with(':')) current.path.pop_back();
        if (current.path.empty()) Report(std::exchange(current, {}), number, kind + " without a path");
        // A scene with a value starts with a copy of that scene's lines. Its own lines follow, and
        // as Apply sets values in order, they can override the copied ones.
        if (kind == "scene" && !current.value.empty()) {
            if (auto* other = FindEntry("scene:" + Key(current.value))) current.body = other->body;
            else Report(current, number, "no such scene above: " + current.value);
        }
    }
    finish();
}

}  // namespace engine

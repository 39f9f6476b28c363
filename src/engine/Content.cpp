#include "engine/Content.h"

#include <filesystem>

#include "engine/Canvas.h"
#include "engine/Convert.h"
#include "engine/Describe.h"
#include "engine/File.h"
#include "engine/Graphics.h"
#include "engine/Resources.h"
#include "engine/Scene3D.h"
#include "engine/Template.h"
#include "engine/TextUtil.h"
#include "engine/World.h"

namespace engine {
namespace {

int s_Errors = 0;

// The set of which something is being made.
Content* s_Making = nullptr;
struct Making {
    Content* before;
    explicit Making(Content& set) : before(std::exchange(s_Making, &set)) {}
    ~Making() { s_Making = before; }
};
Content::Sets s_Beside;

std::vector<std::string> Words(std::string_view text) {
    std::vector<std::string> words;
    for (auto& w : Split(text, ' '))
        if (!w.empty()) words.push_back(w);
    return words;
}

bool Matches(std::string_view pattern, std::string_view text) {
    size_t p = 0, t = 0, star = pattern.npos, retry = 0;
    while (t < text.size()) {
        if (p < pattern.size() && pattern[p] == '*') star = p++, retry = t;
        else if (p < pattern.size() && pattern[p] == text[t]) ++p, ++t;
        else if (star != pattern.npos) p = star + 1, t = ++retry;
        else return false;
    }
    while (p < pattern.size() && pattern[p] == '*') ++p;
    return p == pattern.size();
}

// "_Rate=0.5", "_Color=1|0|0|1", "_Weights=[0.5|0.3]", "_MainTex=UI/Bg/sky".
bool SetProperty(Material& m, std::string_view text) {
    auto equals = text.find('=');
    if (equals == text.npos || equals + 1 == text.size()) return false;
    std::string name(text.substr(0, equals));
    std::string_view value = text.substr(equals + 1);
    if (value.starts_with('['))
        return value.ends_with(']') && TypeOf<std::vector<float>>().Parse(&m.Arrays[name], value.substr(1, value.size() - 2));
    if (auto number = ParseNumber<float>(value)) return m.SetFloat(name, *number), true;
    Color color;
    if (TypeOf<Color>().Parse(&color, value)) return m.SetColor(name, color), true;
    return TypeOf<std::shared_ptr<Texture>>().Parse(&m.Textures[name], value);
}

std::string LastName(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }

}  // namespace

int Content::ErrorCount() { return s_Errors; }

void Content::Report(const Entry& e, int line, std::string_view what) {
    ++s_Errors;
    Log::Error(e.file, ":", line, ": ", what);
}

std::string Content::Key(std::string_view path) {
    std::string key = ToLower(WithoutExtension(path));
    std::replace(key.begin(), key.end(), '\\', '/');
    return key;
}

// ---- Reading -------------------------------------------------------------------------------

std::shared_ptr<Content> Content::FromFolder(const std::string& folder) {
    auto content = std::make_shared<Content>();
    return content->AddFolder(folder) ? content : nullptr;
}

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
namespace {
void PutLength(std::string& to, size_t n) {
    for (int i = 0; i < 4; ++i) to += static_cast<char>(n >> (8 * i) & 0xff);
}
}  // namespace

std::string Content::Pack(const std::string& folder, const std::vector<std::string>& files) {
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
    auto take = [&](std::string_view& out) {
        if (bytes.size() < 4) return false;
        size_t n = 0;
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
        if (!take(file) || !take(data)) {
            Log::Error("the pack ", name, " is cut short");
            return nullptr;
        }
        content->Read(std::string(file), std::string(data));
    }
    return content;
}

void Content::Read(const std::string& file, std::string bytes) {
    if (file.ends_with(".index")) return ReadIndex(file, bytes);
    Entry e{"file", file, std::move(bytes), {}, file, 0};
    Add(std::move(e));
}

void Content::ReadIndex(const std::string& file, std::string_view text) {
    Entry current;
    auto finish = [&] {
        if (!current.kind.empty()) Add(std::exchange(current, {}));
    };
    int number = 0;
    for (auto& raw : Split(text, '\n')) {
        ++number;
        std::string line = Trim(raw);
        if (line.empty() || line.starts_with('#')) continue;
        if (raw.starts_with(' ') || raw.starts_with('\t')) {
            if (current.kind.empty()) Report({.file = file}, number, "a line that belongs to nothing");
            else current.body.push_back({line, number});
            continue;
        }
        finish();
        auto blank = line.find(' ');
        std::string kind = line.substr(0, blank);
        if (kind != "template" && kind != "scene" && kind != "sprites" && kind != "clips" && kind != "animator" && kind != "material" &&
            kind != "textures") {
            Report({.file = file}, number, "not understood: " + kind);
            continue;
        }
        std::string rest = blank == line.npos ? "" : Trim(line.substr(blank));
        auto colon = rest.find(": ");
        current = {kind, rest.substr(0, colon), colon == rest.npos ? "" : Trim(rest.substr(colon + 2)), {}, file, number};
        if (current.path.ends_with(':')) current.path.pop_back();
        if (current.path.empty()) Report(std::exchange(current, {}), number, kind + " without a path");
        if (kind == "scene" && !current.value.empty()) {
            if (auto* other = FindEntry("scene:" + Key(current.value))) current.body = other->body;
            else Report(current, number, "no such scene above: " + current.value);
        }
    }
    finish();
}

void Content::Add(Entry e) {
    size_t at = m_Entries.size();
    std::string key = (e.kind == "scene" ? "scene:" : "") + Key(e.path);
    if (key.find('*') != key.npos) m_Patterns.push_back(at);
    else if (!m_ByKey.emplace(key, at).second && e.kind != "file") {
        Report(e, e.line, "there is already something at " + e.path);
        return;
    }
    m_Entries.push_back(std::move(e));
}

// ---- Finding -------------------------------------------------------------------------------

namespace {

constexpr std::string_view StarKey = "#*";  // behind a table: the rows of what the star of the path stands for
std::string_view StarOf(std::string_view pattern, std::string_view path) {
    auto star = pattern.find('*');
    return star == pattern.npos ? "" : path.substr(star, path.size() + 1 - pattern.size());
}

}  // namespace

// Such a template is only there for what its tables know.
bool Content::HasRows(const Entry& e, std::string_view key) const {
    return std::ranges::all_of(e.body, [&](auto& line) {
        if (!line.text.ends_with(StarKey)) return true;
        auto file = line.text.substr(0, line.text.size() - StarKey.size());
        const Entry* table = FindEntry(Key(Trim(file.substr(file.find('=') + 1))));
        return table && table->value.find(Str('\n', StarOf(e.path, key), '\t')) != std::string::npos;
    });
}

const Content::Entry* Content::FindEntry(const std::string& key) const {
    if (auto it = m_ByKey.find(key); it != m_ByKey.end()) return &m_Entries[it->second];
    for (size_t i : m_Patterns)
        if (Matches(Key(m_Entries[i].path), key) && HasRows(m_Entries[i], key)) return &m_Entries[i];
    return nullptr;
}

const std::vector<std::shared_ptr<Asset>>& Content::Get(std::string_view path) {
    static const std::vector<std::shared_ptr<Asset>> none;
    std::string key = Key(path);
    if (auto it = m_Made.find(key); it != m_Made.end()) return it->second;
    const Entry* e = FindEntry(key);
    if (!e) return none;
    Making making(*this);
    auto& made = m_Made[key];  // still nothing for an asset that refers to itself
    return made = Make(*e, path);
}

const std::vector<std::shared_ptr<Asset>>& Content::Find(std::string_view path) {
    if (s_Making && s_Making->Has(path)) return s_Making->Get(path);
    if (!Resources::All().Has(path))
        for (auto& set : s_Beside)
            if (set->Has(path)) return set->Get(path);
    return Resources::All().Get(path);
}
Content::Beside::Beside(Sets sets) : m_Before(std::exchange(s_Beside, std::move(sets))) {}
Content::Beside::~Beside() { s_Beside = std::move(m_Before); }

std::vector<std::shared_ptr<Asset>> Content::GetAll() {
    std::vector<std::shared_ptr<Asset>> all;
    for (auto& e : m_Entries) {
        if (e.kind == "scene" || e.path.find('*') != e.path.npos) continue;
        if (FindEntry(Key(e.path)) != &e) continue;  // another one has its name
        auto& made = Get(e.path);
        all.insert(all.end(), made.begin(), made.end());
    }
    return all;
}

std::vector<std::string> Content::PathsBelow(std::string_view prefix) const {
    std::vector<std::string> paths;
    std::string start = ToLower(prefix);
    for (auto& e : m_Entries)
        if (e.kind != "scene" && ToLower(e.path).starts_with(start)) paths.push_back(e.path);
    return paths;
}

bool Content::Mentions(std::string_view text) const {
    auto says = [&](const Line& line) { return Contains(line.text, text); };
    return std::ranges::any_of(m_Entries, [&](auto& e) { return std::ranges::any_of(e.body, says); });
}
std::vector<std::string> Content::Scenes() const {
    std::vector<std::string> names;
    for (auto& e : m_Entries)
        if (e.kind == "scene") names.push_back(e.path);
    return names;
}

// ---- Making --------------------------------------------------------------------------------

std::vector<std::shared_ptr<Asset>> Content::Make(const Entry& e, std::string_view path) const {
    std::vector<std::shared_ptr<Asset>> made;
    auto number = [&](const std::string& text, float otherwise) {
        auto n = ParseNumber<float>(text);
        if (!n) Report(e, e.line, "not a number: " + text);
        return n.value_or(otherwise);
    };
    auto add = [&](auto asset, std::string name) {
        asset->Name = std::move(name);
        asset->Path = path;
        made.push_back(asset);
        return asset;
    };
    auto words = e.kind == "file" ? std::vector<std::string>() : Words(e.value);
    std::string name = WithoutExtension(LastName(path));
    if (e.kind == "template") {
        Entry own = e;
        if (e.path.find('*') != e.path.npos) own.path = WithoutExtension(path);
        for (auto& line : own.body)
            if (line.text.ends_with(StarKey)) line.text.replace(line.text.size() - 1, 1, StarOf(e.path, Key(path)));
        if (auto t = MakeTemplate(own)) add(t, name);
    } else if (e.kind == "file") {
        add(std::make_shared<BinaryAsset>(), name)->Bytes = e.value;
    } else if (e.kind == "sprites") {
        if (words.empty()) words.push_back(name);
        for (auto& w : words) add(std::make_shared<Sprite>(), w);
    } else if (e.kind == "clips") {
        add(std::make_shared<AudioClip>(), name)->Length = e.value.empty() ? 0.5f : number(e.value, 0.5f);
    } else if (e.kind == "textures") {
        auto t = add(std::make_shared<Texture>(), name);
        if (words.size() == 2) t->Width = ToInt(number(words[0], 0)), t->Height = ToInt(number(words[1], 0));
        else if (!words.empty()) Report(e, e.line, "not a width and a height: " + e.value);
    } else if (e.kind == "material") {
        auto m = add(std::make_shared<Material>(), name);
        for (auto& w : words)
            if (!SetProperty(*m, w)) Report(e, e.line, "not a property of a material: " + w);
    } else if (e.kind == "animator") {
        auto a = add(std::make_shared<AnimatorController>(), name);
        auto addStates = [&](const std::vector<std::string>& states, int layer) {
            for (auto& w : states) {  // name=length, with "loop" behind it when it repeats, then ":clip"
                auto equals = w.find('=');
                std::string length = equals == w.npos ? "" : w.substr(equals + 1);
                AnimatorController::State s{w.substr(0, equals)};
                s.layer = layer;
                if (auto colon = length.find(':'); colon != length.npos) {
                    s.clip = length.substr(colon + 1);
                    length.resize(colon);
                }
                s.loop = length.ends_with("loop");
                if (s.loop) length.resize(length.size() - 4);
                if (!length.empty()) s.length = number(length, s.length);
                a->States.push_back(std::move(s));
            }
        };
        addStates(words, 0);
        for (auto& line : e.body) {
            if (auto colon = line.text.find(": "); colon != line.text.npos) {
                addStates(Words(line.text.substr(colon + 1)), static_cast<int>(a->Layers.size()));
                a->Layers.push_back(line.text.substr(0, colon));
                continue;
            }
            auto parts = Words(line.text);
            auto state = std::ranges::find(a->States, parts[0], &AnimatorController::State::name);
            std::vector<float> n;
            for (auto& part : parts)
                if (auto v = &part == &parts[0] ? std::nullopt : ParseNumber<float>(part)) n.push_back(*v);
            if (state == a->States.end() || parts.size() != 6 || n.size() != 5)
                Report(e, line.number, "not a key of a state: " + line.text);
            else state->keys.push_back({n[0], {n[1], n[2], n[3]}, n[4]});
        }
    }
    return made;
}

std::vector<const ClassInfo*> Content::FindClasses(const Entry& e, int line, std::string_view names) {
    std::vector<const ClassInfo*> classes;
    for (auto& name : Words(names)) {
        auto* type = ClassInfo::Find(name);
        if (type && !type->IsAbstract()) classes.push_back(type);
        else Report(e, line, (type ? "a class without instances: " : "no such class: ") + name);
    }
    return classes;
}

std::shared_ptr<Asset> Content::MakeTemplate(const Entry& e) const {
    auto classes = FindClasses(e, e.line, e.value);
    auto asset = std::make_shared<ObjectTemplate>();
    World::Guard(e.path, [&] {
        asset->Root = BuildTemplate(LastName(e.path), classes);
        Apply(e, *asset->Root);
    });
    return asset->Root ? asset : nullptr;
}

namespace {

// The part at a path such as "A/B"; the root for the empty one. What a field holds as a template counts as a part.
SceneObject* FindPart(SceneObject& root, std::string_view path) {
    if (path.empty()) return &root;
    auto slash = path.find('/');
    std::string_view name = path.substr(0, slash), rest = slash == path.npos ? "" : path.substr(slash + 1);
    SceneObject* hit = nullptr;
    auto look = [&](SceneObject& o) {
        if (!hit && o.Name == name) hit = FindPart(o, rest);
    };
    for (auto& o : root.Children()) look(*o);
    for (auto& c : root.Components())
        for (auto& f : c->Class().Fields())
            if (f.kind == FieldInfo::Template) EachPart(*c, f, look);
    return hit;
}

// What every object has. None when the field is no such thing, false when the value does not fit.
std::optional<bool> SetOnObject(SceneObject& o, std::string_view field, std::string_view value) {
    if (field == "active") {
        o.SetActive(value == "true");
        return value == "true" || value == "false";
    }
    if (field == "layer") {
        int layer = ParseNumber<int>(value).value_or(LayerIndex(value));
        if (layer < 0 || layer > 31) return false;
        o.Layer = layer;
        return true;
    }
    static constexpr std::string_view Vectors[] = {"size", "position", "rotation", "scale"};
    if (std::ranges::find(Vectors, field) == std::end(Vectors)) return {};
    std::vector<float> numbers;
    for (auto& word : Words(value)) {
        auto n = ParseNumber<float>(word);
        if (!n) return false;
        numbers.push_back(*n);
    }
    if (numbers.size() != (field == "size" ? 2 : 3)) return false;
    numbers.resize(3);
    Vector3 v(numbers[0], numbers[1], numbers[2]);
    if (field == "size") o.Place().SetSize({v.x, v.y});
    else if (field == "position") o.Place().SetLocalPosition(v);
    else if (field == "rotation") o.Place().SetLocalEulerAngles(v);
    else o.Place().SetLocalScale(v);
    return true;
}

// The root of the template at a path; null when there is none. What isn't built in can be unloaded before its user, who
// therefore has a copy.
SceneObject* FindTemplate(SceneObject& user, std::string_view path) {
    for (auto& asset : Content::Find(path)) {
        auto* made = dynamic_cast<ObjectTemplate*>(asset.get());
        if (!made) continue;
        if (Resources::All().Has(path)) return made->Root.Get();
        auto copy = Instantiate(made->Root, &World::I().Templates());
        copy->Name = made->Root->Name;
        user.Hold(copy);
        return copy.Get();
    }
    return nullptr;
}

// References written as "@part", as another template's path or as "none", in the order of the field's entries.
bool SetReferences(SceneObject& root, const FieldInfo& f, Component& c, std::string_view value) {
    auto words = Words(value);
    if (f.refs->resize) f.refs->resize(f.at(c), words.size());
    size_t i = 0;
    bool ok = true;
    f.refs->walk(
        f.at(c),
        [&](void* ref, const RefKind& kind, const std::string&) {
            if (i >= words.size()) return;
            const std::string& word = words[i++];
            if (word == "none") {
                kind.write(ref, nullptr, nullptr);
                return;
            }
            SceneObject* o = word.starts_with('@') ? FindPart(root, std::string_view(word).substr(1)) : FindTemplate(c.Owner(), word);
            bool bound = o && !kind.type() && kind.write(ref, o, nullptr);
            if (o && !bound)
                for (auto& part : o->Components())
                    if ((bound = kind.write(ref, o, part.get()))) break;
            ok &= bound;
        },
        "");
    return ok && i == words.size();
}

}  // namespace

// The rows of one key, without the first column. All others stay as empty lines, so that errors name the right one.
static std::string RowsOf(std::string_view table, std::string_view key) {
    std::string rows;
    bool isHead = true;
    for (size_t start = 0; start < table.size();) {
        auto line = table.substr(start, std::min(table.find('\n', start), table.size()) - start);
        start += line.size() + 1;
        size_t tab = std::min(line.find('\t'), line.size());
        if (!line.starts_with('#') && tab < line.size() && (isHead || line.substr(0, tab) == key)) {
            rows += line.substr(tab + 1);
            isHead = false;
        }
        rows += '\n';
    }
    return rows;
}

bool Content::SetTable(const FieldInfo& field, void* list, const std::string& source) const {
    auto mark = source.find('#');
    std::string file = source.substr(0, mark);
    const Entry* table = FindEntry(Key(file));
    if (!table || table->kind != "file") return false;
    std::vector<std::string> errors;
    if (mark == source.npos) field.readTable(list, table->value, file, errors);
    else field.readTable(list, RowsOf(table->value, std::string_view(source).substr(mark + 1)), file, errors);
    for (auto& error : errors) {
        ++s_Errors;
        Log::Error(error);
    }
    return true;
}

// Of the lines that change a part that is there.
static bool IsMark(char c) { return c == '-' || c == '^' || c == '+'; }

// A line with "m_Stars_*/" for each of these parts.
std::vector<Content::Line> Content::ForEach(const Line& line, SceneObject& root) {
    auto star = line.text.find("_*/");
    if (star == line.text.npos) return {line};
    size_t first = IsMark(line.text[0]);
    std::vector<Line> lines;
    auto isThere = [&](int i) { return FindPart(root, line.text.substr(first, star + 1 - first) + Str(i)); };
    for (int i = isThere(0) ? 0 : 1; isThere(i); ++i)
        lines.push_back({Str(line.text.substr(0, star + 1), i, line.text.substr(star + 2)), line.number});
    return lines.empty() ? std::vector{line} : lines;
}

void Content::Apply(const Entry& e, SceneObject& root) const {
    std::vector<Line> values;
    for (auto& several : e.body)
        for (auto& line : ForEach(several, root)) {
            auto equals = line.text.find('=');
            if (!IsMark(line.text[0]) && equals != line.text.npos && equals < line.text.find(':')) values.push_back(line);
            else ChangeParts(e, line, root);
        }
    // All parts have their size before a value changes one.
    if (e.kind == "template" && values.size() < e.body.size()) SizeParts(root);
    for (auto& o : e.kind == "scene" ? root.Children() : std::vector<std::shared_ptr<SceneObject>>())
        if (o->Get<Canvas>()) SizeParts(*o);
    for (auto& line : values) SetValue(e, line, root);
}

// In front of all beside it but the full-screen catchers of touches.
static void PutFirst(SceneObject& o) {
    int first = 0;
    for (auto& c : o.Parent()->Children()) {
        auto area = c->Get<TouchArea>();
        first += area && area->Everywhere;
    }
    o.SetSiblingIndex(first);
}

static void AddCaption(SceneObject& o, const std::string& text) {
    auto caption = SceneObject::Make(o.Name + "Caption", o.Parent(), false);
    caption->Place().Parts();
    caption->Place().SetSize(o.Place().Size());
    caption->Add<Label>()->Text = text;
    caption->SetSiblingIndex(o.SiblingIndex());
    o.Add<Captioned>()->Caption = caption;
}

// "-Part", "^Part", "+Part caption", or "Part: classes".
void Content::ChangeParts(const Entry& e, const Line& line, SceneObject& root) const {
    if (char mark = line.text[0]; IsMark(mark)) {
        std::string text = Trim(line.text.substr(1)), path = text.substr(0, mark == '+' ? text.find(' ') : text.npos);
        auto* o = FindPart(root, path);
        if (!o || !o->Parent()) return Report(e, line.number, "no such part: " + path);
        if (mark == '-') o->DestroyNow();
        if (mark == '^') PutFirst(*o);
        if (mark == '+') AddCaption(*o, Trim(text.substr(path.size())));
        return;
    }
    auto colon = line.text.find(':');
    std::string path = Trim(line.text.substr(0, colon));
    SceneObject* o = FindPart(root, path);
    if (!o) {
        auto slash = path.rfind('/');
        SceneObject* parent = slash == path.npos ? &root : FindPart(root, path.substr(0, slash));
        if (!parent) return Report(e, line.number, "no such part: " + path.substr(0, slash));
        o = SceneObject::Make(LastName(path), parent).Get();
        o->Place().Parts();
    }
    try {
        for (auto* type : FindClasses(e, line.number, colon == line.text.npos ? "" : line.text.substr(colon + 1))) AddWithParts(*o, *type);
    } catch (const std::logic_error& error) { Report(e, line.number, error.what()); }
}

// "Part.Field = value".
void Content::SetValue(const Entry& e, const Line& line, SceneObject& root) const {
    auto equals = line.text.find('=');
    std::string target = Trim(line.text.substr(0, equals)), value = Trim(line.text.substr(equals + 1));
    auto dot = target.rfind('.');
    std::string path = dot == target.npos ? "" : target.substr(0, dot), field = target.substr(dot == target.npos ? 0 : dot + 1);
    SceneObject* o = FindPart(root, path);
    if (!o) return Report(e, line.number, "no such part: " + path);
    // "YES = はい": what the part says.
    auto* part = dot == target.npos && !value.starts_with('@') && value != "none" ? FindPart(root, target) : nullptr;
    if (part) {
        auto label = part->GetBelow<Label>(true);
        if (!label) label = SceneObject::Make("Text", part)->Add<Label>();
        label->Text = value;
        return;
    }
    if (field == "everywhere" || field == "covers") {  // of the touch area that any part may carry
        AddWithParts(*o, TouchArea::StaticClass());
        field[0] = static_cast<char>(field[0] - 'a' + 'A');
    }
    auto done = SetOnObject(*o, field, value);
    for (auto& c : done ? std::vector<std::shared_ptr<Component>>() : o->Components()) {
        auto* f = c->Class().FindField(field);
        if (!f || f->event || (!f->type && !f->refs && !f->readTable)) continue;
        bool ok = f->refs        ? SetReferences(root, *f, *c, value)
                  : f->readTable ? SetTable(*f, f->at(*c), value)
                                 : f->type->Parse(f->at(*c), value);
        done = done.value_or(false) || ok;
    }
    if (!done) Report(e, line.number, "no such field: " + target);
    else if (!*done) Report(e, line.number, "not a value for " + target + ": " + value);
}

bool Content::BuildScene(std::string_view name) {
    const Entry* e = FindEntry("scene:" + Key(name));
    if (!e) return false;
    Making making(*this);
    auto root = SceneObject::Make(e->path, &World::I().Templates());
    Apply(*e, *root);
    root->SetActive(false);
    auto scene = Instantiate(root);
    std::vector<std::pair<Ref<SceneObject>, bool>> parts;
    for (auto& o : scene->Children()) parts.emplace_back(o.get(), o->ActiveSelf());
    for (auto& [o, active] : parts) {  // all of the scene stands before its first hook runs
        o->SetActive(false);
        o->SetParent({}, false);
    }
    for (auto& [o, active] : parts)
        if (o) o->SetActive(active);
    scene->DestroyNow();
    root->DestroyNow();
    return true;
}

}  // namespace engine

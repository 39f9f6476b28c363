#include "engine/Content.h"

#include "engine/Convert.h"
#include "engine/File.h"
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/Str.h"
#include "engine/TextUtil.h"

namespace engine {

static int s_Errors = 0;
static Content* s_Making = nullptr;  // the set of which something is being made
static Content::Sets s_Beside;

int Content::ErrorCount() { return s_Errors; }
void Content::Report(std::string_view error) {
    ++s_Errors;
    Log::Error(error);
}
void Content::Report(const Entry& e, int line, std::string_view what) { Report(Str(e.file, ":", line, ": ", what)); }

std::string Content::Key(std::string_view path) {
    std::string key = ToLower(WithoutExtension(path));
    std::replace(key.begin(), key.end(), '\\', '/');
    return key;
}
std::string Content::LastName(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }
std::vector<std::string> Content::Words(std::string_view text) {
    auto words = Split(text, ' ');
    std::erase(words, "");
    return words;
}

// ---- Finding -------------------------------------------------------------------------------

namespace {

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
Content::Making::Making(Content& set) : m_Before(std::exchange(s_Making, &set)) {}
Content::Making::~Making() { s_Making = m_Before; }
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

const Content::Kind Content::s_Kinds[] = {
    {"template", &Content::MakeTemplate}, {"scene", nullptr},
    {"sprites", &Content::MakeSprites},   {"clips", &Content::MakeClip},
    {"textures", &Content::MakeTexture},  {"material", &Content::MakeMaterial},
    {"animator", &Content::MakeAnimator},
};
const Content::Kind* Content::FindKind(std::string_view name) {
    auto kind = std::ranges::find(s_Kinds, name, &Kind::name);
    return kind == std::end(s_Kinds) ? nullptr : kind;
}

// What a pattern says of one of its paths.
Content::Entry Content::OfPattern(const Entry& e, std::string_view path) {
    Entry own = e;
    own.path = WithoutExtension(path);
    for (auto& line : own.body)
        if (line.text.ends_with(StarKey)) line.text.replace(line.text.size() - 1, 1, StarOf(e.path, Key(path)));
    return own;
}

Content::Assets Content::Make(const Entry& e, std::string_view path) const {
    Assets made;
    if (e.kind == "file") {
        auto file = std::make_shared<BinaryAsset>();
        file->Bytes = e.value;
        made = {file};
    } else if (auto make = FindKind(e.kind)->make) {
        bool isPattern = e.path.find('*') != e.path.npos;
        made = isPattern ? (this->*make)(OfPattern(e, path)) : (this->*make)(e);
    }
    for (auto& asset : made) {
        if (asset->Name.empty()) asset->Name = WithoutExtension(LastName(path));
        asset->Path = path;
    }
    return made;
}

float Content::Number(const Entry& e, const std::string& text, float otherwise) {
    auto n = ParseNumber<float>(text);
    if (!n) Report(e, e.line, "not a number: " + text);
    return n.value_or(otherwise);
}

Content::Assets Content::MakeSprites(const Entry& e) const {
    Assets sheet;
    for (auto& name : Words(e.value)) sheet.emplace_back(std::make_shared<Sprite>())->Name = name;
    return sheet.empty() ? Assets{std::make_shared<Sprite>()} : sheet;
}

Content::Assets Content::MakeClip(const Entry& e) const {
    auto clip = std::make_shared<AudioClip>();
    clip->Length = e.value.empty() ? 0.5f : Number(e, e.value, 0.5f);
    return {clip};
}

Content::Assets Content::MakeTexture(const Entry& e) const {
    auto texture = std::make_shared<Texture>();
    auto size = Words(e.value);
    if (size.size() == 2) texture->Width = ToInt(Number(e, size[0], 0)), texture->Height = ToInt(Number(e, size[1], 0));
    else if (!size.empty()) Report(e, e.line, "not a width and a height: " + e.value);
    return {texture};
}

// "_Rate=0.5", "_Color=1|0|0|1", "_Weights=[0.5|0.3]", "_MainTex=UI/Bg/sky".
static bool SetProperty(Material& m, std::string_view text) {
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

Content::Assets Content::MakeMaterial(const Entry& e) const {
    auto material = std::make_shared<Material>();
    for (auto& property : Words(e.value))
        if (!SetProperty(*material, property)) Report(e, e.line, "not a property of a material: " + property);
    return {material};
}

Content::Assets Content::MakeAnimator(const Entry& e) const {
    auto animator = std::make_shared<AnimatorController>();
    auto& all = animator->States;
    auto addStates = [&](std::string_view states, int layer) {
        for (auto& w : Words(states)) {  // name=length, with "loop" behind it when it repeats, then ":clip"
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
            if (!length.empty()) s.length = Number(e, length, s.length);
            all.push_back(std::move(s));
        }
    };
    addStates(e.value, 0);
    for (auto& line : e.body) {
        if (auto colon = line.text.find(": "); colon != line.text.npos) {
            addStates(std::string_view(line.text).substr(colon + 1), static_cast<int>(animator->Layers.size()));
            animator->Layers.push_back(line.text.substr(0, colon));
            continue;
        }
        auto parts = Words(line.text);
        auto state = std::ranges::find(all, parts[0], &AnimatorController::State::name);
        std::vector<float> n;
        for (size_t i = 1; i < parts.size(); ++i)
            if (auto v = ParseNumber<float>(parts[i])) n.push_back(*v);
        if (state == all.end() || parts.size() != 6 || n.size() != 5) Report(e, line.number, "not a key of a state: " + line.text);
        else state->keys.push_back({n[0], {n[1], n[2], n[3]}, n[4]});
    }
    return {animator};
}

}  // namespace engine

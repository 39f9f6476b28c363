/*
 * Keeps the registry of described classes and does the untemplated part of building and reading
 * their descriptions. Static ClassRegistration objects enter a name and a function for each class;
 * the first call of that function, through Find or StaticClass, runs MakeClass. This copies the
 * base class's description, then lets Describe change the copy through Field, Method and
 * FieldOptions, so a base is complete before its derived classes start. Later, EachPart follows a
 * field's references to scene objects, and EventBase runs what is bound to an event and logs the
 * exceptions of handlers.
 */
#include "engine/Describe.h"

#include <cxxabi.h>

#include <map>
#include <set>

#include "engine/Graphics.h"
#include "engine/World.h"

namespace engine {

std::string TypeName(const std::type_info& type) {
    int status = 0;
    // The demangled name lies in a malloc buffer, hence free. On failure the pointer is null, and
    // the raw type name serves instead.
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    return status == 0 ? name.get() : type.name();
}

// ---- The registry: descriptions are made when they are first asked for -------------------------

namespace {
struct Registry {
    std::map<std::string, const ClassInfo& (*)(), std::less<>> byName;
    std::map<std::string, std::set<std::string>, std::less<>> fullNames;  // by the last part
};
// Registrations run during static initialization, whose order across source files is not fixed. A
// local static exists from the first call on, whichever file comes first.
Registry& Classes() {
    static Registry r;
    return r;
}
std::string_view LastPart(std::string_view name) {
    auto at = name.rfind("::");
    return at == name.npos ? name : name.substr(at + 2);
}
}  // namespace

ClassRegistration::ClassRegistration(const std::type_info& type, const ClassInfo& (*info)()) {
    std::string name = TypeName(type);
    // This must come before the next line, which moves the name away.
    Classes().fullNames[std::string(LastPart(name))].insert(name);
    Classes().byName.emplace(std::move(name), info);
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
    auto& all = Classes();
    auto it = all.byName.find(name);
    if (it == all.byName.end()) {
        // With "A::Panel" and "B::Panel" registered, "Panel" has two full names and gives null;
        // with just one of them it finds that one. A class outside all namespaces has already
        // matched above.
        auto full = all.fullNames.find(name);
        if (full == all.fullNames.end() || full->second.size() != 1) return nullptr;
        it = all.byName.find(*full->second.begin());
    }
    return &it->second();
}
std::vector<std::string> ClassInfo::AllNames() {
    std::vector<std::string> names;
    for (auto& [name, info] : Classes().byName) names.push_back(name);
    return names;
}

// ---- One class -----------------------------------------------------------------------------

std::string_view ClassInfo::ShortName() const { return LastPart(m_Name); }
// Comparing addresses is enough, since StaticClass keeps one ClassInfo per class. A class counts
// as its own kind.
bool ClassInfo::IsA(const ClassInfo& o) const {
    for (auto* c = this; c; c = c->m_Base)
        if (c == &o) return true;
    return false;
}
const FieldInfo* ClassInfo::FindField(std::string_view name) const {
    auto it = std::find_if(m_Fields.begin(), m_Fields.end(), [&](auto& f) { return f.name == name; });
    return it == m_Fields.end() ? nullptr : &*it;
}
const MethodInfo* ClassInfo::FindMethod(std::string_view name) const {
    auto it = std::find_if(m_Methods.begin(), m_Methods.end(), [&](auto& m) { return m.name == name; });
    return it == m_Methods.end() ? nullptr : &*it;
}
std::shared_ptr<Component> ClassInfo::Make() const {
    if (!m_Make) throw std::logic_error("an abstract class has no instances: " + m_Name);
    return m_Make();
}

// The copy brings in the base's fields, methods, bindings, needs and blocker. The maker must not
// be inherited: an abstract class would then create instances of its base. MakeClass sets it again
// for concrete classes.
ClassInfo::ClassInfo(const std::type_info& type, const ClassInfo* base, unsigned hooks) {
    if (base) *this = *base;
    m_Name = TypeName(type);
    m_Base = base;
    m_Make = nullptr;
    m_Hooks = hooks;
}
// A field described anew keeps its place and its inherited options. The reference points into
// m_Fields, so it holds only until another field is added.
FieldInfo& ClassInfo::Field(const char* name) {
    auto it = std::ranges::find(m_Fields, name, &FieldInfo::name);
    FieldInfo& f = it == m_Fields.end() ? m_Fields.emplace_back() : *it;
    f.name = name;
    if (f.name.starts_with("tmpl_")) f.kind = FieldInfo::Template;
    return f;
}
void ClassInfo::Method(const char* name, void (*call)(Component&, const std::string&)) {
    std::erase_if(m_Methods, [&](auto& old) { return old.name == name; });
    m_Methods.push_back({name, call});
}

// ---- What a field's parts are like -----------------------------------------------------------

FieldOptions& FieldOptions::Entries(std::initializer_list<const char*> names) {
    m_F.entries.assign(names.begin(), names.end());
    return *this;
}
// Places each name at its value: A = 0, C = 2 give "A", "", "C". Where two members share a value,
// the first one stays.
FieldOptions& FieldOptions::Entries(const EnumInfo& members) {
    m_F.entries.clear();
    for (auto& m : members.members) {
        if (m.value < 0 || m.name == "NUM" || m.name == "Num" || m.name == "MAX" || m.name == "Max") continue;
        auto at = static_cast<size_t>(m.value);
        if (m_F.entries.size() <= at) m_F.entries.resize(at + 1);
        if (m_F.entries[at].empty()) m_F.entries[at] = m.name;
    }
    return *this;
}
FieldOptions& FieldOptions::Count(int n) {
    m_F.entries.clear();
    for (int i = 0; i < n; ++i) m_F.entries.push_back(std::to_string(i));
    return *this;
}
// Drops inherited needs too, as they came with the copied field, but leaves those tied to single
// entries.
FieldOptions& FieldOptions::Bare() { return m_F.needs.clear(), *this; }
FieldOptions& FieldOptions::Need(const ClassInfo* (*type)()) { return m_F.needs.push_back(type), *this; }
FieldOptions& FieldOptions::Need(const ClassInfo* (*type)(), std::initializer_list<const char*> entries) {
    for (auto* e : entries) m_F.entryNeeds.emplace_back(e, type);
    return *this;
}
FieldOptions& FieldOptions::Text(const char* text) { return m_F.text = text, *this; }
FieldOptions& FieldOptions::Title() { return Each<engine::Title>(); }
FieldOptions& FieldOptions::Inside(const char* part) { return m_F.inside = part, *this; }
FieldOptions& FieldOptions::On(const char* field) { return m_F.on = field, *this; }
FieldOptions& FieldOptions::Covers(std::initializer_list<const char*> fields) {
    m_F.covers.assign(fields.begin(), fields.end());
    return *this;
}

// A component stands for its owner. Null references are skipped, and an object referred to twice
// is visited twice.
void EachPart(Component& c, const FieldInfo& f, const std::function<void(SceneObject&)>& visit) {
    if (!f.refs) return;
    f.refs->walk(
        f.at(c),
        [&](void* ref, const RefKind& kind, const std::string&) {
            Object* part = kind.read(ref);
            auto* component = dynamic_cast<Component*>(part);
            if (auto* o = component ? &component->Owner() : dynamic_cast<SceneObject*>(part)) visit(*o);
        },
        "");
}

// ---- Events --------------------------------------------------------------------------------

template class Event<>;

void EventBase::CallBindings(const std::string& value) const {
    // Loops over a copy, because a called method may change the bindings of this very event.
    auto bindings = Bindings;
    // A binding's own argument wins over the event's value: with "3" bound and "7" sent, the
    // method gets "3".
    for (auto& b : bindings)
        if (b.target && b.method)
            World::Guard(*b.target, b.method->name.c_str(), [&] { b.method->call(*b.target, b.argument.empty() ? value : b.argument); });
}
void EventBase::Guard(const std::source_location& from, const std::function<void()>& handler) {
    try {
        handler();
    } catch (const std::exception& e) { Log::Failure("the handler added at " + World::PlaceOf(from), e.what()); }
}

}  // namespace engine

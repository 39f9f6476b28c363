#include "engine/Describe.h"

#include <cxxabi.h>

#include <map>
#include <set>

#include "engine/World.h"

namespace engine {

std::string TypeName(const std::type_info& type) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    return status == 0 ? name.get() : type.name();
}

// ---- The registry: descriptions are made when they are first asked for -------------------------

namespace {
struct Registry {
    std::map<std::string, const ClassInfo& (*)(), std::less<>> byName;
    std::map<std::string, std::set<std::string>, std::less<>> fullNames;  // by the last part
};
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
    Classes().fullNames[std::string(LastPart(name))].insert(name);
    Classes().byName.emplace(std::move(name), info);
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
    auto& all = Classes();
    auto it = all.byName.find(name);
    if (it == all.byName.end()) {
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

void EventBase::CallBindings(const std::string& value) const {
    auto bindings = Bindings;
    for (auto& b : bindings)
        if (b.target && b.method)
            World::Guard(*b.target, b.method->name.c_str(), [&] { b.method->call(*b.target, b.argument.empty() ? value : b.argument); });
}
void EventBase::Guard(const std::function<void()>& handler) { World::Guard("an event handler", handler); }

}  // namespace engine

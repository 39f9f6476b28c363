#include "engine/Template.h"

#include <charconv>
#include <unordered_map>

#include "engine/Describe.h"
#include "engine/Graphics.h"
#include "engine/ScrollView.h"
#include "engine/Widgets.h"
#include "engine/World.h"

namespace engine {

// ---- Instances -----------------------------------------------------------------------------

struct Copying {
    std::unordered_map<const Object*, Object*> twins;
    std::vector<std::pair<Component*, const Component*>> components;

    std::shared_ptr<SceneObject> CopyTree(const SceneObject& from) {
        auto to = std::make_shared<SceneObject>();
        to->Name = from.Name;
        to->Layer = from.Layer;
        to->m_Kind = from.Kind();
        to->m_ActiveSelf = from.m_ActiveSelf;
        to->m_Place.CopyFrom(from.m_Place);
        to->m_Held = from.m_Held;
        twins.emplace(&from, to.get());
        for (auto& c : from.m_Components) {
            auto copy = c->Class().Make();
            copy->m_Enabled = c->m_Enabled;
            to->Attach(copy, c->Class().Hooks());
            twins.emplace(c.get(), copy.get());
            components.emplace_back(copy.get(), c.get());
        }
        for (auto& o : from.m_Children) {
            auto child = CopyTree(*o);
            child->m_Parent = to.get();
            to->m_Children.push_back(std::move(child));
        }
        return to;
    }

    void CopyFields() {
        RefVisitor turn = [&](void* ref, const RefKind& kind, const std::string&) {
            auto twin = twins.find(kind.read(ref));
            if (twin != twins.end()) kind.write(ref, dynamic_cast<SceneObject*>(twin->second), dynamic_cast<Component*>(twin->second));
        };
        for (auto& [to, from] : components) {
            for (auto& f : to->Class().Fields()) {
                void* field = f.at(*to);
                f.assign(field, f.at(const_cast<Component&>(*from)));
                if (f.refs) f.refs->walk(field, turn, "");
            }
        }
    }

    Ref<SceneObject> Run(const SceneObject& source, SceneObject& parent) {
        auto copy = CopyTree(source);
        copy->Name += "(Clone)";
        copy->m_IsCopy = true;
        CopyFields();
        Ref<SceneObject> ref = copy.get();
        copy->AttachTo(parent, copy);
        return ref;
    }
};

Ref<SceneObject> Instantiate(const Ref<SceneObject>& source, const Ref<SceneObject>& parent) {
    if (!source) return {};
    return Copying().Run(*source, parent ? *parent : SceneTop());
}

// ---- Default templates -----------------------------------------------------------------------

namespace {

Vector2 Larger(const Vector2& a, const Vector2& b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }

class Builder {
public:
    // Adds a component with all that it needs on the same object.
    Component* Add(SceneObject& o, const ClassInfo& type, bool another = false) {
        for (auto& c : o.Components()) {
            if (another) break;
            if (c->Class().IsA(type)) return c.get();
            // Both would hear of one tap.
            if (type.IsA(c->Class()) && IsButton(c->Class()))
                throw std::logic_error(Str("a second button on ", o.Name, ": ", type.Name(), " beside ", c->Class().Name()));
        }
        for (auto* need : type.Needs())
            if (!IsCovered(*need(), type.Needs())) Add(o, *need());
        Component* c = o.Add(type).Get();
        m_Owners[c] = m_For;
        m_New.push_back(c);
        return c;
    }

    // Builds the parts of all components added so far.
    void BuildParts() {
        while (!m_New.empty()) {
            auto added = std::exchange(m_New, {});
            for (auto* c : added) {
                m_For = c;
                for (auto& f : c->Class().Fields())
                    if (f.refs && f.kind != FieldInfo::None) BuildField(*c, f);
                for (auto& f : c->Class().Fields())
                    if (!f.covers.empty()) BindCover(*c, f);
                if (c->Class().HasBlocker()) MakeBlocker(c->Owner());  // behind its other catchers
                for (auto& b : c->Class().Bindings()) Bind(*c, b);
                if (IsWindow(c->Class())) m_Windows.push_back(c);
            }
        }
        for (auto* c : std::exchange(m_Windows, {})) PutButtonsLast(*c);
        while (!m_Templates.empty()) {  // inner ones first: a list is as large as several of its cells
            SizeParts(*m_Templates.back());
            m_Templates.pop_back();
        }
    }

private:
    static constexpr int MaxDepth = 12;

    static bool IsButton(const ClassInfo& type) {
        auto isOwn = [](const DefaultBinding& b) { return b.event == "OnClick" && b.part.empty(); };
        return type.IsA(Button::StaticClass()) || std::ranges::any_of(type.Bindings(), isOwn);
    }
    // Whether another one derives from it, and so takes its place.
    static bool IsCovered(const ClassInfo& type, const std::vector<const ClassInfo* (*)()>& needs) {
        return std::any_of(needs.begin(), needs.end(), [&](auto* need) { return need() != &type && need()->IsA(type); });
    }

    void BuildField(Component& c, const FieldInfo& f) {
        void* field = f.at(c);
        if (f.refs->resize && !f.entries.empty()) f.refs->resize(field, f.entries.size());
        f.refs->walk(field, [&](void* ref, const RefKind& kind, const std::string& name) { BuildRef(c, f, ref, kind, name); }, "");
    }

    void BuildRef(Component& c, const FieldInfo& f, void* ref, const RefKind& kind, const std::string& name) {
        const ClassInfo* type = kind.type();
        if (f.kind == FieldInfo::Auto || f.kind == FieldInfo::Above) {
            if (Component* owner = type ? FindOwner(c, *type) : nullptr) {
                if (&TopOf(c.Owner()) == &TopOf(owner->Owner())) kind.write(ref, nullptr, owner);  // else no copy would have it
                return;
            }
            if (f.kind == FieldInfo::Above) return;
        }
        if ((type && type->IsAbstract()) || Depth(c) > MaxDepth || IsRepeated(c, type)) return;
        if (f.on == ".") {
            m_For = OwnerOf(&c);
            kind.write(ref, &c.Owner(), type ? Add(c.Owner(), *type) : nullptr);
            m_For = &c;
            return;
        }
        std::string partName = PartName(f, name);
        if (partName.empty()) return;

        auto outer = f.inside.empty() ? nullptr : c.Owner().FindChild(f.inside);
        SceneObject& parent = f.kind == FieldInfo::Template ? World::I().Templates() : outer ? *outer : c.Owner();
        std::string key = f.name + "/" + name;
        if (!f.on.empty()) key = f.on.find('/') == f.on.npos ? f.on + "/" : f.on;
        auto& known = m_Parts[&c.Owner()];
        auto it = known.find(key);
        if (f.on.empty() && it != known.end() && it->second->Name != partName)
            it = known.find(key += "/" + partName);  // another entry there
        bool shared = it != known.end();
        SceneObject& part = shared ? *it->second : *SceneObject::Make(partName, &parent, !f.hidden);
        if (!shared) {
            known.emplace(key, &part);
            part.Kind(KindOf(f, partName));
            if (f.kind == FieldInfo::Template) {
                c.Owner().Hold(&part);
                m_Templates.push_back(&part);
            }
            if (f.everywhere) CoverScreen(part);
        }
        Component* main = type ? Add(part, *type) : nullptr;
        for (auto* need : f.needs) Add(part, *need(), shared && ReportsTo(*need(), c));
        for (auto& [entry, need] : f.entryNeeds)
            if (entry == partName) Add(part, *need());
        kind.write(ref, &part, main);
        if (!f.text.empty()) SetText(part, f.text);
    }

    // Numbered entries of a list are alike, and so are the same parts of several of one class.
    static int KindOf(const FieldInfo& f, const std::string& partName) {
        static std::map<std::pair<const FieldInfo*, std::string>, int> s_Kinds;
        int& kind = s_Kinds[{&f, partName.substr(0, partName.find_first_of("0123456789"))}];
        return kind ? kind : kind = SceneObject().Kind();
    }

    static bool IsWindow(const ClassInfo& type) {
        auto isCatcher = [](const FieldInfo& f) { return f.everywhere && f.kind != FieldInfo::None; };
        return type.HasBlocker() || std::ranges::any_of(type.Fields(), isCatcher);
    }
    // Its buttons come after the texts that they answer.
    static void PutButtonsLast(Component& window) {
        for (auto& f : window.Class().Fields()) {
            if (!f.refs || !f.refs->resize) continue;
            EachPart(window, f, [&](auto& part) {
                if (part.Parent() == &window.Owner() && part.template Get<Control>()) part.SetAsLastSibling();
            });
        }
    }

    // The root of the template that it lies in.
    static const SceneObject& TopOf(const SceneObject& o) {
        auto above = o.Parent();
        return above ? TopOf(*above) : o;
    }
    // The component whose part it is; none for those on the root.
    Component* OwnerOf(const Component* c) const {
        auto it = m_Owners.find(c);
        return it == m_Owners.end() ? nullptr : it->second;
    }
    // The nearest owner of that class. What is added to a tree that stands already also finds those above it.
    Component* FindOwner(Component& c, const ClassInfo& type) const {
        Component* top = &c;
        for (Component* owner = OwnerOf(&c); owner; top = owner, owner = OwnerOf(owner))
            if (owner->Class().IsA(type)) return owner;
        for (auto above = top->Owner().Parent(); above; above = above->Parent())
            for (auto& owner : above->Components())
                if (owner->Class().IsA(type)) return owner.get();
        return nullptr;
    }
    int Depth(const Component& c) const {
        int depth = 0;
        for (auto* owner = OwnerOf(&c); owner; owner = OwnerOf(owner)) ++depth;
        return depth;
    }
    // A class inside itself would go on for ever.
    bool IsRepeated(const Component& c, const ClassInfo* type) const {
        if (!type || type->Fields().empty()) return false;
        for (auto* owner = &c; owner; owner = OwnerOf(owner))
            if (&owner->Class() == type) return true;
        return false;
    }
    static bool ReportsTo(const ClassInfo& type, Component& owner) {
        for (auto& f : type.Fields()) {
            if (!f.refs || f.kind == FieldInfo::None) continue;
            auto sample = type.Make();
            bool hit = false;
            f.refs->walk(
                f.at(*sample),
                [&](void*, const RefKind& kind, const std::string&) { hit |= kind.type() && owner.Class().IsA(*kind.type()); }, "");
            if (hit) return true;
        }
        return false;
    }

    // "ref_Title", "NO", "ref_Page_2": an entry's own name where it has one.
    static std::string PartName(const FieldInfo& f, const std::string& name) {
        if (name.empty()) return f.name;
        size_t i = 0;
        auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), i);
        if (error == std::errc() && i < f.entries.size()) {
            const std::string& entry = f.entries[i];
            if (entry.empty()) return {};
            std::string rest(end, name.data() + name.size());
            if (entry.find_first_not_of("0123456789") != entry.npos) return entry + rest;
        }
        return f.name + "_" + name;
    }

    void Bind(Component& c, const DefaultBinding& b) {
        SceneObject* o = &c.Owner();
        if (!b.part.empty()) {
            auto part = o->FindChild(b.part);
            o = part ? part.Get() : SceneObject::Make(b.part, o).Get();
        }
        m_For = b.part.empty() ? OwnerOf(&c) : &c;
        EventBase* event = FindEvent(*o, b.event);
        if (!event) {
            Add(*o, *ClassInfo::Find(b.event == "OnClick" ? "engine::Button" : "engine::EventTrigger"));
            event = FindEvent(*o, b.event);
        }
        if (!event) throw std::logic_error("no widget has the event " + b.event);
        event->Bindings.push_back({&c, c.Class().FindMethod(b.method), b.argument});
    }
    static EventBase* FindEvent(SceneObject& o, const std::string& name) {
        for (auto& c : o.Components()) {
            auto* f = c->Class().FindField(name);
            if (f && f->event) return f->event(*c);
        }
        return nullptr;
    }

    void MakeBlocker(SceneObject& o) {
        if (o.FindChild("Blocker")) return;
        CoverScreen(*SceneObject::Make("Blocker", &o));
    }
    TouchArea& AddCover(SceneObject& part) { return static_cast<TouchArea&>(*Add(part, TouchArea::StaticClass())); }
    void CoverScreen(SceneObject& part) {
        part.SetAsFirstSibling();  // behind the parts beside it
        AddCover(part).Everywhere = true;
    }
    // The parts of a field cover those of others, or all of their owner.
    void BindCover(Component& c, const FieldInfo& cover) {
        std::vector<Ref<SceneObject>> covered;
        for (auto& name : cover.covers) {
            auto* f = c.Class().FindField(name);
            if (f && f->refs) EachPart(c, *f, [&](auto& part) { covered.push_back(&part); });
            else if (name == ".") covered.push_back(&c.Owner());
            else throw std::logic_error(Str("no field to cover: ", name));
        }
        EachPart(c, cover, [&](auto& part) { AddCover(part).Covers = covered; });
    }

    static void SetText(SceneObject& part, const std::string& text) {
        for (auto& c : part.Components()) {
            auto* f = c->Class().FindField("Text");
            if (f && f->type) f->type->Parse(f->at(*c), text);
        }
    }

    std::vector<Component*> m_New;
    std::vector<Component*> m_Windows;
    std::vector<SceneObject*> m_Templates;                      // held by fields
    Component* m_For = nullptr;                                 // whose parts are being built
    std::unordered_map<const Component*, Component*> m_Owners;  // by what was built for them
    std::unordered_map<const SceneObject*, std::map<std::string, SceneObject*>> m_Parts;
};

}  // namespace

Ref<SceneObject> BuildTemplate(std::string_view name, const std::vector<const ClassInfo*>& classes) {
    auto root = SceneObject::Make(name, &World::I().Templates());
    root->Place().Parts();
    Builder builder;
    for (auto* type : classes) builder.Add(*root, *type);
    builder.BuildParts();
    SizeParts(*root);
    return root;
}

Ref<Component> AddWithParts(SceneObject& object, const ClassInfo& type) {
    Builder builder;
    Component* c = builder.Add(object, type);
    builder.BuildParts();
    return c;
}

// The largest of the templates that a scroll view's object holds: its cells.
static Vector2 CellSize(const SceneObject& scrollView) {
    Vector2 size;
    for (auto& c : scrollView.Components())
        for (auto& f : c->Class().Fields())
            if (f.kind == FieldInfo::Template) EachPart(*c, f, [&](auto& cell) { size = Larger(size, cell.Place().Size()); });
    return size;
}

void SizeParts(SceneObject& root) {
    constexpr Vector2 Line{400, 40};
    constexpr float ViewWidth = 2400, ViewHeight = 1200, CellsInView = 6;
    Vector2 size = Line;
    for (auto& o : root.Children()) {
        SizeParts(*o);
        size = Larger(size, o->Place().Size());
    }
    if (root.Get<RectMask>()) {
        Vector2 cell = root.Parent() ? CellSize(*root.Parent()) : Vector2();
        size = {std::max(ViewWidth, cell.x), cell.y > 0 ? cell.y * CellsInView : ViewHeight};
    }
    root.Place().SetSize(size);
}

}  // namespace engine

// Described classes. A component says once which fields a template sets, which of its methods a
// widget may call and what its parts need. From that the engine builds a default template, reads what
// content overrides, copies instances and names things for the terminal.
//
//     class UISimpleDialog : public UIWindowBase {
//         COMPONENT(UISimpleDialog, UIWindowBase)
//         MEMBER_ENUM(BTN_KIND, NO, YES, CLOSE)
//         Ref<Label> ref_Message;
//         ...
//     };
//
// and in its source file, in the same namespace:
//
//     DESCRIBE(UISimpleDialog) {
//         FIELD(ref_Message);                       // a child "ref_Message" with a Label
//         FIELD(ref_BtnList).Entries<BTN_KIND>();   // a child for each entry; the rest is inherited
//     }
//
// What a reference field gets by default:
//   - of a class that an owner of the part has (the part's window, its screen): that owner;
//   - named tmpl_...: a template of its own, outside the scene;
//   - else a child, named after the field, with that class and all that it needs.
#pragma once
#include <array>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Event.h"
#include "engine/Record.h"
#include "engine/SceneObject.h"
#include "engine/TextTable.h"

namespace engine {

std::string TypeName(const std::type_info& type);  // with its namespaces, as in "UICommon::UIWindowBase"

// ---- References inside a field, whatever its type ------------------------------------------

// What can be done with one Ref<T> of unknown T.
struct RefKind {
    const ClassInfo* (*type)();  // none for a plain scene object
    Object* (*read)(const void* ref);
    bool (*write)(void* ref, SceneObject* object, Component* component);  // false: not of that class
};
// Calls the visitor for each reference in a value, with its name below the field ("", "2", "2.arrow").
using RefVisitor = std::function<void(void* ref, const RefKind& kind, const std::string& name)>;
struct RefWalk {
    void (*walk)(void* value, const RefVisitor& visit, const std::string& name);
    void (*resize)(void* value, size_t count);  // none for what is no list
};
template <class F>
const RefWalk* RefWalkOf();  // none when there are no references inside

// ---- One class -------------------------------------------------------------------------------

struct MethodInfo {
    std::string name;
    void (*call)(Component&, const std::string& argument);
};

struct FieldInfo {
    std::string name;
    void* (*at)(Component&) = nullptr;
    void (*assign)(void* to, const void* from) = nullptr;
    const ValueType* type = nullptr;  // of what content sets as text
    const RefWalk* refs = nullptr;    // of what holds references
    bool (*readTable)(void* list, std::string_view text, std::string_view file, std::vector<std::string>& errors) = nullptr;  // of records
    EventBase* (*event)(Component&) = nullptr;

    // How its default parts are built.
    enum Kind { Auto, Part, Above, Template, None } kind = Auto;
    std::vector<std::string> entries;                                        // a list's positions by name; an empty name is a gap
    std::vector<const ClassInfo* (*)()> needs;                               // each part also has these
    std::vector<std::pair<std::string, const ClassInfo* (*)()>> entryNeeds;  // and the part of that name this
    std::string text;                                                        // what a text in it says
    std::string inside;                                                      // the part of the same object that it lies in
    std::string on;                   // the other field whose part it is, instead of one of its own; ".": the same object
    std::vector<std::string> covers;  // the fields whose parts it covers; ".": all of the owner
    bool everywhere = false, hidden = false;
};

// The objects that a field refers to, directly or by one of their components.
void EachPart(Component& c, const FieldInfo& f, const std::function<void(SceneObject&)>& visit);

// Which event of a widget calls which method by default.
struct DefaultBinding {
    std::string event;  // the field's name, as in "OnClick"
    std::string method;
    std::string part;  // a child of that name with a button is built; empty: the widget is on the same object
    std::string argument;
};

template <class F>
concept RecordList = requires { typename F::value_type; } && DescribedRecord<typename F::value_type> &&
                     std::is_base_of_v<std::vector<typename F::value_type>, F>;

template <class T>
class Description;

class ClassInfo {
public:
    const std::string& Name() const { return m_Name; }  // with its namespaces
    std::string_view ShortName() const;
    const ClassInfo* BaseClass() const { return m_Base; }
    bool IsA(const ClassInfo& o) const;
    const std::vector<FieldInfo>& Fields() const {
        return m_Fields;
    }  // inherited ones first; one described anew replaces the inherited one
    const FieldInfo* FindField(std::string_view name) const;
    const MethodInfo* FindMethod(std::string_view name) const;
    const std::vector<DefaultBinding>& Bindings() const { return m_Bindings; }
    const std::vector<const ClassInfo* (*)()>& Needs() const { return m_Needs; }  // on the same object
    bool HasBlocker() const { return m_Blocker; }
    bool IsAbstract() const { return !m_Make; }
    std::shared_ptr<Component> Make() const;
    unsigned Hooks() const { return m_Hooks; }

    static const ClassInfo* Find(std::string_view name);  // by full name, or by the last part where only one has it
    static std::vector<std::string> AllNames();

private:
    template <class T>
    friend class Description;
    template <class T>
    friend const ClassInfo& MakeClass(void (*describe)(Description<T>&));
    ClassInfo(const std::type_info& type, const ClassInfo* base, unsigned hooks);
    FieldInfo& Field(const char* name);  // one described anew keeps what it does not say
    void Method(const char* name, void (*call)(Component&, const std::string&));
    std::string m_Name;
    const ClassInfo* m_Base = nullptr;
    std::vector<FieldInfo> m_Fields;
    std::vector<MethodInfo> m_Methods;
    std::vector<DefaultBinding> m_Bindings;
    std::vector<const ClassInfo* (*)()> m_Needs;
    bool m_Blocker = false;
    std::shared_ptr<Component> (*m_Make)() = nullptr;  // none: the class is abstract
    unsigned m_Hooks = 0;
};

struct ClassRegistration {
    ClassRegistration(const std::type_info& type, const ClassInfo& (*info)());
};

// ---- The description's language ----------------------------------------------------------------

template <class C>
const ClassInfo* ClassOf() {
    return &C::StaticClass();
}

class FieldOptions {
public:
    explicit FieldOptions(FieldInfo& f) : m_F(f) {}
    FieldOptions& Entries(std::initializer_list<const char*> names);  // a list's entries by name; their number is its length
    template <NamedEnum E>
    FieldOptions& Entries() {  // the members of an enumeration from 0 on, without its count; a missing number is a gap
        return Entries(InfoOf<E>());
    }
    FieldOptions& Count(int n);
    template <class C>
    FieldOptions& Each() {  // every part also carries this component
        return Need(&ClassOf<C>);
    }
    template <class C>
    FieldOptions& Only() {  // ... in place of what the base class asks for
        m_F.entryNeeds.clear();
        return Bare().Need(&ClassOf<C>);
    }
    FieldOptions& Bare();  // ... without that
    template <class C>
    FieldOptions& With(std::initializer_list<const char*> entries) {  // these entries also carry it
        return Need(&ClassOf<C>, entries);
    }
    FieldOptions& Text(const char* text);    // what the default text says, "[num]" for instance
    FieldOptions& Title();                   // it says where the player is
    FieldOptions& Inside(const char* part);  // a child of that part, "Viewport" for a scrolled content
    FieldOptions& On(const char* field);     // that field's part carries it: "Content", "ref_BtnList/0"; ".": the same object
    // While it is shown, touches on the parts of these fields meet it; without names: on all of its owner.
    FieldOptions& Covers(std::initializer_list<const char*> fields = {"."});
    FieldOptions& Everywhere() { return m_F.everywhere = true, *this; }         // ... all that lies behind it on the screen
    FieldOptions& Hidden() { return m_F.hidden = true, *this; }                 // starts inactive
    FieldOptions& Part() { return m_F.kind = FieldInfo::Part, *this; }          // a child, although an owner is of that class
    FieldOptions& Above() { return m_F.kind = FieldInfo::Above, *this; }        // the nearest owner of that class, or none
    FieldOptions& Template() { return m_F.kind = FieldInfo::Template, *this; }  // outside the scene
    FieldOptions& None() { return m_F.kind = FieldInfo::None, *this; }          // none unless content sets it

private:
    FieldOptions& Entries(const EnumInfo& members);
    FieldOptions& Need(const ClassInfo* (*type)());
    FieldOptions& Need(const ClassInfo* (*type)(), std::initializer_list<const char*> entries);
    FieldInfo& m_F;
};

template <class T>
class Description {
public:
    explicit Description(ClassInfo& info) : m_Info(info) {}

    template <auto Member>
    FieldOptions Field(const char* name) {
        using F = std::remove_reference_t<decltype(std::declval<T&>().*Member)>;
        FieldInfo& f = m_Info.Field(name);
        f.at = [](Component& c) -> void* { return &(static_cast<T&>(c).*Member); };
        f.assign = [](void* to, const void* from) { *static_cast<F*>(to) = *static_cast<const F*>(from); };
        f.refs = RefWalkOf<F>();
        if constexpr (HasValueType<F>)
            if (!f.refs) f.type = &TypeOf<F>();
        if constexpr (RecordList<F>)
            f.readTable = [](void* list, std::string_view text, std::string_view file, std::vector<std::string>& errors) {
                return ReadTable(text, file, *static_cast<F*>(list), errors);
            };
        if constexpr (std::is_base_of_v<EventBase, F>) {
            f.kind = FieldInfo::None;
            f.event = [](Component& c) -> EventBase* { return &(static_cast<T&>(c).*Member); };
        }
        return FieldOptions(f);
    }
    // A method that a template may bind to an event. Its one argument, if any, is a number, a text, an enum, or a
    // reference to a part of its object, given by its path.
    template <auto Method>
    Description& Call(const char* name) {
        m_Info.Method(name, Caller<Method>(Method));
        m_Last = name;
        return *this;
    }
    // ... and by default is: by this event of the widget on the same object ("OnClick", "OnPress"...) or on a part,
    Description& On(const char* event, const char* part = "") {
        m_Info.m_Bindings.push_back({event, m_Last, part, ""});
        return *this;
    }
    // or by a button of its own, a child of this name (the method's name when left out).
    Description& Button(const char* part = nullptr, const char* argument = "") {
        m_Info.m_Bindings.push_back({"OnClick", m_Last, part ? part : m_Last, argument});
        return *this;
    }
    template <class C>
    Description& Needs() {  // on the same object
        m_Info.m_Needs.push_back(&ClassOf<C>);
        return *this;
    }
    // A full-screen catcher of touches lies behind it.
    Description& Blocker(bool on = true) {
        m_Info.m_Blocker = on;
        return *this;
    }

private:
    template <auto M, class C>
    static auto Caller(void (C::*)()) {
        return [](Component& c, const std::string&) { (static_cast<T&>(c).*M)(); };
    }
    template <auto M, class C, class A>
    static auto Caller(void (C::*)(A)) {
        return [](Component& c, const std::string& text) {
            std::remove_cvref_t<A> value{};
            ReadArgument(value, c, text);
            (static_cast<T&>(c).*M)(value);
        };
    }
    template <class V>
    static void ReadArgument(V& value, Component&, const std::string& text) {
        TypeOf<V>().Parse(&value, text);
    }
    template <class U>
    static void ReadArgument(Ref<U>& value, Component& c, const std::string& path) {
        auto part = c.Owner().FindChild(path);
        if constexpr (std::is_same_v<U, SceneObject>) value = part;
        else value = part ? part->template Get<U>() : Ref<U>();
    }
    ClassInfo& m_Info;
    const char* m_Last = "";
};

template <class T>
const ClassInfo& MakeClass(void (*describe)(Description<T>&)) {
    const ClassInfo* base = nullptr;
    if constexpr (!std::is_same_v<typename T::Base, Component>) base = &T::Base::StaticClass();
    auto* info = new ClassInfo(typeid(T), base, HooksOf<T>());  // lives as long as the process
    if constexpr (!std::is_abstract_v<T>) info->m_Make = []() -> std::shared_ptr<Component> { return std::make_shared<T>(); };
    Description<T> d(*info);
    describe(d);
    return *info;
}

// ---- References of each type -------------------------------------------------------------------

template <class T>
const RefKind& RefKindOf() {
    static const RefKind kind = {[]() -> const ClassInfo* {
                                     if constexpr (requires { T::StaticClass(); }) return &T::StaticClass();
                                     else return nullptr;
                                 },
                                 [](const void* ref) -> Object* {
                                     if constexpr (std::is_base_of_v<Object, T>) return static_cast<const Ref<T>*>(ref)->Get();
                                     else return dynamic_cast<Object*>(static_cast<const Ref<T>*>(ref)->Get());
                                 },
                                 [](void* ref, SceneObject* o, Component* c) {
                                     auto& r = *static_cast<Ref<T>*>(ref);
                                     if constexpr (std::is_same_v<T, SceneObject>) {
                                         r = o;
                                         return true;
                                     } else {
                                         T* t = dynamic_cast<T*>(c);
                                         r = t ? Ref<T>(t, c) : Ref<T>();
                                         return t || !c;
                                     }
                                 }};
    return kind;
}

// Whether a type holds references, and how to walk them. HasRefs also looks into described records.
template <class F>
struct RefWalker {
    static constexpr bool Maybe = false;
    static bool HasRefs() { return false; }
};
template <class T>
struct RefWalker<Ref<T>> {
    static constexpr bool Maybe = true;
    static bool HasRefs() { return true; }
    static void Walk(void* v, const RefVisitor& visit, const std::string& name) { visit(v, RefKindOf<T>(), name); }
};
template <class L, class T>
struct ListRefWalker {
    static constexpr bool Maybe = RefWalker<T>::Maybe;
    static bool HasRefs() { return RefWalker<T>::HasRefs(); }
    static void Walk(void* v, const RefVisitor& visit, const std::string& name) {
        auto& list = *static_cast<L*>(v);
        for (size_t i = 0; i < list.size(); ++i)
            RefWalker<T>::Walk(&list[i], visit, name.empty() ? std::to_string(i) : name + "." + std::to_string(i));
    }
};
template <class T>
struct RefWalker<std::vector<T>> : ListRefWalker<std::vector<T>, T> {
    static void Resize(void* v, size_t n) { static_cast<std::vector<T>*>(v)->resize(n); }
};
template <class T>
struct RefWalker<Nullable<std::vector<T>>> : ListRefWalker<Nullable<std::vector<T>>, T> {
    static void Resize(void* v, size_t n) { *static_cast<List<T>*>(v) = List<T>(std::vector<T>(n)); }
};
template <class T, size_t N>
struct RefWalker<std::array<T, N>> : ListRefWalker<std::array<T, N>, T> {};
template <class... A>
struct RefWalker<Event<A...>> {
    static constexpr bool Maybe = true;
    static bool HasRefs() { return true; }
    static void Walk(void* v, const RefVisitor& visit, const std::string& name) {
        for (auto& b : static_cast<Event<A...>*>(v)->Bindings) visit(&b.target, RefKindOf<Component>(), name);
    }
};

// A record with references inside names its fields with FIELDS.
struct RecordRefFinder {
    bool any = false;
    template <class... F>
    void operator()(std::string_view, F&...) {
        any |= (RefWalker<F>::HasRefs() || ...);
    }
    void operator()(std::string_view) {}
};
struct RecordRefVisitor {
    const RefVisitor& visit;
    const std::string& prefix;
    template <class... F>
    void operator()(std::string_view names, F&... fields) {
        auto one = [&]<class T>(T& field) {
            auto comma = names.find(',');
            std::string name(names.substr(0, comma));
            name.erase(0, name.find_first_not_of(' '));
            names.remove_prefix(comma == names.npos ? names.size() : comma + 1);
            if constexpr (RefWalker<T>::Maybe) RefWalker<T>::Walk(&field, visit, prefix.empty() ? name : prefix + "." + name);
        };
        (one(fields), ...);
    }
    void operator()(std::string_view) {}
};
template <class R>
    requires requires(R r, RecordRefFinder v) { r.DescribeFields(v); }
struct RefWalker<R> {
    static constexpr bool Maybe = true;
    static bool HasRefs() {
        R sample;
        RecordRefFinder finder;
        sample.DescribeFields(finder);
        return finder.any;
    }
    static void Walk(void* v, const RefVisitor& visit, const std::string& name) {
        RecordRefVisitor visitor{visit, name};
        static_cast<R*>(v)->DescribeFields(visitor);
    }
};

template <class F>
const RefWalk* RefWalkOf() {
    if constexpr (RefWalker<F>::Maybe) {
        static const RefWalk walk = [] {
            RefWalk w{&RefWalker<F>::Walk, nullptr};
            if constexpr (requires { &RefWalker<F>::Resize; }) w.resize = &RefWalker<F>::Resize;
            return w;
        }();
        return RefWalker<F>::HasRefs() ? &walk : nullptr;
    } else {
        return nullptr;
    }
}

}  // namespace engine

#define ENGINE_JOIN_(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN_(a, b)

#define COMPONENT(T, B)                                                       \
public:                                                                       \
    using Self = T;                                                           \
    using Base = B;                                                           \
    static const engine::ClassInfo& StaticClass();                            \
    const engine::ClassInfo& Class() const override { return StaticClass(); } \
                                                                              \
private:                                                                      \
    static void Describe(engine::Description<T>& d);                          \
                                                                              \
public:

// T without its namespaces, inside them.
#define DESCRIBE(T)                                                                                       \
    const engine::ClassInfo& T::StaticClass() {                                                           \
        static const engine::ClassInfo& info = engine::MakeClass<T>(&T::Describe);                        \
        return info;                                                                                      \
    }                                                                                                     \
    static const engine::ClassRegistration ENGINE_JOIN(s_Class, __COUNTER__)(typeid(T), &T::StaticClass); \
    void T::Describe([[maybe_unused]] engine::Description<T>& d)

#define FIELD(name) d.template Field<&Self::name>(#name)
#define METHOD(name) d.template Call<&Self::name>(#name)

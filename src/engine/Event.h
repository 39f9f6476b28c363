// What a widget tells: handlers added in code, and those that a template binds by name.
#pragma once
#include <functional>
#include <source_location>
#include <string>
#include <vector>

#include "engine/Object.h"

namespace engine {

class Component;
struct MethodInfo;

// A handler set in a template: a described method of a component, with an argument of its own if it takes one.
struct Binding {
    Ref<Component> target;
    const MethodInfo* method = nullptr;
    std::string argument;
};

class EventBase {
public:
    std::vector<Binding> Bindings;

protected:
    void CallBindings(const std::string& value) const;
    // One failing handler never stops the rest. It is named by the line that added it.
    static void Guard(const std::source_location& from, const std::function<void()>& handler);
};

template <class... A>
class Event : public EventBase {
public:
    using Handler = std::function<void(A...)>;
    Event() = default;
    Event(const Event& o) : EventBase(o) {}
    Event& operator=(const Event& o) {  // what a template binds is copied, what code added is not
        Bindings = o.Bindings;
        return *this;
    }
    void Add(Handler h, std::source_location from = std::source_location::current()) { m_Handlers.push_back({std::move(h), from}); }
    void RemoveAll() { m_Handlers.clear(); }
    bool IsEmpty() const { return m_Handlers.empty() && Bindings.empty(); }
    // Template-bound handlers first, then those added in code, in their order. A handler may destroy the widget.
    void Invoke(const A&... values) const {
        auto handlers = m_Handlers;
        CallBindings(AsText(values...));
        for (auto& h : handlers) Guard(h.from, [&] { h.call(values...); });
    }

private:
    static std::string AsText() { return {}; }
    template <class T>
    static std::string AsText(const T& v) {
        if constexpr (std::is_convertible_v<T, std::string>) return v;
        else if constexpr (std::is_arithmetic_v<T>) return std::to_string(v);
        else return {};
    }
    struct Added {
        Handler call;
        std::source_location from;
    };
    std::vector<Added> m_Handlers;
};

extern template class Event<>;

}  // namespace engine

// What can be destroyed while others still refer to it, and the references that notice.
#pragma once
#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

struct NoneError : std::logic_error {
    using std::logic_error::logic_error;
};
[[noreturn]] void ThrowNone(const std::type_info& type);

// Whether an object still counts; outlives it while somebody refers to it. Main thread only.
struct Life {
    int refs = 1;
    bool alive = true;
    static void Release(Life* l) {
        if (l && --l->refs == 0) delete l;
    }
};

// Owned through std::shared_ptr. Dead at once when destroyed, freed when nothing runs in it any more.
class Object : public std::enable_shared_from_this<Object> {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() {
        Die();
        Life::Release(m_Life);
    }
    bool IsAlive() const { return m_Life->alive; }

protected:
    void Die() { m_Life->alive = false; }

private:
    template <class>
    friend class Ref;
    Life* m_Life = new Life;
};

// Never owns; reads as none once its object is destroyed; using none throws.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* p) : Ref(p, p) {}
    // For an interface that a component has: its life is the component's.
    Ref(T* p, const Object* owner) : m_P(owner ? p : nullptr), m_Life(owner ? owner->m_Life : nullptr) { Hold(); }
    Ref(const Ref& o) : m_P(o.m_P), m_Life(o.m_Life) { Hold(); }
    Ref(Ref&& o) noexcept : m_P(std::exchange(o.m_P, nullptr)), m_Life(std::exchange(o.m_Life, nullptr)) {}
    template <class U>
        requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Ref(const Ref<U>& o) : m_P(o.m_P), m_Life(o.m_Life) {
        Hold();
    }
    Ref& operator=(Ref o) noexcept {
        std::swap(m_P, o.m_P);
        std::swap(m_Life, o.m_Life);
        return *this;
    }
    ~Ref() { Life::Release(m_Life); }

    T* Get() const { return m_Life && m_Life->alive ? m_P : nullptr; }
    T* operator->() const {
        if (T* p = Get()) return p;
        ThrowNone(typeid(T));
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get(); }
    bool operator==(const Ref& o) const { return Get() == o.Get(); }
    bool operator==(const T* o) const { return Get() == o; }
    bool operator==(std::nullptr_t) const { return !Get(); }
    const void* Identity() const { return m_Life; }  // stays after the object's end
    // The same object seen as another class; none when it is no such thing.
    template <class U>
    Ref<U> As() const {
        T* p = Get();
        U* u = dynamic_cast<U*>(p);
        return u ? Ref<U>(u, dynamic_cast<const Object*>(p)) : Ref<U>();
    }

private:
    template <class>
    friend class Ref;
    void Hold() {
        if (m_Life) ++m_Life->refs;
    }
    T* m_P = nullptr;
    Life* m_Life = nullptr;
};
template <class T>
Ref(T*) -> Ref<T>;

}  // namespace engine

// As a key a reference stands for its object even after that is gone: its entry can still be found and removed.
template <class T>
struct std::hash<engine::Ref<T>> {
    size_t operator()(const engine::Ref<T>& r) const { return std::hash<const void*>()(r.Identity()); }
};
template <class T>
struct std::equal_to<engine::Ref<T>> {
    bool operator()(const engine::Ref<T>& a, const engine::Ref<T>& b) const { return a.Identity() == b.Identity(); }
};

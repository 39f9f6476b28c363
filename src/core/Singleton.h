// A manager that is a plain object: made on first use, reached as T::I(), and kept for the life of the process.
#pragma once

namespace engine {
// Drops every plain singleton, the newest first: tests begin anew with it. The next use makes a fresh one.
void ResetSingletons();
void OnResetSingletons(void (*drop)());
}  // namespace engine

template <class T>
class Singleton {
public:
    static T* I() {
        if (!s_Instance) {
            s_Instance = new T;
            engine::OnResetSingletons([] {
                delete s_Instance;
                s_Instance = nullptr;
            });
        }
        return s_Instance;
    }
    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;

protected:
    Singleton() = default;
    ~Singleton() = default;

private:
    static inline T* s_Instance = nullptr;
};

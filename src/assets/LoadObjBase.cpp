/*
 * Awaits loads by asking IsDone once a frame. AddLoadAsync starts a load and lists it, and the
 * list's WaitAsync strikes out those that are done until none is left.
 */
#include "assets/LoadObjBase.h"

using engine::NextFrame;
using engine::Routine;

Routine LoadObjBase::WaitAsync() {
    while (!IsDone()) co_await NextFrame();
}
// The path is taken by value because a routine can outlive the text its caller passed.
Routine LoadObjBase::LoadAsyncWait(std::string resourcePath, engine::Ref<engine::SceneObject> parent) {
    LoadAsync(resourcePath, parent);
    co_await WaitAsync();
}

void LoadObjList::AddLoadAsync(std::shared_ptr<LoadObjBase> obj, std::string_view path, const engine::Ref<engine::SceneObject>& parent) {
    if (obj->IsLoaded()) return;
    obj->LoadAsync(path, parent);
    m_List.push_back(std::move(obj));
}
Routine LoadObjList::WaitAsync() {
    while (!m_List.empty()) {
        // Asking a holder is what instantiates its template, which may add to the list.
        for (size_t i = 0; i < m_List.size();) {
            // This copy of the pointer stays valid when IsDone adds to the list and the vector
            // moves its elements. After an erase i stays, as the next load has moved into its
            // place.
            auto obj = m_List[i];
            if (obj->IsDone()) m_List.erase(std::find(m_List.begin(), m_List.end(), obj));
            else ++i;
        }
        if (!m_List.empty()) co_await NextFrame();
    }
}

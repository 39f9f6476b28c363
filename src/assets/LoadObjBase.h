// What every asynchronous load answers, and a batch of loads awaited together.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Routine.h"
#include "engine/SceneObject.h"

class LoadObjBase : public engine::Object {
public:
    virtual bool IsDone() { return false; }    // ended, with or without an asset
    virtual bool IsLoaded() { return false; }  // ended with a usable result
    virtual void LoadAsync([[maybe_unused]] std::string_view resourcePath, [[maybe_unused]] engine::Ref<engine::SceneObject> parent = {}) {}
    virtual engine::Routine WaitAsync();  // a load that is done costs no frame
    engine::Routine LoadAsyncWait(std::string resourcePath, engine::Ref<engine::SceneObject> parent = {});
};

// Loads started one by one and awaited together. It tells nothing about success: ask each member.
class LoadObjList : public engine::Object {
public:
    // Starts the load now. A member that is loaded already is neither restarted nor awaited.
    void AddLoadAsync(std::shared_ptr<LoadObjBase> obj, std::string_view path, const engine::Ref<engine::SceneObject>& parent = {});
    // Ends when all members are done; what is added meanwhile is awaited too. Then it can be filled anew.
    engine::Routine WaitAsync();

private:
    std::vector<std::shared_ptr<LoadObjBase>> m_List;
};

#include "core/ParallelCoroutine.h"

DESCRIBE(ParallelCoroutine) {}

engine::Ref<engine::SceneObject> ParallelCoroutine::CallStartCoroutine(engine::Routine routine) {
    auto object = engine::SceneObject::Make("ParallelCoroutineObj");
    auto runner = object->Add<ParallelCoroutine>();
    runner->StartRoutine(runner->UpdateCoroutine(std::move(routine)));
    return object;
}

engine::Routine ParallelCoroutine::UpdateCoroutine(engine::Routine routine) {
    co_await std::move(routine);
    Owner().Destroy();
}

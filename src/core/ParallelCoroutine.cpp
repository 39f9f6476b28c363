#include "core/ParallelCoroutine.h"

DESCRIBE(ParallelCoroutine) {}

engine::Ref<engine::SceneObject> ParallelCoroutine::CallStartCoroutine(engine::Routine routine, std::source_location from) {
    auto object = engine::SceneObject::Make("ParallelCoroutineObj");
    auto runner = object->Add<ParallelCoroutine>();
    runner->StartRoutine(runner->UpdateCoroutine(std::move(routine)), {}, from);
    return object;
}

engine::Routine ParallelCoroutine::UpdateCoroutine(engine::Routine routine) {
    struct End {  // also of a routine that fails
        engine::Ref<engine::SceneObject> object;
        ~End() {
            if (object) object->Destroy();
        }
    } end{&Owner()};
    co_await std::move(routine);
}

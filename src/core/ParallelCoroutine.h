// Runs a routine on a scene object of its own, so that hiding whoever asked for it does not stop it.
#pragma once
#include "engine/Describe.h"

class ParallelCoroutine : public engine::Component {
    COMPONENT(ParallelCoroutine, engine::Component)

    // The object that runs it; destroying that stops the routine. It goes by itself when the routine ends.
    static engine::Ref<engine::SceneObject> CallStartCoroutine(engine::Routine routine,
                                                               std::source_location from = std::source_location::current());

private:
    engine::Routine UpdateCoroutine(engine::Routine routine);
};

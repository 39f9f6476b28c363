#include "assets/SceneRequest.h"

#include "engine/Clock.h"
#include "engine/World.h"

SceneRequest::SceneRequest(const std::string& name, std::function<bool()> build, bool isAdditive, u64 sceneNo)
    : m_Begun(engine::Time::FrameCount()) {
    auto buildOrTell = [name, build = std::move(build)] {
        if (!build()) Log::Error("there is no scene ", name);
    };
    if (isAdditive) buildOrTell();
    else engine::World::I().ChangeScene(name, buildOrTell, sceneNo);
}
bool SceneRequest::IsDone() const { return engine::Time::FrameCount() > m_Begun; }

// A scene change that was begun: the new scene stands in the next frame, unless another one was asked for since `sceneNo`.
#pragma once
#include <functional>
#include <string>

#include "engine/Routine.h"

class SceneRequest : public engine::Operation {
public:
    // `build` puts the scene's objects into the world; false: there is no such scene. An additive one joins the present scene.
    SceneRequest(const std::string& name, std::function<bool()> build, bool isAdditive, u64 sceneNo);
    bool IsDone() const override;

private:
    const int m_Begun;
};

// What cut-scenes and their scripts ask of the battle around them. Previews and stories have none.
#pragma once
#include <string>

#include "engine/Math.h"
#include "engine/Object.h"

namespace engine {
class SceneObject;
}

class ICutSceneField {
public:
    virtual ~ICutSceneField() = default;
    virtual void CutSceneOnPlay() = 0;
    virtual void CutSceneOnDamageDisp(int damage) = 0;
    virtual void CutSceneOnEnd() = 0;
    virtual engine::Ref<engine::SceneObject> Canvas() const = 0;
    virtual void CutSceneVisibleField(bool isVisible) = 0;
    virtual void CutSceneAddLightLayer(const std::string& layerName) = 0;
    virtual void CutSceneFocusCameraPos(const engine::Vector3& targetPos) = 0;
    virtual void CutSceneFocusCameraObj(const engine::Ref<engine::SceneObject>& targetObj) = 0;
    virtual void CutSceneFocusCameraByEachMode(const engine::Ref<engine::SceneObject>& targetObj, const engine::Vector3& targetPos) = 0;
};

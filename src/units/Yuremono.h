// Parts of a model that sway: chains of bones that lag behind the body, spring back, hang a little and move in the wind.
#pragma once
#include "engine/Describe.h"

namespace ModelSetup::Yuremono {

class YureManager;

// A sphere that swaying tips stay out of.
class YureCollider : public engine::Component {
    COMPONENT(YureCollider, engine::Component)
    float radius = 0.5f;
};

class YureBone : public engine::Component {
    COMPONENT(YureBone, engine::Component)
    engine::Ref<engine::SceneObject> child;  // the tip; without one the bone is subLength long
    float radius = 0.05f, stiffnessForce = 0.01f, dragForce = 0.4f, subLength = 0.5f;
    engine::Vector3 springForce{0, -0.0001f, 0};
    bool enableRotAxisX = true, enableRotAxisY = true, enableRotAxisZ = true;

    void UpdateSpring();
    void Reset();
    void OnCreate() override;
    void OnStart() override;

private:
    void ResizeBone();
    void PlaceTip();
    engine::Vector3 boneAxis, currTipPos, prevTipPos, localEulerAngle;
    engine::Quaternion localRotation;
    float springLength = 0;
    engine::Ref<YureManager> manager;
};

// Steps all bones below it, at the rate of the fixed steps.
class YureManager : public engine::Component {
    COMPONENT(YureManager, engine::Component)
    void SetEnable(bool enable) { isEnable = enable; }
    void ResetBone(bool rightnow);
    const std::vector<engine::Ref<YureCollider>>& GetColliders() const { return colliders; }
    Prop<engine::Vector3> windForce;
    float windPower = 0, windRotateSpeed = 1;

    void OnCreate() override;
    void OnFixedFrame() override;

private:
    std::vector<engine::Ref<YureBone>> springBones;
    std::vector<engine::Ref<YureCollider>> colliders;
    bool resetRequest = false, isEnable = true;
    float windTimer = 0;
};

}  // namespace ModelSetup::Yuremono

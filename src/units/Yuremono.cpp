#include "units/Yuremono.h"

#include "engine/Clock.h"

namespace ModelSetup::Yuremono {

DESCRIBE(YureCollider) { FIELD(radius); }
DESCRIBE(YureBone) {
    FIELD(child).None();
    FIELD(radius);
    FIELD(stiffnessForce);
    FIELD(dragForce);
    FIELD(springForce);
    FIELD(subLength);
    FIELD(enableRotAxisX);
    FIELD(enableRotAxisY);
    FIELD(enableRotAxisZ);
}
DESCRIBE(YureManager) {
    FIELD(windPower);
    FIELD(windRotateSpeed);
}

void YureBone::OnCreate() {
    localRotation = Place().LocalRotation();
    localEulerAngle = Place().LocalEulerAngles();
    manager = Owner().GetAbove<YureManager>();
    if (!manager) Log::Error(Owner().Name, " : YureManagerが見つかりません。");
}
void YureBone::OnStart() {
    boneAxis = child ? child->Place().LocalPosition().Normalized() : boneAxis;
    springLength = child ? (child->Place().Position() - Place().Position()).Length() : subLength;
    PlaceTip();
}
void YureBone::Reset() {
    Place().SetLocalRotation(localRotation);
    PlaceTip();
}
void YureBone::PlaceTip() {
    if (!child) boneAxis = Place().LocalPosition().Normalized();
    currTipPos = prevTipPos = child ? child->Place().Position() : Place().Position() + boneAxis * springLength;
}

void YureBone::UpdateSpring() {
    engine::Vector3 old = std::exchange(prevTipPos, currTipPos);
    Place().SetLocalRotation(localRotation);
    engine::Vector3 force =
        (Place().Rotation() * boneAxis) * stiffnessForce + (old - currTipPos) * dragForce + springForce + manager->windForce();
    currTipPos = currTipPos * 2 - old + force;
    ResizeBone();
    for (auto& collider : manager->GetColliders()) {
        engine::Vector3 away = currTipPos - collider->Place().Position();
        float distance = away.Length(), nearest = radius + collider->radius;
        if (distance > nearest || nearest <= 0) continue;
        currTipPos += away * (1 - distance / nearest);
        ResizeBone();
    }
    Place().SetRotation(engine::Quaternion::FromToRotation(Place().Rotation() * boneAxis, currTipPos - Place().Position()) *
                        Place().Rotation());
    engine::Vector3 angles = Place().LocalEulerAngles();
    if (enableRotAxisX && enableRotAxisY && enableRotAxisZ) return;
    Place().SetLocalEulerAngles({enableRotAxisX ? angles.x : localEulerAngle.x, enableRotAxisY ? angles.y : localEulerAngle.y,
                                 enableRotAxisZ ? angles.z : localEulerAngle.z});
}
// The tip stays at the bone's length; one that lies in the bone itself goes back to where it was.
void YureBone::ResizeBone() {
    engine::Vector3 way = currTipPos - Place().Position();
    if (float length = way.Length(); length > 0) currTipPos = Place().Position() + way * (springLength / length);
    else currTipPos = prevTipPos;
}

void YureManager::OnCreate() {
    springBones = Owner().GetAllBelow<YureBone>(true);
    colliders = Owner().GetAllBelow<YureCollider>(true);
}
void YureManager::ResetBone(bool rightnow) {
    resetRequest = !rightnow;
    if (!rightnow) return;
    for (auto& bone : springBones)
        if (bone) bone->Reset();
}
void YureManager::OnFixedFrame() {
    if (resetRequest) ResetBone(true);
    if (!isEnable) return;
    std::erase_if(springBones, [](auto& bone) { return !bone; });
    std::erase_if(colliders, [](auto& collider) { return !collider; });
    for (auto& bone : springBones) bone->UpdateSpring();
    windTimer += engine::Time::FixedDeltaTime() * windRotateSpeed;
    if (windTimer > 10000) windTimer = 0;
    float power = windPower / 1000 * std::sin(windTimer / 0.65f);
    windForce({power * std::cos(windTimer / 0.35f), 0, power * std::sin(windTimer / 0.35f)});
}

}  // namespace ModelSetup::Yuremono

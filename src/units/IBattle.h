// What units and their statuses ask of the battle that they fight in. Units of previews and tests have none.
#pragma once
#include <vector>

#include "engine/Enum.h"
#include "engine/Math.h"
#include "engine/Object.h"

class KaijuModel;
namespace engine {
class SceneObject;
}

// The effects that all units share.
ENUM(EFF_RES, SKILL_BOOT = 0, SKILL_UP, SKILL_DOWN, SKILL_TEXT, EXPLOSION, NUM)

struct StageLimitPos {
    engine::Vector3 Min, Max;
};

class IBattle {
public:
    virtual ~IBattle() = default;
    virtual const std::vector<engine::Ref<KaijuModel>>& GetKaijuList() const = 0;
    virtual StageLimitPos GetStageLimitPos() const = 0;
    virtual engine::Ref<KaijuModel> GetSurrogateSkillKaiju() const = 0;  // who takes the blows for others, or none
    virtual engine::Ref<engine::SceneObject> Canvas() const = 0;
    virtual engine::Ref<engine::SceneObject> AddCommonEffect(EFF_RES kind, engine::Ref<engine::SceneObject> parent, bool addToTempList) = 0;
    virtual void RemoveCommonEffectTime(engine::Ref<engine::SceneObject> effect, float waitTime) = 0;
};

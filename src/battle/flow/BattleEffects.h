// The sounds and effects that all units of a battle share; effects are taken from a pool, and given back.
#pragma once
#include <array>
#include <map>

#include "battle/BattleTypes.h"
#include "engine/Routine.h"
#include "engine/SceneObject.h"
#include "units/IBattle.h"

class PrefabLoader;

void PlayCommonSE(COMMON_SE se);
void PlayMotion(const KaijuModel& kj, const char* state);

class BattleEffects {
public:
    using SceneRef = engine::Ref<engine::SceneObject>;
    ~BattleEffects();
    engine::Routine LoadAsync(int units);  // so many can die at once without a new explosion being made
    SceneRef AddCommonEffect(EFF_RES kind, const SceneRef& parent = {}, bool addToTempList = true);
    void RemoveCommonEffect(const SceneRef& effect);
    void RemoveCommonEffectTime(const SceneRef& effect, float waitTime);
    void ClearTempCommonEffect();  // those taken for the current step
    void Update(float seconds);

private:
    struct RemoveWaitEff {
        SceneRef effect;
        float waitTime;
    };
    std::array<std::shared_ptr<PrefabLoader>, static_cast<size_t>(EFF_RES::NUM)> m_EffResources;
    std::map<EFF_RES, std::vector<SceneRef>> m_EffListActive, m_EffListPool;
    std::vector<SceneRef> m_TempEffList;
    std::vector<RemoveWaitEff> m_RemoveWaitEffList;
    SceneRef m_CommonEffRoot;
};

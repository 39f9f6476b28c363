// Puts the battle's control contents below its own object, where a stage has any.
#pragma once
#include "engine/Describe.h"

class BattleControlLoader : public engine::Component {
    COMPONENT(BattleControlLoader, engine::Component)
    const engine::Ref<engine::SceneObject>& BattleControlRoot() const { return m_BattleControl; }
    void OnStart() override { StartRoutine(Load()); }

private:
    engine::Routine Load();
    engine::Ref<engine::SceneObject> m_BattleControl;
};

// What a finger hits of a unit or a stage object.
#pragma once
#include "engine/Describe.h"
#include "units/BattleObjectBase.h"

class BattleObjectCollider : public engine::Component {
    COMPONENT(BattleObjectCollider, engine::Component)
    MEMBER_ENUM(TYPE, Kaiju = 0, StageObject)
    void Init(const engine::Ref<BattleObjectBase>& obj, TYPE type, int gridSizeX, int gridSizeY);
    TYPE ObjectType() const { return m_Type; }
    const engine::Ref<BattleObjectBase>& Target() const { return m_Target; }

private:
    TYPE m_Type = TYPE::Kaiju;
    engine::Ref<BattleObjectBase> m_Target;
};

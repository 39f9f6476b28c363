// The number that a blow leaves over its target: damage in sprite digits, with a word for one that was guarded or missed.
#pragma once
#include "battle/BattleTypes.h"
#include "engine/Graphics.h"
#include "ui/base/UIAnimatorCtrl.h"

namespace UIBattle {

class UIDamage : public engine::Component {
    COMPONENT(UIDamage, engine::Component)
    using DamageType = AttackResult::Type;
    void SetOffsetPos(float x, float y, float z) { m_OffsetPos = {x, y, z}; }
    void SetScale(float scale) { m_Scale = scale; }
    void Play(int damage, DamageType type, bool critical);
    bool IsEnd() { return !m_UIAnimatorCtrl || m_UIAnimatorCtrl->IsEnd(); }
    void Stop();

    engine::Ref<engine::SceneObject> m_MsgObj, m_CriticalObj;  // copied below the number
    engine::Ref<engine::Label> m_MsgText;

private:
    engine::Ref<engine::SceneObject> m_DamageObj;
    std::optional<UIAnimatorCtrl> m_UIAnimatorCtrl;
    engine::Vector3 m_OffsetPos;
    float m_Scale = 1;
};

// Each hit gets a number of its own.
class UIDamageGroupCtrl : public engine::Component {
    COMPONENT(UIDamageGroupCtrl, engine::Component)
    void SetOffsetPos(float x, float y, float z) { m_OffSetPos = {x, y, z}; }
    void SetScale(float scale) { m_Scale = scale; }
    void DispStart(int damage, UIDamage::DamageType type, bool critical);
    void OnFrame() override;

private:
    std::vector<engine::Ref<UIDamage>> m_DamageList;
    engine::Vector3 m_OffSetPos;
    float m_Scale = 1;
};

}  // namespace UIBattle

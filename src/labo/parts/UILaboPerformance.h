// What is seen while the Labo works: materials shine and fly into the kaiju, it flashes, and the screen fades to white and back.
//
//     co_await m_Performance->Perform({.m_Base = m_UIChart->GetRefSlotPosBase()});
#pragma once
#include <vector>

#include "engine/Animator.h"
#include "engine/Math.h"
#include "engine/Routine.h"

namespace OutGame {

class UILaboPerformance : public engine::Component {
    COMPONENT(UILaboPerformance, engine::Component)
    MEMBER_ENUM(CAT_STATE, SHINE_ICON, SHINE_MATERIAL, MOVE_MATERIAL, SHINE_BASE, WHITE_FADE, SHINE_FINISH, STOP_MATERIAL, END, NUM)
    struct Fusion {
        engine::Vector3 m_Base;                      // on the chart
        std::vector<engine::Vector3> m_Materials{};  // ... where each material comes from
        CAT_STATE m_First = CAT_STATE::SHINE_BASE;   // without materials nothing comes before it
        bool m_CanSkip = false;                      // by a tap
    };
    engine::Routine Perform(Fusion fusion);

    engine::Ref<engine::SceneObject> m_BaseEffect, m_FinishEffect;
    engine::Ref<engine::Animator> m_Fade;
    engine::Ref<engine::SceneObject> tmpl_EffSmall;  // on one material

protected:
    engine::Routine Play(Fusion fusion, CAT_STATE last);  // to the end of that step

private:
    void Init();
    void MakeObject(const Fusion& fusion);
    void Fire(CAT_STATE step);
    void MoveMaterials(const Fusion& fusion, float seconds);
    std::vector<engine::Ref<engine::SceneObject>> m_MaterialEffects;
};

}  // namespace OutGame

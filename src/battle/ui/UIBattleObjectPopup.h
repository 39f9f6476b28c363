// The small plate that follows a unit or a stage object on the field.
#pragma once
#include <array>

#include "battle/ui/UIKaijuStatusDispData.h"
#include "engine/Describe.h"
#include "masterdata/enums/PlayerSide.h"

namespace UIBattle {

class UIBattleObjectPopup : public engine::Component {
    COMPONENT(UIBattleObjectPopup, engine::Component)
    MEMBER_ENUM(OBJ_KIND, NONE = -1, STATUS, POINTER_SELECT, LABEL_ATTACK, LABEL_SP, DAMAGE, NUM)

    // Follows the target, at an offset in the world.
    void Init(PlayerSide side, const engine::Ref<engine::SceneObject>& target, const UIKaijuStatusDispData& data,
              const engine::Vector3& offset);
    void SetHp(float hp, bool is_anim, float hp_max = -1);  // hp_max: below 0 it stays
    void SetSp(float sp, bool is_anim);
    void SetDisp(OBJ_KIND kind, bool flag);
    void Before_RedrawReserve();

private:
    engine::Ref<engine::SceneObject> m_TargetTransform;
    engine::Vector3 m_OffSetPos;
    UIKaijuStatusDispData m_Data;
    std::array<engine::Ref<engine::SceneObject>, 5> m_ObjectArray;
};

}  // namespace UIBattle

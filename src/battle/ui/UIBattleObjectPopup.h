// The small plate that follows a unit or a stage object on the field: its bars and marks, the pointer above it, the labels of
// who can be attacked, and the damage it takes.
#pragma once
#include <array>
#include "masterdata/enums/Skill.h"

#include "battle/BattleTypes.h"
#include "battle/ui/UIBattleGauge.h"
#include "battle/ui/UIKaijuStatusDispData.h"

namespace UIBattle {

class UIBattleSubStatusPanel : public engine::Component {
    COMPONENT(UIBattleSubStatusPanel, engine::Component)
    MEMBER_ENUM(DISP_STATUS, NONE = -1, NORMAL, END, NUM)
    using SceneRef = engine::Ref<engine::SceneObject>;
    void Init(const UIKaijuStatusDispData& data, CompatibilityType type);
    void SetHp(float hp, bool is_anim, float hp_max);  // hp_max: at or below 0 it stays
    void SetSp(float sp, bool is_anim);
    void ChangeDispStatus(DISP_STATUS status);  // END: it has acted, or is dead
    void SetAilment(const std::vector<StatusAilment>& ailments);
    void SetLeader(bool isLeader);
    void SetSkillEffect(bool isBuff, bool isDebuff);
    void SetSkillSealCategory(Skill::SealCategory category);
    void SetSkillAttractAttack(Skill::AttractType type);

    engine::Ref<UIBattleGauge> m_HpGauge, m_SpGauge;
    SceneRef ref_SpGaugeEffect, ref_LeaderSprite, ref_BuffSprite, ref_DebuffSprite;
    engine::Ref<engine::Image> ref_CompatiSprite;
    List<engine::Ref<engine::Image>> ref_AilmentCategories;  // by StatusAilmentCategory
    List<SceneRef> ref_SealSprites;                          // by Skill::SealCategory from 1 on
    List<SceneRef> ref_AttractSprites;                       // by Skill::AttractType
    engine::Color NormalColor{1, 1, 1, 1}, EndColor{0.5f, 0.5f, 0.5f, 1};

private:
    float m_SpMax = 0;
};

class UIBattleObjectPopup : public engine::Component {
    COMPONENT(UIBattleObjectPopup, engine::Component)
    MEMBER_ENUM(OBJ_KIND, NONE = -1, STATUS, POINTER_SELECT, LABEL_ATTACK, LABEL_SP, DAMAGE, NUM)
    using SceneRef = engine::Ref<engine::SceneObject>;

    // Follows the target, at an offset in the world. Its parts are made once, hidden.
    void Init(PlayerSide side, const SceneRef& target, const UIKaijuStatusDispData& data, const engine::Vector3& offset);
    void SetDisp(OBJ_KIND kind, bool flag);
    void DamageDispStart(int damage, AttackResult::Type type, bool critical);
    engine::Ref<UIBattleSubStatusPanel> Status() const;  // none without a template for it
    void SetHp(float hp, bool is_anim, float hp_max = -1);
    void SetSp(float sp, bool is_anim);
    void OnLateFrame() override;

private:
    void MakeObject(PlayerSide side, const UIKaijuStatusDispData& data);
    SceneRef m_TargetTransform;
    engine::Vector3 m_OffSetPos;
    struct View {  // what its place follows from
        engine::Vector3 Target, Camera;
        engine::Quaternion Rotation;
        bool operator==(const View&) const = default;
    };
    std::optional<View> m_View;
    std::array<SceneRef, 5> m_ObjectArray;
};

}  // namespace UIBattle

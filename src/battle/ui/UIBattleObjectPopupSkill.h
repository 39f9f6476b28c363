// The text over a unit whose skill boots, and over those whom it reaches: what it does to them.
#pragma once
#include "engine/Graphics.h"
#include "masterdata/DBSkill.h"
#include "ui/base/UIBase.h"

namespace UIBattle {

class UIBattleObjectPopupSkill : public UIBase {
    COMPONENT(UIBattleObjectPopupSkill, UIBase)
    MEMBER_ENUM(TYPE, BOOT = 0, UP, DOWN, NUM)
    void PlayBoot(const DB::DBSkillEffect& skillEffect, const Text& spAttackName);  // none: the skill's name
    void PlayUpDown(bool isUp, const DB::DBSkillEffect& skillEffect);
    void Play(TYPE type, const std::string& msg);
    static std::string GetSkillName(const DB::DBSkillEffect& skillEffect);
    static std::string GetEffectString(bool isUp, const DB::DBSkillEffect& data);  // may be empty

    List<engine::Ref<engine::Label>> m_Objects;  // by TYPE; one is seen
};

}  // namespace UIBattle

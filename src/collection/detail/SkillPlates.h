// The plates of a kaiju's skills: name, level and effect, or why there is none. Its leader, unique and common skills look
// different, so a cell has a plate of each kind and shows one:
//
//     m_Plates->Show(Skill::Type::Common, kaiju, slot, stencil);
#pragma once
#include "engine/Graphics.h"
#include "masterdata/enums/Rarity.h"
#include "masterdata/enums/Skill.h"
#include "ui/widgets/SpriteSet.h"
#include "units/CharaData.h"

namespace DB {
struct DBSkill;
}

namespace UICommon {

class UISkillPlate : public engine::Component {
    COMPONENT(UISkillPlate, engine::Component)
    engine::Ref<engine::Image> m_Plate;
    engine::Ref<engine::Label> m_SkillName, m_EffectText;

protected:
    void ShowEmpty(const std::string& why);
    Row<DB::DBSkill> ShowSkill(const CharaData& kaiju, u64 skillId, const char* whenMissing);  // none when the master data lacks it
    void SetPlate(std::shared_ptr<engine::Sprite> sprite);
};

class UILeaderSkillPlate : public UISkillPlate {
    COMPONENT(UILeaderSkillPlate, UISkillPlate)
    void SetData(const Shared<CharaData>& charaData);

private:
    SpriteSet<Rarity> m_Plates{"UI/Common/CharaDetails/Materials/img_ui_CharaDetails_Skill_01",
                               {"", "img_ui_CharaDetails_Skill_01_0", "img_ui_CharaDetails_Skill_01_0", "img_ui_CharaDetails_Skill_01_02",
                                "img_ui_CharaDetails_Skill_01_02", "img_ui_CharaDetails_Skill_01_03", "img_ui_CharaDetails_Skill_01_03"}};
};

class UILevelSkillPlate : public UISkillPlate {
    COMPONENT(UILevelSkillPlate, UISkillPlate)
    engine::Ref<engine::SceneObject> m_LevelObj;
    engine::Ref<engine::Label> m_Level, m_LevelMax;

protected:
    void ShowLevel(int level, int levelMax);  // "-" without a highest one
};

class UIUniqueSkillPlate : public UILevelSkillPlate {
    COMPONENT(UIUniqueSkillPlate, UILevelSkillPlate)
    void SetData(const Shared<CharaData>& charaData, int stencil);  // -1: not inside a scrolled list
    engine::Ref<engine::SceneObject> m_AwakeningMark;

private:
    void Init(int stencil);
    std::shared_ptr<engine::Material> m_Material;
    SpriteSet<Skill::UniqueSkillStep> m_Plates{
        "UI/Common/CharaDetails/Materials/img_ui_CharaDetails_Skill_02",
        {"img_ui_CharaDetails_Skill_02_0", "img_ui_CharaDetails_Skill_02_0", "img_ui_CharaDetails_Skill_02_1"}};
};

class UICommonSkillPlate : public UILevelSkillPlate {
    COMPONENT(UICommonSkillPlate, UILevelSkillPlate)
    void SetData(const Shared<CharaData>& charaData, int commonSkillIdx);
    engine::Ref<engine::SceneObject> m_LockObj;
    engine::Ref<engine::Label> m_UnLockRarity;

private:
    std::string ShowLock(const Shared<CharaData>& charaData, int commonSkillIdx, bool hasSkill);
    SpriteSet<Skill::Rarity> m_Plates{
        "UI/Common/CharaDetails/Materials/img_ui_CharaDetails_Skill_00",
        {"", "img_ui_CharaDetails_Skill_00_bg_01", "img_ui_CharaDetails_Skill_00_bg_02", "img_ui_CharaDetails_Skill_00_bg_03"}};
};

class UISkillPlates : public engine::Component {
    COMPONENT(UISkillPlates, engine::Component)
    void Show(Skill::Type type, const Shared<CharaData>& charaData, int commonSkillIdx, int stencil);
    engine::Ref<UILeaderSkillPlate> m_UILeaderSkillPlate;
    engine::Ref<UIUniqueSkillPlate> m_UIUniqueSkillPlate;
    engine::Ref<UICommonSkillPlate> m_UICommonSkillPlate;
};

}  // namespace UICommon

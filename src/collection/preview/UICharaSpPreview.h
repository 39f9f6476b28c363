// Plays a kaiju's special attack again and again. In the market its appeal and a page about its skills come first.
#pragma once
#include "collection/preview/CutScenePreview.h"
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "masterdata/enums/Chara.h"
#include "ui/base/UIAnimatorCtrl.h"
#include "ui/widgets/SpriteSet.h"

namespace UICommon {

class UICharaSpPreview : public CutScenePreview {
    COMPONENT(UICharaSpPreview, CutScenePreview)
    MEMBER_ENUM(PreviewType, Normal = 0, Market)
    enum class State { None, Appeal, CharaName, SpPlay };
    UICharaSpPreview();
    void SetCloseButtonEvent(std::function<void()> action);
    void Play(Row<DB::DBCharaParam> player, Row<DB::DBCharaParam> enemy);  // without an enemy: a usual one
    void Stop() override;
    State GetState() const { return m_State; }

    PreviewType m_PreviewType = PreviewType::Normal;
    engine::Ref<engine::Button> m_CanselBtn;
    engine::Ref<engine::Animator> m_Animator;
    engine::Ref<engine::Label> m_CharaName, m_UniqueSkillName, m_UniqueSkillEffect, m_SpSkillName, m_SpSkillEffect;
    engine::Ref<engine::Image> m_Compatibility;

private:
    engine::Routine Repeat(Row<DB::DBCharaParam> player, Row<DB::DBCharaParam> enemy);
    engine::Routine PresentKaiju();
    void SetMarketPreview(const DB::DBCharaParam& charaParam);
    SpriteSet<CompatibilityType> m_CompatibilitySprites;
    std::unique_ptr<UIAnimatorCtrl> m_InfoAnim;
    State m_State = State::None;
};

}  // namespace UICommon

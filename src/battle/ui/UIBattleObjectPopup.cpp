/*
 * Builds a unit's plate, pointer, labels and damage numbers from the shared templates and keeps
 * them over it on the screen. Init sets the target and makes the parts, so the templates have to
 * be loaded before it. The setters then pass values on to the plate or the damage group and do
 * nothing where that part is missing. OnLateFrame projects the target's position through the main
 * camera and moves the popup there, unless the view is the same as last time.
 */
#include "battle/ui/UIBattleObjectPopup.h"

#include "battle/ui/UIBattleCommon.h"
#include "battle/ui/UIDamage.h"
#include "core/Global.h"
#include "engine/AltText.h"
#include "engine/Scene3D.h"
#include "engine/Template.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "ui/base/Show.h"

namespace UIBattle {

using engine::Vector3;

DESCRIBE(UIBattleSubStatusPanel) {
    FIELD(m_HpGauge);
    FIELD(m_SpGauge);
    FIELD(ref_SpGaugeEffect).Hidden();
    FIELD(ref_LeaderSprite).Hidden();
    FIELD(ref_BuffSprite).Hidden();
    FIELD(ref_DebuffSprite).Hidden();
    FIELD(ref_CompatiSprite);
    FIELD(ref_AilmentCategories).Entries<StatusAilmentCategory>().Hidden();
    FIELD(ref_SealSprites).Count(11).Hidden();
    FIELD(ref_AttractSprites).Entries<Skill::AttractType>().Hidden();
    FIELD(NormalColor);
    FIELD(EndColor);
}
DESCRIBE(UIBattleObjectPopup) {}

// ---- The plate -----------------------------------------------------------------------------------------

void UIBattleSubStatusPanel::Init(const UIKaijuStatusDispData& data, CompatibilityType type) {
    // Kept for SetSp, which compares with it to decide on the effect of a full gauge.
    m_SpMax = static_cast<float>(data.m_Sp_Max);
    // The HP bar starts full and the SP bar empty, whatever the unit has now; SetHp and SetSp
    // bring the current values.
    if (m_HpGauge) m_HpGauge->Init(static_cast<float>(data.m_Hp_Max), static_cast<float>(data.m_Hp_Max));
    if (m_SpGauge) m_SpGauge->Init(0, m_SpMax);
    if (ref_CompatiSprite) ref_CompatiSprite->Sprite = UIBattleCommon::GetCompatiSpriteM(type);
}
void UIBattleSubStatusPanel::SetHp(float hp, bool is_anim, float hp_max) {
    if (m_HpGauge) is_anim ? m_HpGauge->SetValue(hp, hp_max) : m_HpGauge->SetGauge(hp, hp_max);
}
void UIBattleSubStatusPanel::SetSp(float sp, bool is_anim) {
    // -1 keeps the maximum that Init gave the gauge.
    if (m_SpGauge) is_anim ? m_SpGauge->SetValue(sp, -1) : m_SpGauge->SetGauge(sp, -1);
    // The test for above 0 matters when the maximum is 0: 0 >= 0 alone would show the effect for a
    // unit without SP.
    Show(ref_SpGaugeEffect, sp > 0 && sp >= m_SpMax);
}
void UIBattleSubStatusPanel::ChangeDispStatus(DISP_STATUS status) {
    for (auto& gauge : {m_HpGauge, m_SpGauge})
        if (gauge) gauge->SetChangeColor(status == DISP_STATUS::END ? EndColor : NormalColor);
}
// One mark for each kind of ailment; the last one of a kind decides its picture.
void UIBattleSubStatusPanel::SetAilment(const std::vector<StatusAilment>& ailments) {
    // Hidden first, so a kind that is no longer in the list loses its mark.
    for (auto& mark : ref_AilmentCategories)
        if (mark) mark->Owner().SetActive(false);
    for (auto ailment : ailments) {
        auto category = Global::GetStatusAilmentCategory(ailment);
        auto i = static_cast<size_t>(category);
        if (i >= ref_AilmentCategories.size() || !ref_AilmentCategories[i]) continue;
        auto& mark = *ref_AilmentCategories[i];
        mark.Owner().SetActive(true);
        engine::AltText::Set(mark.Owner(), Global::GetStatusAilmentStr(ailment));
        // Only these two kinds change their picture with the ailment; a mark of another kind keeps
        // the one it has, and so does one that gets no sprite.
        bool hasPicture = category == StatusAilmentCategory::Damage || category == StatusAilmentCategory::Limit;
        if (auto sprite = hasPicture ? UIBattleCommon::GetAilmentSpriteM(ailment) : nullptr) mark.Sprite = sprite;
    }
}
void UIBattleSubStatusPanel::SetLeader(bool isLeader) { Show(ref_LeaderSprite, isLeader); }
void UIBattleSubStatusPanel::SetSkillEffect(bool isBuff, bool isDebuff) {
    Show(ref_BuffSprite, isBuff);
    Show(ref_DebuffSprite, isDebuff);
}
void UIBattleSubStatusPanel::SetSkillSealCategory(Skill::SealCategory category) {
    // Entry 0 stands for category 1: category 3 shows entry 2, and 0 matches none, which hides
    // them all.
    for (size_t i = 0; i < ref_SealSprites.size(); ++i) Show(ref_SealSprites[i], static_cast<int>(i) + 1 == Idx(category));
}
void UIBattleSubStatusPanel::SetSkillAttractAttack(Skill::AttractType type) {
    for (size_t i = 0; i < ref_AttractSprites.size(); ++i) Show(ref_AttractSprites[i], static_cast<int>(i) == Idx(type));
}

// ---- The popup -----------------------------------------------------------------------------------------

void UIBattleObjectPopup::Init(PlayerSide side, const SceneRef& target, const UIKaijuStatusDispData& data, const Vector3& offset) {
    m_TargetTransform = target;
    m_OffSetPos = offset;
    // Forgets the last view, so the next OnLateFrame applies the new target and offset even if
    // nothing moves.
    m_View.reset();
    MakeObject(side, data);
}
void UIBattleObjectPopup::MakeObject(PlayerSide side, const UIKaijuStatusDispData& data) {
    namespace Common = UIBattleCommon;
    // In the order of OBJ_KIND, because SetDisp and DamageDispStart use it as the index into
    // m_ObjectArray.
    const SceneRef sources[] = {Common::GetPopupStatusResource(side), Common::GetPopupPointerResource(side),
                                Common::GetPopupLabelAttackResource(), Common::GetPopupLabelSpResource(),
                                Common::GetPopupLabelDamageResource()};
    static_assert(std::size(sources) == std::tuple_size_v<decltype(m_ObjectArray)>);
    const Vector3 above{0, 60, 0};
    for (size_t i = 0; i < m_ObjectArray.size(); ++i) {
        auto& part = m_ObjectArray[i];
        // A later Init keeps the parts that are there and tries again for those whose template was
        // missing.
        if (part || !sources[i]) continue;
        part = engine::Instantiate(sources[i], &Owner());
        // The component found on the part decides its setup: the plate gets its data, the damage
        // numbers get the offset and a scale, and a pointer or label is moved 60 up from its
        // template's place.
        if (auto plate = part->Get<UIBattleSubStatusPanel>()) {
            auto param = GameDataMgr::I()->GetDBCharaParam(data.m_ID);
            plate->Init(data, param ? param->m_CompatibilityType : CompatibilityType::None);
        } else if (auto damage = part->Get<UIDamageGroupCtrl>()) {
            damage->SetOffsetPos(above.x, above.y, above.z);
            damage->SetScale(0.6f);
        } else {
            part->Place().SetLocalPosition(sources[i]->Place().LocalPosition() + above);
        }
        part->SetActive(false);
    }
}
engine::Ref<UIBattleSubStatusPanel> UIBattleObjectPopup::Status() const {
    return m_ObjectArray[0] ? m_ObjectArray[0]->Get<UIBattleSubStatusPanel>() : nullptr;
}
void UIBattleObjectPopup::SetDisp(OBJ_KIND kind, bool flag) {
    auto i = static_cast<size_t>(kind);
    // NONE is -1 and becomes a huge size_t, so it fails this test like a kind past the end.
    if (i < m_ObjectArray.size()) Show(m_ObjectArray[i], flag);
}
void UIBattleObjectPopup::DamageDispStart(int damage, AttackResult::Type type, bool critical) {
    auto& group = m_ObjectArray[static_cast<size_t>(OBJ_KIND::DAMAGE)];
    if (auto numbers = group ? group->Get<UIDamageGroupCtrl>() : nullptr) numbers->DispStart(damage, type, critical);
}
void UIBattleObjectPopup::SetHp(float hp, bool is_anim, float hp_max) {
    if (auto status = Status()) status->SetHp(hp, is_anim, hp_max);
}
void UIBattleObjectPopup::SetSp(float sp, bool is_anim) {
    if (auto status = Status()) status->SetSp(sp, is_anim);
}
void UIBattleObjectPopup::OnLateFrame() {
    auto camera = engine::Camera::Main();
    if (!m_TargetTransform || !camera) return;
    View view{m_TargetTransform->Place().LocalPosition(), camera->Place().LocalPosition(), camera->Place().LocalRotation()};
    if (m_View && *m_View == view) return;  // neither has moved
    m_View = view;
    auto at = camera->WorldToScreenPoint(m_TargetTransform->Place().Position() + m_OffSetPos);
    // Only x and y of the projected point are used; its depth is dropped and the popup stays at 0.
    Place().SetPosition({at.x, at.y, 0});
}

}  // namespace UIBattle

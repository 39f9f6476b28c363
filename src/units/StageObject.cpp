/*
 * Answers questions about a stage object from its record and keeps its current HP apart from that
 * record, in the StageObject. The record counts cells from 1 and the battle grid from 0, so cells
 * are shifted by one wherever the two meet. EnterField shows the model, marks its cells and fills
 * its HP; Damage lowers the HP through SetHP, which tells the popup if one is loaded; ExitField
 * frees the cells and hides the model.
 */
#include "units/StageObject.h"

#include "assets/SimpleComponent.h"
#include "battle/ui/UIBattleObjectPopup.h"
#include "units/BattleObjectCollider.h"
#include "units/rules/Sides.h"

using UIBattle::UIBattleObjectPopup;

// ---- The record ------------------------------------------------------------------------------

namespace {
// The member pointer picks x, y or z from the entry of the current difficulty: with {{10, 2, 3},
// {20, 4, 6}} and difficulty 1, z gives 6. A negative difficulty turns into a huge size_t, so it
// gets 1 just like one past the end.
int ValueOf(const StageObjectParam& param, float engine::Vector3::* value) {
    auto i = static_cast<size_t>(param.m_Difficulty);
    return i < param.m_DifficultyParam.size() ? ToInt(param.m_DifficultyParam[i].*value) : 1;
}
}  // namespace

int StageObjectParam::HP() const { return ValueOf(*this, &engine::Vector3::x); }
int StageObjectParam::DefenseShort() const { return ValueOf(*this, &engine::Vector3::y); }
int StageObjectParam::DefenseLong() const { return ValueOf(*this, &engine::Vector3::z); }

PlayerSide StageObjectParam::GetPlayerSide() const {
    switch (m_Kind) {
        case KIND::PLAYER_BASE_A:
        case KIND::PLAYER_OBJ_A:
        case KIND::PLAYER_BEAM_PORT_A: return PlayerSide::Player;
        case KIND::ENEMY_BASE_A:
        case KIND::ENEMY_OBJ_A:
        case KIND::ENEMY_BEAM_PORT_A: return PlayerSide::Enemy;
        // The plain BEAM_PORT_A, the beam and DEFAULT belong to nobody.
        default: return PlayerSide::None;
    }
}
bool StageObjectParam::Covers(const GridMap::Point2& cell) const {
    // The far edges are excluded: from {3, 2} with 2 by 1 cells it covers {3, 2} and {4, 2}, but
    // not {5, 2}.
    return cell.x >= m_Pos.x && cell.x < m_Pos.x + m_GridNumX && cell.y >= m_Pos.y && cell.y < m_Pos.y + m_GridNumZ;
}
bool StageObjectParam::IsAttackTarget(PlayerSide playerSide) const {
    // A beam is refused before sides are looked at, even for Num. An object of no side can be
    // attacked by both; the side rule decides for the rest.
    if (!IsAttackTargetKind(m_Kind)) return false;
    PlayerSide own = GetPlayerSide();
    return playerSide == PlayerSide::Num || own == PlayerSide::None || IsEnableAttackSideFromTo(playerSide, own);
}

// ---- The object on the field -------------------------------------------------------------------

StageObject::StageObject(const engine::Ref<engine::SceneObject>& obj, Shared<StageObjectParam> param, int index)
    : m_Model(obj),
      m_Param(std::move(param)),
      m_CurrentHP(m_Param->HP()),
      m_Index(index),
      m_Point{m_Param->m_Pos.x - 1, m_Param->m_Pos.y - 1} {}

bool StageObject::IsPointInRange(const GridMap::Point2& pt) const { return m_Param->Covers({pt.x + 1, pt.y + 1}); }
// No HP is not enough while the model still shows; without a model the HP alone decides.
bool StageObject::IsDead() const { return m_CurrentHP <= 0 && !(m_Model && m_Model->Active()); }

bool StageObject::Damage(int damage) {
    if (m_CurrentHP < 1) return false;
    // With 5 HP left, 8 damage returns true and 5 returns false, though both leave 0; false
    // therefore doesn't mean that it still stands.
    bool isMore = damage > m_CurrentHP;
    SetHP(std::max(m_CurrentHP - damage, 0));
    return isMore;
}
void StageObject::SetHP(int hp) {
    m_CurrentHP = hp;
    if (m_PopupUI->IsLoaded()) m_PopupUI->Ctrl()->SetHp(static_cast<float>(hp), true, -1);
}

void StageObject::InitPopupUI(const engine::Ref<engine::SceneObject>& popupUIRes, const engine::Ref<engine::SceneObject>& canvas) {
    using KIND = UIBattleObjectPopup::OBJ_KIND;
    // A second call changes nothing, and a beam never gets a popup.
    if (m_PopupUI->IsLoaded() || m_Param->IsBeamObj() || !popupUIRes || !canvas) return;
    m_PopupUI->LoadFromData(popupUIRes, canvas);
    auto popup = m_PopupUI->Ctrl();
    if (!popup) return;
    popup->Init(PlayerSide(), m_Model, {.m_ID = "AA", .m_NickName = Name(), .m_Hp_Max = MaxHP()}, {0, m_Param->m_UIOffsetY, 0});
    popup->SetDisp(KIND::STATUS, true);
    popup->SetDisp(KIND::POINTER_SELECT, false);
    popup->SetDisp(KIND::DAMAGE, false);
    popup->SetSp(0, false);
    popup->SetHp(static_cast<float>(MaxHP()), false, -1);
    m_PopupUI->SetAsFirstSibling();
}
void StageObject::SetPopupUIVisible(bool isVisible) {
    if (!m_PopupUI->IsLoaded() || (isVisible && m_Param->IsBeamObj())) return;
    m_PopupUI->SetActive(isVisible);
}

namespace {
template <class F>
void ForEachCell(const StageObjectParam& param, const F& f) {
    // Row by row, from 0: a record at {3, 2} with 2 by 1 cells gives {2, 1}, then {3, 1}.
    for (int y = 0; y < param.m_GridNumZ; ++y)
        for (int x = 0; x < param.m_GridNumX; ++x) f(GridMap::Point2{param.m_Pos.x - 1 + x, param.m_Pos.y - 1 + y});
}
}  // namespace

void StageObject::EnterField(GridMap::Cells* grid, int attr) {
    if (m_Model) {
        m_Model->SetActive(true);
        SetPopupUIVisible(false);
        // The collider stays on the model after ExitField, so one is added just on the first
        // entry.
        if (!m_Param->IsBeamObj() && !m_Model->Get<BattleObjectCollider>())
            m_Model->Add<BattleObjectCollider>()->Init(engine::Ref(this), BattleObjectCollider::TYPE::StageObject, m_Param->m_GridNumX,
                                                       m_Param->m_GridNumZ);
    }
    if (grid) ForEachCell(*m_Param, [&](auto cell) { grid->SetAttribute(cell, attr); });
    m_CurrentHP = MaxHP();
}
void StageObject::ExitField(GridMap::Cells* grid) {
    // This has to come before the model is switched off below. Once it is inactive the cells are
    // left alone, so a second exit can't open cells that something else has closed meanwhile.
    if (grid && (!m_Model || m_Model->Active()))
        ForEachCell(*m_Param, [&](auto cell) { grid->RemoveAttribute(cell, GridMap::Attribute::NOT_ENTER); });
    if (!m_Model) return;
    m_Model->SetActive(false);
    SetPopupUIVisible(false);
}

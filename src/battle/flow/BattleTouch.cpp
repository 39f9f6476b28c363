#include "battle/flow/BattleTouch.h"

#include "battle/flow/BattleClock.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Scene3D.h"
#include "units/BattleObjectCollider.h"

using engine::Input;
using engine::Ref;
using engine::TouchPhase;
using engine::Vector2;

// ---- What lies under a finger ------------------------------------------------------------------------

bool BattleTouch::ScreenPosToGridPoint(const Vector2& screenPos, GridMap::Point2& pt) const {
    auto camera = engine::Camera::Main();
    engine::RaycastHit hit;
    if (!camera || !m_Field.m_GridMap || !engine::Physics::Raycast(camera->ScreenPointToRay(screenPos), hit, 1000)) return false;
    pt = m_Field.m_GridMap->GetPointFromPos(hit.point);
    return true;
}

static bool IsTarget(const StageObject& obj) { return !obj.IsDead() && obj.Param()->IsAttackTarget(PlayerSide::Num); }

// First by what the ray meets, then by whoever stands on the cell.
std::optional<FieldTap> BattleTouch::Under(const Vector2& pos) const {
    FieldTap tap;
    if (!ScreenPosToGridPoint(pos, tap.cell)) return {};
    engine::RaycastHit hit;
    engine::Physics::Raycast(engine::Camera::Main()->ScreenPointToRay(pos), hit, 1000);
    auto collider = hit.collider->Get<BattleObjectCollider>();
    const BattleObjectBase* target = collider && collider->Target() ? collider->Target().Get() : nullptr;
    for (auto& kj : m_Field.m_KaijuList)
        if (kj.Get() == target && !kj->IsDead()) tap.unit = kj;
    for (auto& kj : m_Field.m_KaijuList)
        if (!tap.unit && !kj->IsDead() && m_Field.m_GridMap->GetPointFromPos(kj->Place().Position()) == tap.cell) tap.unit = kj;
    if (tap.unit) return tap;
    for (auto& obj : m_Field.m_StageObjectList)
        if (obj.get() == target && IsTarget(*obj)) tap.object = obj;
    for (auto& obj : m_Field.m_StageObjectList)
        if (!tap.object && IsTarget(*obj) && obj->IsPointInRange(tap.cell)) tap.object = obj;
    return tap;
}
static const BattleObjectBase* ObjectOf(const std::optional<FieldTap>& tap) {
    if (!tap) return nullptr;
    return tap->unit ? static_cast<const BattleObjectBase*>(tap->unit.Get()) : tap->object.get();
}

// ---- The finger itself -------------------------------------------------------------------------------

void BattleTouch::Update(float seconds) {
    if (m_IsTouching) m_TouchPressTime += seconds;
    auto& touches = Input::Touches();
    if (touches.empty()) return;
    auto& touch = touches.front();
    switch (touch.Phase) {
        case TouchPhase::Began:
            m_TouchTimeStart = engine::Time::UnscaledNow();
            m_TouchTimeLen = m_TouchPressTime = 0;
            m_IsTouching = true;
            m_TouchStart = Input::IsOverCanvas(touch.FingerId) ? std::nullopt : Under(touch.Position);  // it may close a lesson
            m_TouchStartObj = ObjectOf(m_TouchStart);
            break;
        case TouchPhase::Moved:
            if (touches.size() > 1 || ObjectOf(Under(touch.Position)) != m_TouchStartObj) m_TouchStartObj = nullptr;
            break;
        case TouchPhase::Ended:
            m_TouchTimeLen = static_cast<float>(engine::Time::UnscaledNow() - m_TouchTimeStart);
            m_IsTouching = false;
            break;
        default: break;
    }
}
bool BattleTouch::IsTap() const {
    auto& touches = Input::Touches();
    return !touches.empty() && touches.front().Phase == TouchPhase::Ended && m_TouchTimeLen <= TOUCH_IGNORE_TIME;
}
std::optional<FieldTap> BattleTouch::GetTap() const { return IsTap() && !m_Clock.IsPaused() ? m_TouchStart : std::nullopt; }
Ref<KaijuModel> BattleTouch::LongPressed() const {
    if (m_Clock.IsPaused() || Input::Touches().empty() || m_TouchPressTime < LONG_PRESS_TIME || !m_TouchStartObj) return {};
    auto& unit = m_TouchStart->unit;
    return unit && !unit->IsDead() ? unit : Ref<KaijuModel>();
}

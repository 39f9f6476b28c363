#include "core/SoundMgr.h"
#include "diorama/edit/DioramaEditMain.h"
#include "engine/Clock.h"

using engine::Input;
using engine::Ref;
using engine::SceneObject;
using engine::TouchPhase;
using engine::Vector2;
using Sound::SoundMgr;

DioramaEditMain::PartList DioramaEditMain::Parts(bool withStage) const {
    PartList parts;
    for (int i = Idx(withStage ? CATEGORY::STAGE : CATEGORY::FIGURE); i < Idx(CATEGORY::NUM); ++i)
        for (auto& part : ListOf(static_cast<CATEGORY>(i))) parts.push_back(part);
    return parts;
}
DioramaEditMain::Part DioramaEditMain::PartOf(const Ref<SceneObject>& obj) const {
    auto trigger = obj ? obj->GetAbove<DioramaEditObjectTrigger>() : nullptr;
    for (auto& part : Parts(false))
        if (trigger && part.get() == trigger->Target) return part;
    return nullptr;
}

// ---- Touches -------------------------------------------------------------------------------------

void DioramaEditMain::Touch() {
    if (m_CurGizmo) return DragGizmo();
    if (m_ControlMode != CONTROL_MODE::ALLOCATION || m_FreeCamera->IsGUITouching()) return;
    auto obj = GetTouchedObj();
    if (!obj) return;
    if (auto handle = obj->Get<GizmoCollider>()) {
        BeginDrag(handle);
        SoundMgr::I()->PlaySE("diorama_catch");
    } else {
        TouchPart(PartOf(obj));
    }
}
void DioramaEditMain::TouchPart(const Part& part) {
    if (!part || (Locked() && part != Locked())) return;
    SoundMgr::I()->PlaySE("diorama_catch");
    Select(part);
    auto parts = Parts(false);
    if (m_IsAllocationListPopupActive)
        m_AllocationListPopup.SetSelectOrgIndex(static_cast<int>(std::ranges::find(parts, part) - parts.begin()));
}

Ref<SceneObject> DioramaEditMain::GetTouchedObj() {
    auto& touches = Input::Touches();
    if (touches.size() != 1 || touches[0].Phase != TouchPhase::Began) {
        m_TapMemory.Pass(engine::Time::UnscaledDeltaTime());
        return {};
    }
    std::vector<const void*> objs;
    auto hits = engine::Physics::RaycastAll(m_FreeCamera->GetCamera()->ScreenPointToRay(touches[0].Position));
    for (auto& hit : hits) objs.push_back(&hit.collider->Owner());
    int index = m_TapMemory.PickHit(objs);
    return index >= 0 ? &hits[static_cast<size_t>(index)].collider->Owner() : nullptr;
}

void DioramaEditMain::BeginDrag(const Ref<GizmoCollider>& handle) {
    m_CurGizmo = handle;
    handle->SetActiveColor(true);
    m_DragPos = Input::Touches()[0].Position;
    m_FreeCamera->controlable(false);
}
void DioramaEditMain::DragGizmo() {
    auto& touches = Input::Touches();
    if (touches.size() != 1 || touches[0].Phase == TouchPhase::Ended) {
        m_CurGizmo->SetActiveColor(false);
        m_CurGizmo = nullptr;
        m_FreeCamera->controlable(true);
        return;
    }
    // As far as the finger goes the way that the handle shows on the screen.
    auto& camera = m_FreeCamera->GetCamera();
    auto from = m_CurGizmo->Place().Position(), axis = m_CurGizmo->Direction();
    auto shown = camera->WorldToScreenPoint(from + axis) - camera->WorldToScreenPoint(from);
    auto way = Vector2(shown.x, shown.y).Normalized();
    if (way == Vector2()) way = {1, 0};
    auto now = touches[0].Position;
    float pixels = Vector2::Dot(now - std::exchange(m_DragPos, now), way);
    if (auto part = Selected(); part && part->m_Obj) part->SetPos(part->m_Obj->Place().Position() + axis * (pixels * UnitsOfPixel));
}

// ---- The selected part ---------------------------------------------------------------------------

void DioramaEditMain::Select(const Part& part) {
    m_CurSelection = part;
    SwitchCollider(part, true);
    OpenPanel(PanelOf(part));
    if (!part->IsPostEffect() && part->m_Obj) m_FreeCamera->ChangeFocusPos(part->m_Obj->Place().Position());
}
void DioramaEditMain::LockFocus(bool isLock) { m_CurLockFocus = isLock ? m_CurSelection : std::weak_ptr<DioramaEditObjectBase>(); }

void DioramaEditMain::SwitchCollider(const Part& selected, bool isGizmo) {
    for (auto& part : Parts(true)) part->SetActiveCollider(part != selected);
    if (!m_Gizmo) return;
    bool canMove = selected && !selected->IsPostEffect() && selected->m_Obj;
    if (canMove && isGizmo) {
        m_Gizmo->SetParent(selected->m_Obj, false);
        m_Gizmo->Place().SetLocalPosition(selected->GetCenterOffset() * 0.5f);
        AdjustGizmoScale();
    }
    m_Gizmo->SetActive(canMove);
}
// As large as ever, whatever the part's size.
void DioramaEditMain::AdjustGizmoScale() {
    auto part = m_Gizmo ? m_Gizmo->Parent() : nullptr;
    if (!part) return;
    float scale = 1 / part->Place().LocalScale().x;
    m_Gizmo->Place().SetLocalScale({scale, scale, scale});
}

engine::Routine DioramaEditMain::PlacedList() {
    auto parts = Parts(false);
    auto items = List<Row<DB::DBDioramaItem>>::Empty();
    for (auto& part : parts) items.push_back(part->m_Item);
    auto selected = std::ranges::find(parts, Selected());
    Flag active(m_IsAllocationListPopupActive);
    m_AllocationListPopup.Open(items, selected == parts.end() ? -1 : static_cast<int>(selected - parts.begin()));
    do {
        do co_await engine::NextFrame();
        while (m_IsOpenUIWindow);
        int index = m_AllocationListPopup.Update() ? m_AllocationListPopup.GetSelectOrgIndex() : -1;
        if (index < 0) continue;
        auto& part = parts[static_cast<size_t>(index)];
        if (part != Selected() && (!Locked() || part == Locked())) Select(part);
    } while (!m_AllocationListPopup.IsClickDicision());
    m_AllocationListPopup.Close();
}

/*
 * Parents objects into layers, turns a touch blocker on and off, and fits a rectangle to the
 * device's safe area. SafeAreaCtrl::Init takes the margins off the reported area, and the portrait
 * or landscape method derives a ratio, a position and a size from it and hands them to Place.
 * Place also raises prop_IsScaling, which UIFitScreen reads together with the ratio to cancel the
 * shrinking for a single element. It does so once, in OnStart, so the safe area has to be placed
 * before that.
 */
#include "ui/base/CanvasCtrl.h"

#include "engine/Device.h"
#include "ui/base/Show.h"

using engine::Device;
using engine::Ref;
using engine::SceneObject;
using engine::Vector2;

namespace UICommon {

DESCRIBE(CanvasCtrl) {
    d.Needs<engine::Canvas>();
    FIELD(ref_PriorityList).Entries<PRIORTY_GROUP>();
    FIELD(ref_IpnutLock).Everywhere().Hidden();
    FIELD(ref_SafeArea).None();
}
DESCRIBE(SafeAreaCtrl) {
    FIELD(ref_Canvas).Above();
    FIELD(ref_SafeAreaImage).None();
    FIELD(ref_SafeAreaSize).None();
    FIELD(ref_Toggle).None();
    METHOD(OnClick);
    METHOD(OnHold);
    METHOD(OnCloseParam);
    METHOD(OnToggleGizmo);
}
DESCRIBE(UIFitScreen) { FIELD(ref_TragetRtf).None(); }

// ---- Layers ----------------------------------------------------------------------------------

void CanvasCtrl::OnCreate() {
    for (auto& layer : ref_PriorityList)
        if (layer) layer->Place().Stretch();
    // The blocker must come after its siblings, or those drawn later would lie over it and still
    // take touches.
    if (ref_IpnutLock) ref_IpnutLock->SetAsLastSibling();
}

Ref<SceneObject> CanvasCtrl::GetPriorityObj(PRIORTY_GROUP group) const {
    // NONE is -1 and turns into a huge size_t, so the bounds check below answers null for it.
    // MediateAttach and DispChange then do nothing.
    auto i = static_cast<size_t>(Idx(group));
    return i < ref_PriorityList.size() ? ref_PriorityList[i] : nullptr;
}
void CanvasCtrl::MediateAttach(const Ref<SceneObject>& obj, PRIORTY_GROUP group) {
    auto layer = GetPriorityObj(group);
    if (obj && layer) obj->SetParent(layer, false);
}
void CanvasCtrl::DispChange(PRIORTY_GROUP group, bool is_disp) {
    if (auto layer = GetPriorityObj(group)) layer->SetActive(is_disp);
}
void CanvasCtrl::InputValid(bool is_valid) {
    m_IsInputLocked = is_valid;
    ShowLock();
}
void CanvasCtrl::AddLock(int count) {
    m_LockCount += count;
    ShowLock();
}
void CanvasCtrl::AddQuestion(int count) {
    m_QuestionCount += count;
    ShowLock();
}
// Every change of the flag or the two counters ends here. With one lock and one open question the
// blocker is hidden although IsLocked stays true; when the question goes, the blocker returns
// without a new lock.
void CanvasCtrl::ShowLock() { Show(ref_IpnutLock, IsLocked() && m_QuestionCount == 0); }

// ---- The safe area ---------------------------------------------------------------------------

void SafeAreaCtrl::Init() {
    engine::Rect area = Device::SafeArea();
    // An area that starts at the origin leaves the rectangle, the ratio and prop_IsScaling as they
    // were.
    if (ToInt(area.x) == 0 && ToInt(area.y) == 0) return;
    area.x += SAFE_AREA_MARGINE_X;
    area.width -= SAFE_AREA_MARGINE_X * 2;
    Vector2 screen = Device::ScreenSize();
    screen.x < screen.y ? VerticalScreen(area) : HorizonScreen(area);
}

void SafeAreaCtrl::SettingRatio(float sw, float sh) {
    Vector2 screen = Device::ScreenSize();
    // The area's share of the screen: 900 x 1800 on 1000 x 2000 gives 0.9 for both. When neither
    // side is smaller than the screen's the fraction is turned over, so that neither part exceeds
    // 1.
    m_SafeAreaRatio = sw < screen.x || sh < screen.y ? Vector2(sw / screen.x, sh / screen.y) : Vector2(screen.x / sw, screen.y / sh);
    Log::Info("<color=cyan>m_SafeAreaRatio.x :", m_SafeAreaRatio.x, "</color>");
    Log::Info("<color=cyan>m_SafeAreaRatio.y:", m_SafeAreaRatio.y, "</color>");
}

void SafeAreaCtrl::Place(const Vector2& position, const Vector2& sizeDelta, float scale) {
    auto& rect = Component::Place().Parts();
    rect.SizeDelta = sizeDelta;
    rect.AnchoredPosition = position;
    Component::Place().SetLocalScale({scale, scale, 1});
    prop_IsScaling(true);
}

void SafeAreaCtrl::VerticalScreen(const engine::Rect& area) {
    SettingRatio(area.width, area.height);
    Vector2 screen = Device::ScreenSize();
    float scale = GetSafeAreaRatio(), dx = 0, factor = ref_Canvas ? ref_Canvas->ScaleFactor : 1;
    // Asks the device again because area.x already includes the side margin and would be above 0
    // even without an inset.
    if (Device::SafeArea().x > 0) {
        dx = -(screen.x - area.width - area.x + SAFE_AREA_MARGINE_X);
    } else {
        if (screen.x == 828) scale += 0.02f;
        dx = -SAFE_AREA_MARGINE_X / scale;
    }
    float bottom = area.y + SAFE_AREA_MARGINE_Y_BTM;
    // The margin is full when the area reaches the top edge and half otherwise, then divided by
    // the canvas scale. With a scale factor of 2 that is 25 or 12.5.
    float top = SAFE_AREA_MARGINE_Y_TOP * (area.y + area.height == screen.y ? 1 : 0.5f) / factor;
    Place({area.x, bottom}, {dx, screen.y - area.height - bottom - top}, scale);
}

void SafeAreaCtrl::HorizonScreen(const engine::Rect& area) {
    SettingRatio(area.width, area.height);
    bool isInset = Device::SafeArea().x > 0;
    // On a 2000 x 1000 screen with a raw area of x 100 and width 1800, Init passes x 150 and width
    // 1700, so this is 2000 - 1700 - 150 + 50 = 200. Without an inset, area.x is just the margin.
    float right = isInset ? Device::ScreenSize().x - area.width - area.x + SAFE_AREA_MARGINE_X : area.x;
    float factor = ref_Canvas ? ref_Canvas->ScaleFactor : 1, height = ref_Canvas ? ref_Canvas->Place().Size().y : 0;
    Place({area.x, area.y}, {-right, height - area.height / factor - area.y}, GetSafeAreaRatio());
}

void SafeAreaCtrl::ResetScreen() {
    Place({}, {}, 1);
    // Has to follow Place, which sets the flag to true.
    prop_IsScaling(false);
}

// ---- Its debug display -------------------------------------------------------------------------

void SafeAreaCtrl::OnClick() {
    // m_IsDisp starts false, so the first click runs Init and the second resets, whether or not
    // Init was called from elsewhere.
    m_IsDisp ? ResetScreen() : Init();
    m_IsDisp = !m_IsDisp;
    if (ref_SafeAreaImage && ref_Toggle && ref_Toggle->IsOn()) ref_SafeAreaImage->Owner().SetActive(m_IsDisp);
    OnCloseParam();
}
void SafeAreaCtrl::OnHold() {
    m_SafeAreaRatio = {1, 1};
    if (!ref_SafeAreaSize) return;
    if (auto panel = ref_SafeAreaSize->Owner().Parent()) panel->SetActive(true);
    engine::Rect a = Device::SafeArea();
    ref_SafeAreaSize->Text = Str("x     :", a.x, "\ny     :", a.y, "\nwidth :", a.width, "\nheight:", a.height, "\n");
}
void SafeAreaCtrl::OnCloseParam() {
    if (ref_SafeAreaSize)
        if (auto panel = ref_SafeAreaSize->Owner().Parent()) panel->SetActive(false);
}
void SafeAreaCtrl::OnToggleGizmo() {
    if (ref_SafeAreaImage && ref_Toggle) ref_SafeAreaImage->Owner().SetActive(ref_Toggle->IsOn());
}

void UIFitScreen::OnStart() {
    auto control = Get<SafeAreaCtrl>();
    // The ancestors are searched only when no target was set. With a target, the controller must
    // stand on this very object, otherwise nothing is fitted.
    if (!control && !ref_TragetRtf) control = Owner().GetAbove<SafeAreaCtrl>();
    if (!control || !control->GetCanvas()) return;
    if (!ref_TragetRtf) ref_TragetRtf = &control->Owner();
    Place().Parts().SizeDelta = control->GetCanvas()->Place().Size();
    if (!control->prop_IsScaling()) return Place().SetLocalPosition({});
    // The inverse of the scale that the safe area got: at 0.9 this is about 1.11, and the product
    // is 1 again.
    float scale = 1 / control->GetSafeAreaRatio();
    Place().SetLocalScale({scale, scale, 1});
    // The pivot moves to the centre first, since the position set next is where the pivot goes.
    Place().Parts().Pivot = {0.5f, 0.5f};
    Place().SetPosition({0, 0, control->GetCanvas()->Place().Position().z});
}

}  // namespace UICommon

#include "diorama/edit/DioramaEditCamera.h"

#include "core/CommonUtil.h"
#include "engine/Clock.h"

using engine::Camera;
using engine::Input;
using engine::Time;
using engine::Touch;
using engine::TouchPhase;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float FocusSeconds = 0.25f;

std::vector<Touch> FingersDown() {
    std::vector<Touch> down;
    for (auto& touch : Input::Touches())
        if (touch.Phase != TouchPhase::Ended && touch.Phase != TouchPhase::Canceled) down.push_back(touch);
    return down;
}

}  // namespace

DESCRIBE(DioramaEditCamera) {
    FIELD(m_DefaultLookAt);
    FIELD(m_DefaultDistance);
}

void DioramaEditCamera::OnCreate() {
    m_Camera = Get<Camera>();
    m_View.m_Rotate = Place().EulerAngles();
    m_View.m_Aim = m_DefaultLookAt;
    m_View.m_Distance = m_Distance = m_DefaultDistance;
    UpdateTransform();
}
void DioramaEditCamera::UpdateTransform() {
    Place().SetRotation(m_View.Rotation());
    Place().SetPosition(m_View.Position());
    if (m_Camera) m_Camera->FieldOfView = m_View.m_FieldOfView;
}

void DioramaEditCamera::ApplyView(const Diorama::View& view) {
    m_View = view;
    m_Distance = view.m_Distance;
    m_MoveTimeCur = -1;
    UpdateTransform();
}
void DioramaEditCamera::SetFieldOfView(float degrees) {
    m_View.m_FieldOfView = degrees;
    UpdateTransform();
}
Shared<Diorama::CameraData> DioramaEditCamera::CreateSaveData(u64 cameraNo) {
    m_Distance = Diorama::SAVE_FAKE_DISTANCE;
    m_View.MoveAim(Diorama::SAVE_FAKE_DISTANCE);
    return Diorama::ToRecord(m_View, cameraNo);
}

void DioramaEditCamera::ChangeFocusPos(const Vector3& focusPos) {
    m_ViewBase = m_View;
    m_MoveOffset = focusPos + m_DefaultLookAt - m_View.m_Aim;
    m_MoveLen = m_DefaultDistance - m_View.m_Distance;
    m_MoveTimeCur = 0;
}
void DioramaEditCamera::Glide() {
    if (!IsChangingFocusPos()) return;
    m_MoveTimeCur += Time::UnscaledDeltaTime();
    float share = std::min(m_MoveTimeCur / FocusSeconds, 1.0f);
    float rate = CommonUtil::GetSimpleEaseRate(CommonUtil::SimpleEase::IN, share);
    m_View.m_Aim = m_ViewBase.m_Aim + m_MoveOffset * rate;
    m_View.m_Distance = m_ViewBase.m_Distance + m_MoveLen * rate;
    if (share >= 1) m_MoveTimeCur = -1;
    UpdateTransform();
}

bool DioramaEditCamera::IsGUITouching() const {
    return std::ranges::any_of(Input::Touches(), [](auto& touch) { return Input::IsOverCanvas(touch.FingerId); });
}

void DioramaEditCamera::OnFrame() {
    Glide();
    if (!controlable()) return;
    auto touches = FingersDown();
    if (m_PrevTouchCount == 0 || touches.empty()) m_GUITouching = !touches.empty() && IsGUITouching();
    size_t before = std::exchange(m_PrevTouchCount, touches.size());
    if (m_GUITouching) return;
    if (before <= 1 && touches.size() > 1) m_PrevFingerDistance = touches[1].Position - touches[0].Position;
    if (touches.size() == 1) Rotate(touches[0].Delta);
    if (touches.size() > 1) Translate(touches);
}

void DioramaEditCamera::Rotate(const Vector2& delta) {
    m_View.m_Rotate += Vector3(-delta.y, delta.x, 0) * rotateSpeedRate();
    UpdateTransform();
}
void DioramaEditCamera::Translate(const std::vector<Touch>& touches) {
    Vector2 delta;
    for (auto& touch : touches) delta += touch.Delta / static_cast<float>(touches.size());
    delta *= translateSpeedRate();
    Vector3 aim = m_View.m_Aim - m_View.Rotation() * Vector3(delta.x, delta.y, 0);
    m_View.m_Aim = {std::clamp(aim.x, -5.0f, 5.0f), std::clamp(aim.y, 0.5f, 5.0f), std::clamp(aim.z, -5.0f, 5.0f)};

    Vector2 fingers = touches[1].Position - touches[0].Position;
    if (fingers.Length() > 0)
        m_View.m_Distance = std::clamp(m_View.m_Distance * m_PrevFingerDistance.Length() / fingers.Length(), 0.1f, 7.0f);
    m_PrevFingerDistance = fingers;
    UpdateTransform();
}
float DioramaEditCamera::rotateSpeedRate() const { return Time::UnscaledDeltaTime() * 10; }
float DioramaEditCamera::translateSpeedRate() const { return Time::UnscaledDeltaTime() * m_Distance / 3.5f * 0.3f; }

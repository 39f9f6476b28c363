#include "battle/flow/BattleCamera.h"

#include "core/CommonUtil.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Input.h"

using engine::Input;
using engine::Quaternion;
using engine::Time;
using engine::Vector2;
using engine::Vector3;

DESCRIBE(BattleCamera) {
    FIELD(m_ParamDefault);
    FIELD(m_ParamTopView);
    FIELD(m_ParamCloseup);
}

// How far the yaw is turned on a screen that stands upright.
static float UprightYaw() {
    auto o = engine::Device::Orientation();
    return o == engine::ScreenOrientation::Portrait ? 90.0f : o == engine::ScreenOrientation::PortraitUpsideDown ? -90.0f : 0.0f;
}

void BattleCamera::OnCreate() {
    m_Camera = Get<engine::Camera>();
    m_DefaultRotate = m_Rotate = Place().EulerAngles();
    m_Distance = GetDistance(m_ParamDefault, false);
    m_Aim = m_ParamDefault.LookAt;
    UpdateTransform();
    for (auto mode : {eControlMode::QuarterView, eControlMode::TopView}) m_State.Add(mode, [this] { State_Overview(); });
    for (auto mode : {eControlMode::Closeup, eControlMode::CloseupEnemy}) m_State.Add(mode, [this] { State_Closeup(); });
    m_State.Set(eControlMode::QuarterView);
}

// ---- What it looks at ------------------------------------------------------------------------------

const BattleCameraParam& BattleCamera::ParamOf(eControlMode mode) const {
    return mode == eControlMode::QuarterView ? m_ParamDefault : mode == eControlMode::TopView ? m_ParamTopView : m_ParamCloseup;
}
// In four steps; the two near ones are the same for all stages.
float BattleCamera::GetDistance(const BattleCameraParam& param, bool isCloseup) const {
    int step = isCloseup ? 2 : m_DistanceIdx;
    if (ControlMode() == eControlMode::TopView)
        return param.DistanceMin + (param.DistanceMax - param.DistanceMin) * static_cast<float>(step) / 3;
    return step == 0 ? 12 : step == 1 ? 25 : step == 2 ? param.Distance : param.DistanceMax;
}

void BattleCamera::ChangeControlMode(eControlMode mode, const SceneRef& focusObj) {
    m_CloseupObj = focusObj;
    auto& param = ParamOf(mode);
    m_ParamCurrent = &param;
    if (mode == eControlMode::QuarterView || mode == eControlMode::TopView) {
        m_Aim = param.LookAt;
        m_Distance = GetDistance(param, false);
        m_Rotate = mode == eControlMode::QuarterView ? m_DefaultRotate : param.Rotate;
        if (mode == eControlMode::TopView) m_Move.time = -1;
    } else {
        if (focusObj) m_PrevCloseupPos = m_Aim = focusObj->Place().Position();
        m_Aim += param.LookAt;
        m_DistanceIdx = 2;
        m_Distance = GetDistance(param, true);
        if (focusObj) m_Rotate = focusObj->Place().EulerAngles();
        m_Rotate += Vector3(param.Rotate.x, param.Rotate.y * (mode == eControlMode::Closeup ? -1.0f : 180.0f), param.Rotate.z);
        m_Rotate.y -= UprightYaw();
    }
    if (mode != ControlMode()) m_Move.time = -1;
    m_State.Set(mode);
    UpdateTransform();
}

void BattleCamera::ChangeFocusPos(const Vector3& focusPos, bool isFirst) {
    m_AimBase = m_Aim;
    m_MoveOffset = focusPos - m_Aim + m_ParamCurrent->LookAt;
    m_RotateXBase = m_Rotate.x;
    m_RotateXLen = 0;
    if (ControlMode() == eControlMode::QuarterView) {
        m_MoveOffset += Level(Place().Up()) * 1.8f;  // it stands below the middle of the screen
        m_RotateXLen = 50 - m_Rotate.x;
    } else if (IsCloseup() && m_CloseupObj) {
        m_PrevCloseupPos = m_CloseupObj->Place().Position();
    }
    if (isFirst) m_DistanceIdx = 1;
    m_DistanceBase = m_Distance;
    m_DistanceLen = GetDistance(*m_ParamCurrent, false) - m_Distance;
    m_Move = {0, 0.5f};
}
void BattleCamera::ChangeFocusChr(const SceneRef& focusObj, bool isFirst) {
    if (!focusObj) return;
    if (ControlMode() == eControlMode::TopView) {
        m_Move.time = -1;  // it sees everybody
        return;
    }
    auto pos = focusObj->Place().Position();
    if (IsCloseup()) {
        m_Aim = pos + m_ParamCurrent->LookAt;
        m_Move.time = -1;
    } else {
        ChangeFocusPos(pos, isFirst);
    }
    m_PrevCloseupPos = pos;
    m_CloseupObj = focusObj;
    UpdateTransform();
}
void BattleCamera::StartRotateY() {
    if (m_TurnY.IsOn()) return;
    m_RotateYBase = m_Rotate.y;
    m_TurnY = {0, 0.3f};
}
void BattleCamera::ChangeDistance(int distanceIdx) {
    m_DistanceIdx = distanceIdx;
    m_AimBase = m_Aim;
    m_MoveOffset = {};
    m_RotateXBase = m_Rotate.x;
    m_RotateXLen = 0;
    m_DistanceBase = m_Distance;
    m_DistanceLen = GetDistance(*m_ParamCurrent, false) - m_Distance;
    m_Move = {0, 0.2f};
}
void BattleCamera::ResetDefault() {
    m_ParamCurrent = &m_ParamDefault;
    m_Rotate = m_DefaultRotate;
    m_Distance = GetDistance(m_ParamDefault, false);
    m_Aim = m_ParamDefault.LookAt;
    UpdateTransform();
}
void BattleCamera::OnRestartButtonDown() {
    m_CloseupObj = nullptr;
    m_State.Set(eControlMode::QuarterView);
    ResetDefault();
}

void BattleCamera::ChangeShadowParam(eControlMode mode) { engine::RenderSettings::I().ShadowDistance = ParamOf(mode).ShadowDistance; }
engine::Rect BattleCamera::GetLetterBoxRect(float target_width, float target_height, float window_width, float window_height) {
    float a = window_width / window_height / (target_width / target_height);
    return a < 1 ? engine::Rect{0, (1 - a) / 2, 1, a} : engine::Rect{(1 - 1 / a) / 2, 0, 1 / a, 1};
}
void BattleCamera::ChangeRenderTarget(const std::shared_ptr<engine::RenderTexture>& tex, float target_width, float target_height) {
    if (!m_Camera) return;
    m_Camera->Viewport =
        tex ? GetLetterBoxRect(target_width, target_height, static_cast<float>(tex->Width), static_cast<float>(tex->Height))
            : engine::Rect{0, 0, 1, 1};
    m_Camera->TargetTexture = tex;
}

// ---- Each frame --------------------------------------------------------------------------------------

float BattleCamera::Ride::Step(float seconds) {
    time += seconds;
    float rate = std::min(time / length, 1.0f);
    if (rate >= 1) time = -1;
    return CommonUtil::GetSimpleEaseRate(CommonUtil::SimpleEase::IN, rate);
}
void BattleCamera::UpdateRides(float seconds) {
    if (m_Move.IsOn()) {
        float e = m_Move.Step(seconds);
        m_Aim = m_AimBase + m_MoveOffset * e;
        m_Distance = m_DistanceBase + m_DistanceLen * e;
        m_Rotate.x = m_RotateXBase + m_RotateXLen * e;
    }
    if (m_TurnY.IsOn()) m_Rotate.y = m_RotateYBase - 90 * m_TurnY.Step(seconds);
}
void BattleCamera::Follow() {
    if (!m_CloseupObj) return;
    auto pos = m_CloseupObj->Place().Position();
    m_Aim += pos - m_PrevCloseupPos;
    m_PrevCloseupPos = pos;
}

void BattleCamera::OnFrame() {
    if (!controlable()) Follow();
    UpdateRides(Time::DeltaTime());
    m_ControlWait = std::max(0.0f, m_ControlWait - Time::UnscaledDeltaTime());
    m_PinchWait = std::max(0.0f, m_PinchWait - Time::UnscaledDeltaTime());
    if (controlable()) UpdateTouch();
    else UpdateTransform();
}
void BattleCamera::UpdateTouch() {
    auto& touches = Input::Touches();
    if (m_PrevTouchCount == 0 || touches.empty())
        m_IsOnWidget = std::any_of(touches.begin(), touches.end(), [](auto& t) { return Input::IsOverCanvas(t.FingerId); });
    if (!m_IsOnWidget) {
        UpdateTransform();
        if (m_PrevTouchCount < 2 && touches.size() > 1) m_PrevFingers = touches[1].Position - touches[0].Position;
        m_State.Update(Time::DeltaTime());
    }
    m_PrevTouchCount = touches.size();
}

Vector3 BattleCamera::Level(const Vector3& v) const { return Vector3(v.x, 0, v.z).Normalized(); }
Vector2 BattleCamera::TouchMotion() const {
    auto& touches = Input::Touches();
    Vector2 sum;
    for (auto& t : touches) sum += t.Delta;
    return touches.empty() ? sum : sum / static_cast<float>(touches.size());
}

// Panned with one finger, nearer and farther with two.
void BattleCamera::State_Overview() {
    if (ControlMode() == eControlMode::QuarterView) Follow();
    if (m_State.Is1stUpdate()) ChangeShadowParam(ControlMode());
    if (!Input::Touches().empty()) MoveCamera();
}
void BattleCamera::MoveCamera() {
    auto& touches = Input::Touches();
    if (touches.size() == 2) {
        m_ControlWait = 0.3f;
        auto fingers = touches[1].Position - touches[0].Position;
        float ratio = fingers.Length() > 0 ? m_PrevFingers.Length() / fingers.Length() : 1;
        int step = ratio >= 1.02f ? 1 : ratio <= 0.98f ? -1 : 0, next = std::clamp(m_DistanceIdx + step, 0, 3);
        if (next != m_DistanceIdx && m_PinchWait <= 0) {
            m_PinchWait = 0.3f;
            ChangeDistance(next);
        }
        m_PrevFingers = fingers;
        return UpdateTransform();
    }
    if (m_ControlWait > 0) return;
    auto& param = *m_ParamCurrent;
    auto d = TouchMotion();
    float speed = param.Distance > 0 ? Time::UnscaledDeltaTime() * m_Distance / param.Distance * 0.4f : 0;
    // Where a unit near the edge has led it beyond them, it comes back as far as the finger moves it.
    Vector3 from = m_Aim, min = param.TransMin, max = param.TransMax;
    m_Aim += (Level(Place().Right()) * -d.x + Level(Place().Forward()) * -d.y) * speed;
    m_Aim.x = engine::Clamp(m_Aim.x, std::min(min.x, from.x), std::max(max.x, from.x));
    m_Aim.z = engine::Clamp(m_Aim.z, std::min(min.z, from.z), std::max(max.z, from.z));
    UpdateTransform();
}

// Turned around the unit with one finger, moved and brought nearer with two.
void BattleCamera::State_Closeup() {
    if (!m_CloseupObj) return;
    auto& param = *m_ParamCurrent;
    if (m_State.Is1stUpdate()) ChangeShadowParam(ControlMode());
    auto& touches = Input::Touches();
    auto d = TouchMotion();
    if (touches.size() == 1) {
        float speed = Time::UnscaledDeltaTime() * param.RotateSpeedRate;
        m_Rotate.y += d.x * speed;
        if (d.y != 0) m_Rotate.x = engine::Clamp(m_Rotate.x - d.y * speed, param.RotateMin, param.RotateMax);
    }
    Follow();
    if (touches.size() > 1) {
        float speed = param.Distance > 0 ? Time::UnscaledDeltaTime() * m_Distance / param.Distance * 0.4f : 0;
        auto at = m_CloseupObj->Place().Position() + param.LookAt;
        m_Aim -= (Level(Place().Right()) * d.x + Vector3(0, 1, 0) * d.y) * speed;
        m_Aim.x = engine::Clamp(m_Aim.x, at.x + param.TransMin.x, at.x + param.TransMax.x);
        m_Aim.y = engine::Clamp(m_Aim.y, at.y + param.TransMin.y, at.y + param.TransMax.y);
        m_Aim.z = engine::Clamp(m_Aim.z, at.z + param.TransMin.z, at.z + param.TransMax.z);
        auto fingers = touches[1].Position - touches[0].Position;
        if (fingers.Length() > 0)
            m_Distance = engine::Clamp(m_Distance * m_PrevFingers.Length() / fingers.Length(), param.DistanceMin, param.DistanceMax);
        m_PrevFingers = fingers;
    }
    UpdateTransform();
}

void BattleCamera::UpdateTransform() {
    if (!m_Camera) return;
    float upright = UprightYaw();
    auto rotation = Quaternion::Euler(m_Rotate.x, m_Rotate.y + upright, m_Rotate.z);
    Place().SetRotation(rotation);
    Place().SetPosition(m_Aim + rotation * Vector3(0, 0, -1) * m_Distance);
    m_Camera->FieldOfView = upright != 0 ? m_ParamCurrent->FOV_Portrait : m_ParamCurrent->FOV_Landscape;
}

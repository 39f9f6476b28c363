// The camera over the field. It looks at an aim from a distance, along three angles: from the side, from above, or close to a unit.
// The battle turns it to whoever acts; between that the player pans, pinches and turns it.
//
//     camera->ChangeFocusChr(unit->GetModel(), false);  // half a second's ride there; from the side it then follows the unit
#pragma once
#include "core/TState.h"
#include "engine/Scene3D.h"

struct BattleCameraParam {  // a way to look; laid down with each stage
    float FOV_Landscape = 30, FOV_Portrait = 50;
    engine::Vector3 LookAt;  // the aim; close to a unit and on rides: what is added to the target's place
    float Distance = 20, DistanceMin = 10, DistanceMax = 40;
    engine::Vector3 TransMin{-9, 0, -8}, TransMax{9, 0, 6};  // how far the aim may be moved; close to a unit: from there
    engine::Vector3 Rotate;
    float RotateMin = 5, RotateMax = 85, RotateSpeedRate = 10;
    float ShadowDistance = 150;
    FIELDS(FOV_Landscape, FOV_Portrait, LookAt, Distance, DistanceMin, DistanceMax, TransMin, TransMax, Rotate, RotateMin, RotateMax,
           RotateSpeedRate, ShadowDistance)
};

class BattleCamera : public engine::Component {
    COMPONENT(BattleCamera, engine::Component)
    using SceneRef = engine::Ref<engine::SceneObject>;
    MEMBER_ENUM(eControlMode, QuarterView = 0, TopView, Closeup, CloseupEnemy)

    Prop<bool> controlable;  // by the player
    eControlMode ControlMode() const { return m_State.GetState(); }
    bool IsCloseup() const { return ControlMode() == eControlMode::Closeup || ControlMode() == eControlMode::CloseupEnemy; }
    void ChangeControlMode(eControlMode mode, const SceneRef& focusObj = {});
    void ChangeFocusPos(const engine::Vector3& focusPos, bool isFirst);  // isFirst: from nearer
    void ChangeFocusChr(const SceneRef& focusObj, bool isFirst);
    const SceneRef& CurrentFocus() const { return m_CloseupObj; }
    bool IsControlWait() const { return m_ControlWait > 0; }  // the player's fingers are still on it
    bool IsRiding() const { return m_Move.IsOn() || m_TurnY.IsOn(); }
    void StartRotateY();  // a quarter turn
    void ChangeShadowParam(eControlMode mode);
    void ChangeRenderTarget(const std::shared_ptr<engine::RenderTexture>& tex, float target_width, float target_height);
    static engine::Rect GetLetterBoxRect(float target_width, float target_height, float window_width, float window_height);
    void ResetDefault();
    void OnRestartButtonDown();

    void OnCreate() override;
    void OnFrame() override;

    BattleCameraParam m_ParamDefault;
    BattleCameraParam m_ParamTopView{.Rotate = {85, 0, 0}};
    BattleCameraParam m_ParamCloseup{
        .LookAt = {0, 1, 0}, .Distance = 6, .TransMin = {-1, -1, -1}, .TransMax = {1, 1, 1}, .Rotate = {15, 0, 0}};

private:
    struct Ride {                        // from one value to another
        float time = -1, length = 0.5f;  // below 0: none
        bool IsOn() const { return time >= 0; }
        float Step(float seconds);  // how much of the way is done
    };
    const BattleCameraParam& ParamOf(eControlMode mode) const;
    float GetDistance(const BattleCameraParam& param, bool isCloseup) const;
    void ChangeDistance(int distanceIdx);
    void Follow();
    void UpdateRides(float seconds);
    void UpdateTouch();
    void State_Overview();
    void State_Closeup();
    void MoveCamera();
    void UpdateTransform();
    engine::Vector2 TouchMotion() const;
    engine::Vector3 Level(const engine::Vector3& v) const;  // along the ground

    TState<eControlMode> m_State;
    engine::Ref<engine::Camera> m_Camera;
    const BattleCameraParam* m_ParamCurrent = &m_ParamDefault;
    engine::Vector3 m_Rotate, m_Aim, m_DefaultRotate;
    float m_Distance = 10;
    int m_DistanceIdx = 2;  // of four
    Ride m_Move, m_TurnY;
    engine::Vector3 m_AimBase, m_MoveOffset;
    float m_DistanceBase = 0, m_DistanceLen = 0, m_RotateXBase = 0, m_RotateXLen = 0, m_RotateYBase = 0;
    float m_ControlWait = 0, m_PinchWait = 0;
    SceneRef m_CloseupObj;
    engine::Vector3 m_PrevCloseupPos;
    size_t m_PrevTouchCount = 0;
    engine::Vector2 m_PrevFingers;  // from the first finger to the second
    bool m_IsOnWidget = false;      // the touch began on one
};

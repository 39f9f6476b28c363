// The camera over the field: from the side, from above, or close to a unit. The player pans, pinches and turns it.
#pragma once
#include "core/TState.h"
#include "engine/Scene3D.h"

struct BattleCameraParam {
    engine::Vector3 LookAt, Rotate;  // where it looks, and from which side, in degrees
    float Distance = 10, FieldOfView = 60;
    FIELDS(LookAt, Rotate, Distance, FieldOfView)
};

class BattleCamera : public engine::Component {
    COMPONENT(BattleCamera, engine::Component)
    MEMBER_ENUM(eControlMode, QuarterView = 0, TopView, Closeup, CloseupEnemy, Num)

    Prop<bool> controlable{true};  // by the player
    eControlMode ControlMode() const { return m_Mode.GetState(); }
    void ChangeControlMode(eControlMode mode, const engine::Ref<engine::SceneObject>& focusObj = {});
    void ChangeFocusPos(const engine::Vector3& focusPos, bool isFirst);  // isFirst: at once
    void ChangeFocusChr(const engine::Ref<engine::SceneObject>& focusObj, bool isFirst);
    const engine::Ref<engine::SceneObject>& CurrentFocus() const { return m_CloseupObj; }
    bool IsControlWait() const;  // the player's hand is still on it
    void StartRotateY();         // a quarter turn
    void ChangeRenderTarget(const std::shared_ptr<engine::RenderTexture>& tex, float target_width, float target_height);
    void ResetDefault();
    void OnRestartButtonDown();

    void OnCreate() override;
    void OnFrame() override;

    BattleCameraParam m_ParamDefault, m_ParamTopView, m_ParamCloseup;

private:
    TState<eControlMode> m_Mode;
    engine::Ref<engine::SceneObject> m_CloseupObj;
};

// The editor's camera: one finger turns it round what it looks at, two move that and pinch the distance.
#pragma once
#include "diorama/rules/CameraRecord.h"
#include "engine/Input.h"
#include "engine/Scene3D.h"

class DioramaEditCamera : public engine::Component {
    COMPONENT(DioramaEditCamera, engine::Component)
    Prop<bool> controlable{true};  // by touches

    const Diorama::View& CurrentView() const { return m_View; }
    const engine::Ref<engine::Camera>& GetCamera() const { return m_Camera; }
    void SetFieldOfView(float degrees);
    void ApplyView(const Diorama::View& view);
    void Reset() { ApplyView({}); }
    Shared<Diorama::CameraData> CreateSaveData(u64 cameraNo);
    void ApplySaveData(const Diorama::CameraData& data) { ApplyView(Diorama::ToView(data)); }

    void ChangeFocusPos(const engine::Vector3& focusPos);  // glides there
    bool IsChangingFocusPos() const { return m_MoveTimeCur >= 0; }
    bool IsGUITouching() const;  // some finger is on a widget
    // By a pixel that a finger moves: degrees, and units of the scene.
    float rotateSpeedRate() const;
    float translateSpeedRate() const;

    void OnCreate() override;
    void OnFrame() override;

    engine::Vector3 m_DefaultLookAt;  // from a part's place to what the camera looks at
    float m_DefaultDistance = 5;

private:
    void UpdateTransform();
    void Glide();
    void Rotate(const engine::Vector2& delta);
    void Translate(const std::vector<engine::Touch>& touches);

    engine::Ref<engine::Camera> m_Camera;
    Diorama::View m_View;
    // ---- While it glides
    Diorama::View m_ViewBase;
    engine::Vector3 m_MoveOffset;
    float m_MoveLen = 0;  // of the distance
    float m_MoveTimeCur = -1;
    // ---- Touches
    float m_Distance = 5;  // by which moves are measured
    engine::Vector2 m_PrevFingerDistance;
    size_t m_PrevTouchCount = 0;
    bool m_GUITouching = false;  // these fingers began on a widget
};

// Settings that battle, models and screens read. As a component it is a panel for battle tests that changes them.
#pragma once
#include <string>

#include "engine/Describe.h"

class CharaData;

class ISystemSettingTarget;
namespace engine {
class Dropdown;
}

class SystemSetting : public engine::Component {
    COMPONENT(SystemSetting, engine::Component)
    MEMBER_ENUM(Quality, Low = 0, Middle, High, Num)
    MEMBER_ENUM(ShadowFlag, None = 0, CastNormal = 1, CastCircle = 2, Receive = 4)  // flags
    MEMBER_ENUM(Resolution3D, Default = 0, _1024x1024, _512x512)
    MEMBER_ENUM(GameMode, TurnBase = 0, AIControl)
    MEMBER_ENUM(MotionSpeedType, Random = 0, Default, Value)

    // The units of the battle (BattleRoster).
    static Shared<CharaData> GetCharaData(int idx);
    static void SetCharaData(int idx, const Shared<CharaData>& unit);

    static inline Quality GraphicQuality = Quality::Middle;
    static inline ShadowFlag m_ShadowSetting = ShadowFlag::CastNormal;
    static inline bool m_IsMarkerVisible = true, m_IsPopupUIVisible = true, m_IsTouchEffectEnable = true, m_IsFootEffect = true;
    static inline bool m_IsCutSceneSkip = false;
    static inline bool m_IsAutoMsg = false;   // story messages turn their pages themselves
    static inline bool m_IsAutoPlay = false;  // the player's units fight by themselves
    static inline bool m_IsBGM = true;
    static inline bool m_IsDebugMode = true;  // until the boot clears it
    static inline int m_FPS = 60;
    static inline MotionSpeedType m_MotionSpeedType = MotionSpeedType::Random;
    static inline float m_MotionSpeedValue = 0;
    static inline bool m_IsMoveSearchEnable = true, m_IsMoveWalkEnable = true, m_IsMoveRunEnable = true, m_IsMoveAttackEnable = true;
    static inline int m_ModelCount = 5;  // units loaded on each side
    static inline GameMode m_GameMode = GameMode::TurnBase;
    static constexpr const char* StageDataDir = "Scene/Stage/";

    // ---- The panel
    static inline bool m_IsSelfShadow = false, m_IsAttackEffect = true, m_IsAdditionalLight = false, m_IsGridDisp = false;
    static inline int m_AttackEffectType = 0, m_FootEffectType = 0;
    static inline Resolution3D m_Resolution3D = Resolution3D::Default;
    void SetTarget(ISystemSettingTarget* target);
    bool IsEnd() const { return m_IsEnd; }
    void OnCreate() override { Init(); }
    void OnChange(const std::string& control);  // the name of the control that was changed
    void OnCloseButton();
    static void UpdateShadow();

    // ---- What follows from them in a scene
    struct SceneQuality {
        ShadowFlag shadows;
        bool hasAdditionalLight;
    };
    static SceneQuality ApplyQuality(bool applyFPS);  // GraphicQuality; what it answers is left to the caller's models and lights
    static void SetupLights(const engine::Ref<engine::SceneObject>& lightSet);  // their shadows, as m_ShadowSetting says
    static void SetAdditionalLight(const engine::Ref<engine::SceneObject>& lightSet, bool isOn);

private:
    void Init();
    void SetupCharacterDropDown(const std::string& tag, int idx);
    int GetCharacterIdx(int idx) const;
    ShadowFlag GetShadowSetting() const;
    void OnFPSSelectDropdown(int value);
    void OnToggle(const std::string& control, bool on);
    void OnSelect(const std::string& control, const engine::Dropdown& list);
    void OnType(const std::string& control, const std::string& text);
    void OnShadowChange();
    template <class T>
    engine::Ref<T> Widget(const std::string& name) const;
    engine::Ref<engine::SceneObject> Control(const std::string& name) const;

    bool m_IsEnd = false;
    ISystemSettingTarget* m_Target = nullptr;
    engine::Ref<engine::SceneObject> m_SettingContent;
};

// Whom the panel tells of changes: the battle.
class ISystemSettingTarget {
public:
    virtual ~ISystemSettingTarget() = default;
    virtual void OnCloseSystemSetting() = 0;
    virtual void SetGameMode(SystemSetting::GameMode mode) = 0;
    virtual void SetAutoPlay(bool isOn) = 0;
    virtual void SetGrid(bool isOn, bool isDispOnly) = 0;
    virtual void SetTestUI(bool isOn) = 0;
    virtual void SetPopupUI(bool isOn) = 0;
    virtual void SetAdditionalLight(bool isOn) = 0;
    virtual void SetShadowSetting(SystemSetting::ShadowFlag flag) = 0;
    virtual void SetMarkerVisible(bool isOn) = 0;
    virtual void SetResolution3D(SystemSetting::Resolution3D resolution) = 0;
    virtual void OnBGMChange(bool isOn) = 0;
    virtual void OnDecideSEChange(int index) = 0;
    virtual void OnSelectSEChange(int index) = 0;
    virtual void ChangeStage(const std::string& path) = 0;
};

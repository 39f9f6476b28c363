// A canvas with four layers. A screen attaches its parts to them by name, and locks all input while it loads.
#pragma once
#include "engine/Canvas.h"
#include "engine/Graphics.h"
#include "engine/Widgets.h"

namespace UICommon {

// Fits a rectangle into the part of the screen that no notch or rounded corner covers.
class SafeAreaCtrl : public engine::Component {
    COMPONENT(SafeAreaCtrl, engine::Component)
    static constexpr float SAFE_AREA_MARGINE_X = 50, SAFE_AREA_MARGINE_Y_TOP = 50, SAFE_AREA_MARGINE_Y_BTM = 50;

    void Init();
    void ResetScreen();
    const engine::Vector2& GetSafeAreaRatioVec() const { return m_SafeAreaRatio; }
    float GetSafeAreaRatio() const { return std::max(m_SafeAreaRatio.x, m_SafeAreaRatio.y); }
    const engine::Ref<engine::Canvas>& GetCanvas() const { return ref_Canvas; }
    Prop<bool> prop_IsScaling;

    // The debug display of the raw area.
    void OnClick();
    void OnHold();
    void OnCloseParam();
    void OnToggleGizmo();

    engine::Ref<engine::Canvas> ref_Canvas;
    engine::Ref<engine::Image> ref_SafeAreaImage;
    engine::Ref<engine::Label> ref_SafeAreaSize;
    engine::Ref<engine::Toggle> ref_Toggle;

private:
    void SettingRatio(float sw, float sh);
    void VerticalScreen(const engine::Rect& area);
    void HorizonScreen(const engine::Rect& area);
    void Place(const engine::Vector2& position, const engine::Vector2& sizeDelta, float scale);
    engine::Vector2 m_SafeAreaRatio{1, 1};
    bool m_IsDisp = false;
};

class CanvasCtrl : public engine::Component {
    COMPONENT(CanvasCtrl, engine::Component)
    MEMBER_ENUM(PRIORTY_GROUP, NONE = -1, BOTTOM, NORMAL, DETAIL, TOP, NUM)

    void MediateAttach(const engine::Ref<engine::SceneObject>& obj, PRIORTY_GROUP group);
    engine::Ref<engine::SceneObject> GetPriorityObj(PRIORTY_GROUP group) const;
    void DispChange(PRIORTY_GROUP group, bool is_disp);
    void InputValid(bool is_valid);  // true locks: the blocker catches every touch
    void AddLock(int count);         // so does each lock that was added, until it is taken back (outgame/Busy.h)
    bool IsLocked() const { return m_IsInputLocked || m_LockCount > 0; }
    void AddQuestion(int count);  // the locks catch no touch while one is open (see Asking)
    const engine::Ref<SafeAreaCtrl>& GetSafeArea() const { return ref_SafeArea; }
    engine::Vector2 GetSafeAreaRatioVec() const { return ref_SafeArea ? ref_SafeArea->GetSafeAreaRatioVec() : engine::Vector2(1, 1); }
    float GetSafeAreaRatio() const { return ref_SafeArea ? ref_SafeArea->GetSafeAreaRatio() : 1; }
    engine::Ref<engine::Canvas> GetCanvas() const { return Get<engine::Canvas>(); }

    void OnCreate() override;

    engine::Ref<engine::SceneObject> ref_IpnutLock;
    List<engine::Ref<engine::SceneObject>> ref_PriorityList;  // by PRIORTY_GROUP, the last one on top
    engine::Ref<SafeAreaCtrl> ref_SafeArea;

private:
    void ShowLock();
    bool m_IsInputLocked = false;
    int m_LockCount = 0, m_QuestionCount = 0;
};

// While one lives, a window can be answered although its canvas is locked. It covers what lies below it by itself.
class Asking {
public:
    explicit Asking(const engine::Ref<engine::SceneObject>& window) : m_Canvas(window->GetAbove<CanvasCtrl>()) { Add(1); }
    Asking(const Asking&) = delete;
    Asking& operator=(const Asking&) = delete;
    ~Asking() { Add(-1); }

private:
    void Add(int count) {
        if (m_Canvas) m_Canvas->AddQuestion(count);
    }
    engine::Ref<CanvasCtrl> m_Canvas;
};

// On a full-screen element inside the safe area: it covers the whole canvas all the same.
class UIFitScreen : public engine::Component {
    COMPONENT(UIFitScreen, engine::Component)
    void OnStart() override;
    engine::Ref<engine::SceneObject> ref_TragetRtf;
};

}  // namespace UICommon

// The games themselves, each on a template of its own.
#pragma once
#include "assets/SimpleComponent.h"
#include "battle/minigame/GRXQTE.h"
#include "engine/Graphics.h"
#include "engine/Widgets.h"

class CutSceneSound;

// ---- What they share
class GRXQTE_TimeCount : public engine::Component {  // the seconds that are left
    COMPONENT(GRXQTE_TimeCount, engine::Component)
    void SetNumber(int number);
    void SetVisible(bool isVisible);
    engine::Ref<engine::Label> m_Target;
};
class GRXQTE_Guide : public engine::Component {  // that the screen is to be tapped
    COMPONENT(GRXQTE_Guide, engine::Component)
    MEMBER_ENUM(KIND, SPEED = 0, ATTACK, NUM)
    void Init(KIND kind);
    void StartHitEffect();
    List<engine::Ref<engine::SceneObject>> m_Guides;
    engine::Ref<engine::SceneObject> m_BG, m_HitEffect;
};

class GRXQTE_SeqBase : public engine::Component {
    COMPONENT(GRXQTE_SeqBase, engine::Component)
    using DIFFICULTY = GRXQTE_Main::DIFFICULTY;
    using KaijuRef = engine::Ref<KaijuModel>;
    enum class SE { COMMAND_PUSH, SPEED_PUSH, SUUJI, ATTACK_BUTUKARI, ATTACK_OSIAI, ATTACK_HAJIKU, SPEED_MAX, MONSLOAD, WAZACARD, SIPPAI };
    virtual void Init(DIFFICULTY difficulty, const engine::Ref<CutSceneSound>& sound, const KaijuRef& chr1p, const KaijuRef& chr2p);
    virtual engine::Wait<PlayerSide> Playing() = 0;
    engine::Ref<GRXQTE_TimeCount> m_TimeCount;

protected:
    static constexpr float MAX_TIME_SEC = 5;
    static float DeltaTime();                     // of the clock that keeps its pace, unless the computer plays alone
    static engine::Routine Pause(float seconds);  // of that clock
    static bool IsTapped();                       // in this frame
    engine::Routine ShowGuide(GRXQTE_Guide::KIND kind);
    bool UpdateTime();  // true: it is over
    void PlaySound(SE se) const;
    void StopSound(SE se) const;
    void PlayAnim(const char* state);

    DIFFICULTY m_Difficulty{};
    engine::Ref<CutSceneSound> m_Sound;
    std::shared_ptr<SimpleComponent<GRXQTE_Guide>> m_Guide;
    float m_Time = MAX_TIME_SEC;
};

// ---- Each stops a gauge that moves by itself, as high as possible.
class GRXQTE_SpeedGauge : public engine::Component {
    COMPONENT(GRXQTE_SpeedGauge, engine::Component)
    MEMBER_ENUM(GAUGE_TYPE, MONSTER = 0, ALIEN, KESTRO, NUM)
    static GAUGE_TYPE SelectGaugeType(const engine::Ref<KaijuModel>& kj);
    void Init(const engine::Ref<KaijuModel>& kj);
    void UpdateValue(float dt);
    void Decide();  // stops it
    void Win();
    float Value() const { return m_Value; }  // 0 to 1
    void Value(float value);
    bool IsDecided() const { return m_IsDecided; }
    bool IsMax() const { return m_Value >= 1; }

    engine::Ref<engine::Image> m_Gauge;
    engine::Ref<engine::Label> m_TargetNum;
    engine::Ref<engine::SceneObject> m_MaxDisp, m_ResultTop;
    List<engine::Ref<engine::SceneObject>> m_Frames;  // by GAUGE_TYPE

private:
    GAUGE_TYPE m_GaugeType{};
    float m_Value = 0, m_acc = 0;
    bool m_IsDecided = false;
};
class GRXQTE_SpeedBattle : public GRXQTE_SeqBase {
    COMPONENT(GRXQTE_SpeedBattle, GRXQTE_SeqBase)
    void Init(DIFFICULTY difficulty, const engine::Ref<CutSceneSound>& sound, const KaijuRef& chr1p, const KaijuRef& chr2p) override;
    engine::Wait<PlayerSide> Playing() override;
    engine::Ref<GRXQTE_SpeedGauge> m_Gauge1P, m_Gauge2P;

private:
    bool UpdatePush(float curTime, float curRate, float& elapsed) const;  // the computer stops its gauge now
    void Stop(GRXQTE_SpeedGauge& gauge);
};

// ---- Each taps as fast as he can.
class GRXQTE_AttackBattle : public GRXQTE_SeqBase {
    COMPONENT(GRXQTE_AttackBattle, GRXQTE_SeqBase)
    engine::Wait<PlayerSide> Playing() override;
    engine::Ref<engine::Label> m_Points1P, m_Points2P;
    engine::Ref<engine::Image> m_AttackGauge;  // how much of all points are the player's

private:
    struct Tapper {  // the computer
        float elapsed = 0, blank;
    };
    float GetNextBlank() const;
    int UpdatePush(Tapper& tapper) const;  // the points of this frame
    void UpdateValue();
    int m_Count1p = 1, m_Count2p = 1;
};

// ---- Four colours each, chosen in secret: a pair of two colours is the player's, one of the same colour his opponent's.
class GRXQTE_CommandLamp : public engine::Component {
    COMPONENT(GRXQTE_CommandLamp, engine::Component)
    MEMBER_ENUM(BUTTON_COLOR, Red = 0, Green, Blue, Undecided, Num)
    void Set(BUTTON_COLOR color);
    void Reveal(bool isSuccess);
    BUTTON_COLOR Result() const { return m_Result; }
    engine::Ref<engine::Label> m_Text;
    engine::Ref<engine::Image> m_Image;

private:
    void UpdateDisp(const char* text, const engine::Color& color);
    BUTTON_COLOR m_Result = BUTTON_COLOR::Undecided;
};
class GRXQTE_CommandBattle : public GRXQTE_SeqBase {
    COMPONENT(GRXQTE_CommandBattle, GRXQTE_SeqBase)
    using BUTTON_COLOR = GRXQTE_CommandLamp::BUTTON_COLOR;
    static constexpr size_t LAMP_NUM = 4;
    engine::Wait<PlayerSide> Playing() override;
    void OnCreate() override;
    List<engine::Ref<GRXQTE_CommandLamp>> m_Lamp1P, m_Lamp2P;
    List<engine::Ref<engine::Button>> m_Buttons;  // by BUTTON_COLOR
    engine::Ref<engine::Label> m_TextTime;

private:
    void SetVisivle(bool isVisible);
    void Enter(BUTTON_COLOR color);
    size_t m_Count1P = 0, m_Count2P = 0;
    bool m_IsEnableInput = false;
};

// Values that commands move over some time. Whoever owns an updater steps it once a frame, for good: after its end it holds its
// end value, and of two on one value the later one wins.
#pragma once
#include "core/CommonUtil.h"
#include "engine/Math.h"
#include "engine/OrderedMap.h"
#include "engine/SceneObject.h"

namespace CommandScript::CommonUpdater {

using SceneRef = engine::Ref<engine::SceneObject>;
using CommonUtil::SimpleEase;

class FuncBase {
public:
    virtual ~FuncBase() = default;
    virtual bool OnUpdate() = 0;  // true: at its end
};

// From one value to another; vectors go component by component.
template <class T>
class Lerp {
public:
    Lerp() = default;
    Lerp(const T& start, const T& end, float moveTime, SimpleEase easeMode)
        : m_Start(start), m_End(end), m_Cur(start), m_EaseMode(easeMode), m_TimeEnd(moveTime) {}
    bool Update(float seconds) {
        m_TimeCur += seconds;
        m_IsEnd = m_TimeCur >= m_TimeEnd;
        if (m_IsEnd) m_TimeCur = m_TimeEnd;
        float rate = m_TimeEnd > 0 ? engine::Clamp01(CommonUtil::GetSimpleEaseRate(m_EaseMode, m_TimeCur, m_TimeEnd)) : 1;
        m_Cur = m_IsEnd ? m_End : m_Start + (m_End - m_Start) * rate;
        return m_IsEnd;
    }
    bool IsEnd() const { return m_IsEnd; }
    const T& GetCurrent() const { return m_Cur; }

private:
    T m_Start{}, m_End{}, m_Cur{};
    SimpleEase m_EaseMode = SimpleEase::LINEAR;
    float m_TimeCur = 0, m_TimeEnd = 0;
    bool m_IsEnd = false;
};
using LerpFloat = Lerp<float>;
using LerpVector = Lerp<engine::Vector3>;

// Named values, each on its own way. One added again starts anew.
class ChangeValues : public FuncBase {
public:
    void Add(const std::string& key, float srcValue, float dstValue, float changeTime, SimpleEase easeMode);
    const OrderedMap<std::string, LerpFloat>& GetValues() const { return m_Values; }
    bool OnUpdate() override;

private:
    OrderedMap<std::string, LerpFloat> m_Values;
};

class MovePos : public FuncBase {
public:
    MovePos(const SceneRef& target, const engine::Vector3& dstPos, float moveTime, SimpleEase easeMode);
    bool OnUpdate() override;

private:
    SceneRef m_Target;
    LerpVector m_LerpVector;
};
class Rotate : public FuncBase {  // angle by angle, not the shorter way
public:
    Rotate(const SceneRef& target, const engine::Vector3& dstRot, float moveTime, SimpleEase easeMode);
    bool OnUpdate() override;

private:
    SceneRef m_Target;
    LerpVector m_LerpVector;
};

class ColorAnim : public FuncBase {
public:
    ColorAnim(const engine::Color& src, const engine::Color& dst, float timeLen, SimpleEase easeMode);
    bool OnUpdate() override;
    bool IsEnd() const { return m_Rate.IsEnd(); }
    const engine::Color& GetCurrent() const { return m_ColorCur; }

private:
    engine::Color m_ColorCur, m_ColorSrc, m_ColorDst;
    LerpFloat m_Rate;
};

}  // namespace CommandScript::CommonUpdater

#include "script/CommonUpdater.h"

#include "engine/Clock.h"

namespace CommandScript::CommonUpdater {

static float FrameTime() { return engine::Time::DeltaTime(); }

void ChangeValues::Add(const std::string& key, float srcValue, float dstValue, float changeTime, SimpleEase easeMode) {
    m_Values.Set(key, LerpFloat(srcValue, dstValue, changeTime, easeMode));
}
bool ChangeValues::OnUpdate() {
    bool isEnd = true;
    for (auto& [name, value] : m_Values) isEnd = value.Update(FrameTime()) && isEnd;
    return isEnd;
}

MovePos::MovePos(const SceneRef& target, const engine::Vector3& dstPos, float moveTime, SimpleEase easeMode)
    : m_Target(target), m_LerpVector(target ? target->Place().Position() : engine::Vector3(), dstPos, moveTime, easeMode) {}
bool MovePos::OnUpdate() {
    if (!m_Target) return true;
    m_LerpVector.Update(FrameTime());
    m_Target->Place().SetPosition(m_LerpVector.GetCurrent());
    return m_LerpVector.IsEnd();
}

Rotate::Rotate(const SceneRef& target, const engine::Vector3& dstRot, float moveTime, SimpleEase easeMode)
    : m_Target(target), m_LerpVector(target ? target->Place().EulerAngles() : engine::Vector3(), dstRot, moveTime, easeMode) {}
bool Rotate::OnUpdate() {
    if (!m_Target) return true;
    m_LerpVector.Update(FrameTime());
    m_Target->Place().SetEulerAngles(m_LerpVector.GetCurrent());
    return m_LerpVector.IsEnd();
}

ColorAnim::ColorAnim(const engine::Color& src, const engine::Color& dst, float timeLen, SimpleEase easeMode)
    : m_ColorCur(src), m_ColorSrc(src), m_ColorDst(dst), m_Rate(0, 1, timeLen, easeMode) {}
bool ColorAnim::OnUpdate() {
    m_Rate.Update(FrameTime());
    m_ColorCur = CommonUtil::MixColor(m_ColorSrc, m_ColorDst, m_Rate.GetCurrent());
    return m_Rate.IsEnd();
}

}  // namespace CommandScript::CommonUpdater

#include "units/CharaExpGaugeAnim.h"

#include "core/GameUtil.h"
#include "masterdata/DBCharaParam.h"
#include "units/CharaData.h"

static u64 NeedFor(int level, Rarity rarity) { return GameUtil::I()->GetNeedCharaExp(level, rarity); }

void CharaExpGaugeAnim::Init(const CharaData& chr, u64 addExp, float animTimeRange) {
    m_Rarity = chr.Rarity();
    m_StartLevel = m_EndLevel = chr.Level();
    m_AnimTimeRange = animTimeRange;
    m_LevelChangeWait = 0;
    m_RestExp = chr.Exp() + addExp;
    for (u64 need; (need = NeedFor(m_EndLevel + 1, m_Rarity)) > 0 && m_RestExp >= need; ++m_EndLevel) m_RestExp -= need;
    u64 next = NeedFor(m_StartLevel + 1, m_Rarity);
    if (NeedFor(m_EndLevel + 1, m_Rarity) == 0) m_RestExp = 0;  // the highest level keeps nothing
    auto shareOf = [&](u64 goal) { return goal > 0 ? static_cast<float>(chr.Exp()) / static_cast<float>(goal) : 0; };
    m_CurProgress = {m_StartLevel, next - std::min(next, chr.Exp()), shareOf(next)};
    // It goes on from where the gauge stands, to the level's end or to what is left.
    m_AnimTimeCur = m_AnimTimeRange * shareOf(m_StartLevel < m_EndLevel ? next : m_RestExp);
    m_IsFinished = next == 0;
}
void CharaExpGaugeAnim::UpdateValue(float rate) {
    u64 next = NeedFor(m_CurProgress.Level + 1, m_Rarity);
    if (next == 0) {
        m_CurProgress.ExpRate = 0;
        m_CurProgress.LastExp = 0;
        return;
    }
    u64 goal = m_CurProgress.Level == m_EndLevel ? m_RestExp : next;
    m_CurProgress.ExpRate = rate * static_cast<float>(goal) / static_cast<float>(next);
    m_CurProgress.LastExp = next - static_cast<u64>(rate * 100) * goal / 100;
}
void CharaExpGaugeAnim::UpdateProgress(float seconds) {
    if (m_IsFinished || (m_LevelChangeWait > 0 && m_LevelChangeWait--)) return;
    m_AnimTimeCur += seconds;
    if (m_AnimTimeCur < m_AnimTimeRange) return UpdateValue(m_AnimTimeCur / m_AnimTimeRange);
    m_AnimTimeCur = 0;
    if (m_CurProgress.Level == m_EndLevel) return SkipProgress();
    ++m_CurProgress.Level;
    m_LevelChangeWait = 2;
    UpdateValue(0);
}
void CharaExpGaugeAnim::SkipProgress() {
    m_IsFinished = true;
    m_CurProgress.Level = m_EndLevel;
    UpdateValue(1);
}

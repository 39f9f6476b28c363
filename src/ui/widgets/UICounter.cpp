#include "ui/widgets/UICounter.h"

#include "masterdata/GameDataMgr.h"

namespace UICommon {

DESCRIBE(UICounter) {
    FIELD(ref_PlusBtn).Each<ButtonEx>();
    FIELD(ref_MinusBtn).Each<ButtonEx>();
    FIELD(ref_Count);
    FIELD(ref_BoostText);
    FIELD(ref_BoostLock).Covers().Hidden();
    METHOD(OnClickPlus).On("OnClick", "ref_PlusBtn");
    METHOD(OnClickMinus).On("OnClick", "ref_MinusBtn");
    METHOD(OnRepeatPlus).On("m_OnRepeat", "ref_PlusBtn");
    METHOD(OnRepeatMinus).On("m_OnRepeat", "ref_MinusBtn");
}

int UICounter::Data::GetLimitCount() const {
    if (m_NeedValue < 1) return 0;
    int cap = LowInt(GameDataMgr::I()->GetDBConstVlaue(m_ConstCategory));
    if (m_IsRoundPlayCount) return cap;
    return std::min(cap, ToInt(static_cast<float>(m_PossibleValue) / static_cast<float>(m_NeedValue)));
}
void UICounter::Data::UpdateCostCount() {
    if (m_IsUpdateLimitCount) m_LimitCount = GetLimitCount();
    m_PlayCount = std::max(1, std::min(m_PlayCount, m_LimitCount));
    m_UseValue = m_PlayCount * m_NeedValue;
}

void UICounter::SetData(const Shared<Data>& data) {
    if (!data) return Log::Info("設定するデータがnull");
    m_Data = data;
    m_Data->m_PlayCount = std::max(1, m_Data->m_PlayCount);
    ForceDispUpdate();
}
void UICounter::ForceDispUpdate() {
    if (!m_Data) return;
    m_IsUpdateCounter = m_Data->m_IsEntered = true;
    Write(ref_BoostText, m_Data->m_Text);
    Show(ref_BoostLock, !m_Data->m_IsValid);
}

void UICounter::DispUpdate() {
    if (!m_Data) return;
    m_Data->UpdateCostCount();
    if (!m_IsUpdateCounter) return;
    SetButtonEnableMinus(m_Data->m_IsValid && !m_Data->IsMinCount());
    SetButtonEnablePlus(m_Data->m_IsValid && !m_Data->IsExceedCount());
    Write(ref_Count, m_Data->m_PlayCount);
}
void UICounter::SetButtonEnablePlus(bool flag) {
    if (ref_PlusBtn) ref_PlusBtn->SetEnable(flag);
}
void UICounter::SetButtonEnableMinus(bool flag) {
    if (ref_MinusBtn) ref_MinusBtn->SetEnable(flag);
}

void UICounter::Step(int by, bool isRepeat) {
    if (!m_Data || !m_Data->m_IsValid) return;
    if (by > 0 ? !m_Data->IsExceedCount() : !m_Data->IsMinCount()) {
        m_Data->m_PlayCount += by;
        PlaySE(SYSTEM_SE::SELECT);
        m_IsRepeat |= isRepeat;
    }
    m_IsUpdateCounter = m_Data->m_IsEntered = true;
}

void UICounter::OnEnable() {
    m_IsUpdateCounter = true;
    DispUpdate();
}
// A step while a button is held is told in the next frame too.
void UICounter::OnLateFrame() {
    if (!std::exchange(m_IsRepeat, false)) {
        m_IsUpdateCounter = false;
        if (m_Data) m_Data->m_IsEntered = false;
    }
}

}  // namespace UICommon

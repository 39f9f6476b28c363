#include "ui/widgets/CaptionCtrl.h"

#include "engine/Clock.h"
#include "engine/TextUtil.h"

namespace TextUtil {

// ---- CaptionCtrl

DESCRIBE(CaptionCtrl) {
    d.Needs<CaptionCtrlModify>();
    FIELD(m_UpdateSec);
    FIELD(m_UpdateCount);
}

bool CaptionCtrl::Init() {
    if (!m_TargetTextUI) m_TargetTextUI = Get<engine::Label>();
    if (!m_TargetTextUI) {
        Log::Error("Text が同一階層にアタッチされていません。", Owner().Name);
        return false;
    }
    if (!m_Modify) m_Modify = Get<CaptionCtrlModify>();
    if (!m_Modify) Log::Error("CaptionCtrlModify が同一階層にアタッチされていません。", Owner().Name);
    return bool(m_Modify);
}

void CaptionCtrl::StartCaption(const std::string& inputText) {
    if (!Init()) return;
    m_InputText = m_TargetTextUI->Text = inputText;
    m_Modify->Init(inputText, m_UpdateSec, m_UpdateCount);
}
bool CaptionCtrl::IsFinished() const { return !m_Modify || m_Modify->IsEnd(); }
bool CaptionCtrl::CheckFinished(bool forceFinish) {
    bool isEnd = IsFinished();
    if (!isEnd && forceFinish) m_Modify->SetCharacterCount(static_cast<int>(engine::Utf16Length(m_InputText)));
    return isEnd;
}
void CaptionCtrl::OnFrame() {
    if (!IsFinished()) m_TargetTextUI->MarkDirty();
}

// ---- CaptionCtrlModify

DESCRIBE(CaptionCtrlModify) {}

void CaptionCtrlModify::Init(const std::string& targetString, float updateSec, int updateCount) {
    m_TargetString = engine::ToUtf16(targetString);
    m_UpdateSec = updateSec;
    m_UpdateCount = updateCount;
    m_CurrentCount = 0;
    m_Time = 0;
    m_IsEnd = false;
    SkipTag();
}

// Goes on to a tag's end, unless that is the end of the text.
void CaptionCtrlModify::SkipTag() {
    auto at = static_cast<size_t>(m_CurrentCount);
    if (at >= m_TargetString.size() || m_TargetString[at] != u'<') return;
    size_t end = m_TargetString.find(u'>', at);
    if (end != m_TargetString.npos && end + 1 < m_TargetString.size()) m_CurrentCount = static_cast<int>(end);
}

int CaptionCtrlModify::ModifyVertices(int count) {
    int shown = m_CurrentCount * VerticesPerUnit;
    if (shown >= count) {
        m_IsEnd = true;
        return count;
    }
    m_Time += engine::Time::DeltaTime();
    if (m_Time >= m_UpdateSec) {
        for (int i = 0; i < m_UpdateCount; ++i) {
            ++m_CurrentCount;
            SkipTag();
        }
        m_Time = 0;
    }
    return shown;
}

}  // namespace TextUtil

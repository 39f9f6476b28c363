// Types a text out, character by character; tags never show half typed.
#pragma once
#include "engine/Graphics.h"

namespace TextUtil {

class CaptionCtrlModify;

class CaptionCtrl : public engine::Component {
    COMPONENT(CaptionCtrl, engine::Component)
    void StartCaption(const std::string& inputText);
    bool IsFinished() const;
    bool CheckFinished(bool forceFinish);  // whether it had ended; when not, forceFinish makes it end in this frame
    bool Init();
    void OnCreate() override { Init(); }
    void OnFrame() override;

    float m_UpdateSec = 0.05f;  // between two steps
    int m_UpdateCount = 1;      // characters in a step

private:
    engine::Ref<engine::Label> m_TargetTextUI;
    engine::Ref<CaptionCtrlModify> m_Modify;
    std::string m_InputText;
};

// Cuts the text of the label on the same object.
class CaptionCtrlModify : public engine::TextModifier {
    COMPONENT(CaptionCtrlModify, engine::TextModifier)
    void Init(const std::string& targetString, float updateSec, int updateCount);
    bool IsEnd() const { return m_IsEnd; }
    void SetCharacterCount(int new_count) { m_CurrentCount = new_count; }
    void SkipTag();
    int ModifyVertices(int count) override;

private:
    std::u16string m_TargetString;  // in the units that the label counts
    int m_CurrentCount = 0, m_UpdateCount = 1;
    float m_Time = 0, m_UpdateSec = 0.05f;
    bool m_IsEnd = false;
};

}  // namespace TextUtil

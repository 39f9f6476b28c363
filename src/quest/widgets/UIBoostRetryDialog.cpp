#include "quest/widgets/UIBoostRetryDialog.h"

#include "core/Global.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "masterdata/enums/QuestKind.h"
#include "net/Server.h"
#include "quest/rules/Entry.h"
#include "units/QuestParam.h"

namespace UICommon {

DESCRIBE(UIBoostRetryDialog) {
    FIELD(ref_UICounter);
    FIELD(ref_UICostVitalText);
    FIELD(ref_UICostValue);
    FIELD(ref_UIVitalText);
    FIELD(ref_UIBeforeValue);
    FIELD(ref_UIAfterValue);
}

void UIBoostRetryDialog::SetupData(const QuestParam& quest_param, int play_count) {
    if (!ref_UICounter) return;
    m_UserVitality = User::UserParam::I()->UserVitality();
    m_QuestKind = static_cast<QuestKind>(quest_param.m_QuestKind);
    m_Data = Shared<UICounter::Data>::Make();
    m_Data->m_PlayCount = play_count;
    m_Data->m_ConstCategory = ConstCategory::BoostRateLimit;
    m_Data->m_IsValid = m_Data->m_IsRoundPlayCount = true;

    std::string label = Global::CostType_Number;
    auto events = User::UserParam::I()->GetQuestEventDataList(m_QuestKind);
    m_Data->m_NeedValue = Quest::NeedValue(quest_param, Quest::RunningBonuses(events, 0, Server::Now()));
    if (m_QuestKind == QuestKind::Dna) m_Data->m_PossibleValue = static_cast<int>(m_UserVitality.m_DnaQuestCount);
    else if (m_QuestKind == QuestKind::Factor) m_Data->m_PossibleValue = static_cast<int>(m_UserVitality.m_FactorQuestCount);
    else {
        label = Global::CostType_Stamina;
        m_Data->m_PossibleValue = static_cast<int>(m_UserVitality.GetaAssumedRecoveredStamina());
    }
    Write(ref_UICostVitalText, "消費" + label);
    Write(ref_UIVitalText, label);
    m_Data->m_Text = label + "\nブースト";

    auto headline = GameDataMgr::I()->GetDBQuestHeadlineList().GetHeadlineByQuestID(quest_param.m_QuestID);
    bool isBoost = headline && headline->m_IsBoost;
    if (isBoost) m_Data->m_IsValid = IsAllCleared(quest_param);
    ref_UICounter->SetData(m_Data);
    DispUpdate();
    ref_UICounter->Owner().SetActive(isBoost);
}

void UIBoostRetryDialog::OnFrame() {
    UISimpleDialog::OnFrame();
    DispUpdate();
}

void UIBoostRetryDialog::DispUpdate() {
    if (!IsEnteredBoostCounter()) return;
    ref_UICounter->DispUpdate();
    if (m_QuestKind == QuestKind::Factor) SetInteractable(BTN_KIND::YES, IsCanRetry());
    Write(ref_UICostValue, m_Data->m_UseValue);
    Write(ref_UIBeforeValue, m_Data->m_PossibleValue);
    if (!ref_UIAfterValue) return;
    ref_UIAfterValue->SetText(std::to_string(m_Data->m_PossibleValue - m_Data->m_UseValue));
    ref_UIAfterValue->ChangeColor(IsCanRetry() ? UITextCtrl::TEXT_COLOR::DEFAULT : UITextCtrl::TEXT_COLOR::RED);
}

bool UIBoostRetryDialog::IsAllCleared(const QuestParam& quest_param) {
    auto& achieved = User::UserParam::I()->GetAchievedQuestChallengeId();
    return Quest::AreAllAchieved(quest_param, {achieved[0] != 0, achieved[1] != 0, achieved[2] != 0});
}

}  // namespace UICommon

// A quest's template: its record, who appears where, and what the enemies are. Everything that the battle changes
// is a copy of its own.
#pragma once
#include "engine/Describe.h"
#include "units/QuestChara.h"
#include "units/QuestParam.h"

class QuestParamPfb : public engine::Component {
    COMPONENT(QuestParamPfb, engine::Component)
    using DropItem = QuestDropItem;

    void Init(bool isRestore);  // once, before anything else; isRestore: the drops come from the battle-resume record

    bool IsPlayable() const { return !m_Param.empty() && !m_Param[0].m_StagePath.empty(); }
    const QuestParam& GetElem(int idx) const { return m_Param.at(static_cast<size_t>(idx)); }
    u64 QuestID() const { return GetElem(0).m_QuestID; }
    int QuestKind() const { return GetElem(0).m_QuestKind; }
    const std::string& TitleTextWithLF() const { return GetElem(0).m_Name; }
    std::string TitleTextWithoutLF() const;
    Prop<std::string> CategoryName, WinConditionText, LoseConditionText;
    std::string GetChallengeText(int index) const;

    const std::vector<QuestPop>& GetQuestPopList() const { return m_PopInfoCopy; }    // cells count from 0
    const std::vector<QuestPop>& GetOrgQuestPopList() const { return m_PopInfoOrg; }  // as stored: from 1
    Shared<QuestChara> GetChara(u64 specID) const;
    std::vector<DropItem> GetDropItemList(u64 enemyId) const;

private:
    void CreateConditionText();
    static std::vector<DropItem> CreateDropItemList();

    std::vector<QuestParam> m_Param;
    std::vector<QuestPop> m_PopInfoOrg, m_PopInfoCopy;
    std::vector<QuestChara> m_CharaSpecs;
    std::vector<DropItem> m_DropItemlist;
};

// Starts battles: it loads the quest's template, fills the roster and changes to the battle scene. What it holds about a
// battle is valid until the next one starts.
#pragma once
#include "core/SingletonMonoBehaviour.h"
#include "units/BattleMode.h"

class QuestParamPfb;

class QuestParamLoader : public SingletonMonoBehaviour<QuestParamLoader> {
    COMPONENT(QuestParamLoader, engine::Component)
    using eBattleMode = ::eBattleMode;

    static std::string GetQuestIDString(u64 questID) { return PadLeft(questID, 11); }
    static std::string GetQuestFilePath(u64 questID) { return "DB/Quest/pfb_qst_" + GetQuestIDString(questID); }
    // A new instance of a template that ships with the game, or none.
    static engine::Ref<QuestParamPfb> DebugLoadQuestFile(u64 questID);

    void ChangeSceneByID(u64 questID);
    void ChangeSceneByRestore();  // the battle of the battle-resume record

    const engine::Ref<QuestParamPfb>& GetParam() const { return m_Param; }
    u64 TowerAreaID() const { return m_TowerAreaID; }  // 0 outside the tower

private:
    engine::Ref<QuestParamPfb> m_Param;
    u64 m_TowerAreaID = 0;
};

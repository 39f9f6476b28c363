// Any quest's template, looked at and played with the player's current team.
#include "debug/QuestPreview.h"
#include "debug/Screen.h"
#include "debug/TestBattle.h"
#include "masterdata/DBCharaParam.h"
#include "player/TeamSet.h"
#include "player/UserParam.h"
#include "quest/start/QuestParamLoader.h"

namespace Test {

class TestQuestSelect : public Screen {
    COMPONENT(TestQuestSelect, Screen)
    void OnCreate() override {
        IsTestBattle(false);
        StartFromQuestSelect(false);
        m_ParamList = TemplatePaths({"pfb_qst_"});
    }

private:
    Lines Preview() override {
        auto lines = m_Quest.Lines();
        std::string team;
        for (auto& unit : User::UserParam::I()->TeamSet().GetCrntTeam().m_UsreCharaDataList)
            if (unit && unit->CurrentParam()) team += Str("  ", unit->CurrentParam()->m_Name, ":Lv.", unit->Level());
        lines.push_back("味方" + team);
        return lines;
    }
    Rows MainRows() override {
        Rows rows = {{"決定", [this] { OnDecide(); }}};
        for (size_t i = 0; i < m_ParamList.size(); ++i)
            rows.push_back({Str(i + 1, "/", m_ParamList.size(), "  ", m_ParamList[i]),
                            [this, i] { StartRoutine(m_Quest.LoadQuestPfb(m_ParamList[i])); }, true});
        return rows;
    }
    void OnDecide() {
        if (!m_Quest.IsReady()) return;
        IsTestBattle(true);
        StartFromQuestSelect(true);
        QuestParamLoader::I()->ChangeSceneByID(m_Quest.GetQuestID());
    }
    Lines m_ParamList;
    QuestPreview m_Quest;
};
DESCRIBE(TestQuestSelect) {}

}  // namespace Test

#include "debug/QuestPreview.h"

#include "assets/PrefabLoader.h"
#include "engine/Template.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBQuestHeadline.h"
#include "quest/start/QuestParamLoader.h"
#include "quest/start/QuestParamPfb.h"
#include "units/CharaData.h"

namespace Test {

std::string CheckQuestID(const QuestParam& quest) {
    DB::QuestNumbers id(quest.m_QuestID);
    struct {
        const char* item;
        s32 value, digits;
    } const items[] = {{"KIND", quest.m_QuestKind, Idx(id.kind)},
                       {"CHAPTER", quest.m_Chapter, id.chapter},
                       {"EPISODE", quest.m_Episode, id.episode},
                       {"BATTLE INDEX", quest.m_BattleIndex, id.battle},
                       {"DIFFICULTY", quest.m_Difficulty, id.difficulty}};
    std::string wrong;
    for (auto& item : items) {
        if (item.value == item.digits) continue;
        Log::Error("Invalid quest setting:", item.item);
        wrong += std::string(wrong.empty() ? "" : " ") + item.item;
    }
    return wrong;
}

QuestPreview::~QuestPreview() {
    if (m_QuestParam) m_QuestParam->Owner().Destroy();
}
u64 QuestPreview::GetQuestID() const { return IsReady() ? m_QuestParam->QuestID() : 0; }

engine::Routine QuestPreview::LoadQuestPfb(std::string path) {
    if (m_IsLoading) co_return;
    struct Loading {
        bool& is;
        explicit Loading(bool& flag) : is(flag) { is = true; }
        ~Loading() { is = false; }
    } loading(m_IsLoading);
    PrefabLoader loader;
    loader.LoadAsync(path);
    co_await loader.WaitAsync();
    if (m_QuestParam) m_QuestParam->Owner().DestroyNow();
    auto prefab = loader.GetPrefabObject();
    auto quest = prefab ? engine::Instantiate(prefab->Root) : nullptr;
    m_QuestParam = quest ? quest->Get<QuestParamPfb>() : nullptr;
    m_Problems = m_QuestParam ? "" : "cannot found [QuestParamPfb]@[" + path + "]";
    if (m_QuestParam) {
        m_QuestParam->Init(false);
        std::string wrong = CheckQuestID(m_QuestParam->GetElem(0));
        if (!wrong.empty()) m_Problems = "Invalid quest setting:" + wrong;
    } else {
        Log::Error(m_Problems);
        if (quest) quest->DestroyNow();
    }
}

std::vector<std::string> QuestPreview::Lines() const {
    static constexpr const char *Kinds[] = {"サンプル", "ストーリー", "曜日クエスト", "DNAクエスト", "降臨イベント", "新怪獣チャレンジ"},
                                *Difficulties[] = {nullptr, "Easy", "Normal", "Hard"};
    auto nameOf = [](auto& names, int i) { return i >= 0 && i < static_cast<int>(std::size(names)) && names[i] ? names[i] : "！未定義！"; };
    std::vector<std::string> lines;
    if (!m_Problems.empty()) lines.push_back("！ " + m_Problems);
    if (m_IsLoading) return {"読み込み中"};
    if (!m_QuestParam) return lines;
    auto& quest = m_QuestParam->GetElem(0);
    lines.push_back(Str(QuestParamLoader::GetQuestIDString(quest.m_QuestID), ":[", nameOf(Kinds, quest.m_QuestKind), "][", quest.m_Chapter,
                        "章][", quest.m_Episode, "話][", quest.m_BattleIndex, "戦目][", nameOf(Difficulties, quest.m_Difficulty), "] ",
                        m_QuestParam->TitleTextWithoutLF()));
    std::string enemies, others;
    for (auto& pop : m_QuestParam->GetQuestPopList()) {
        auto spec = m_QuestParam->GetChara(pop.m_SpecID);
        if (!spec) continue;
        CharaData unit(*spec, pop.m_PopID);
        std::string name = Str(unit.CurrentParam() ? unit.CurrentParam()->m_Name : spec->m_CharaCode, ":Lv.", unit.Level());
        bool isThere = pop.m_PlayerSide == PlayerSide::Enemy && pop.m_PopCondition == PopConditionKind::None && pop.m_Turn == 0;
        if (isThere) enemies += "  " + name;
        else others += Str("  (", pop.m_Turn, ")", name, ":", pop.m_PlayerSide);
    }
    lines.push_back("敵" + enemies);
    if (!others.empty()) lines.push_back("増援" + others);
    lines.push_back("【勝利条件】" + m_QuestParam->WinConditionText() + "  【敗北条件】" + m_QuestParam->LoseConditionText());
    return lines;
}

}  // namespace Test

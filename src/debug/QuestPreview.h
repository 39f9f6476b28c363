// A quest's template, loaded to be looked at: what it is called, who appears in it and how it is won.
#pragma once
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "engine/SceneObject.h"

class QuestParamPfb;
struct QuestParam;

namespace Test {

class QuestPreview {
public:
    engine::Routine LoadQuestPfb(std::string path);  // nothing while another load runs
    bool IsLoading() const { return m_IsLoading; }
    bool IsReady() const { return !m_IsLoading && m_QuestParam; }
    u64 GetQuestID() const;  // 0 unless ready
    std::vector<std::string> Lines() const;
    ~QuestPreview();

private:
    engine::Ref<QuestParamPfb> m_QuestParam;
    bool m_IsLoading = false;
    std::string m_Problems;
};

// What of the record does not agree with the digits of its id: "KIND CHAPTER".
std::string CheckQuestID(const QuestParam& quest);

}  // namespace Test

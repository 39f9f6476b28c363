#include "quest/LoadQuestParams.h"

#include "assets/PrefabLoader.h"
#include "engine/Template.h"
#include "quest/start/QuestParamLoader.h"

engine::Wait<QuestParams> LoadQuestParams(List<u64> questIds, engine::Ref<engine::SceneObject> parent) {
    QuestParams quests;
    std::vector<std::pair<u64, std::unique_ptr<PrefabLoader>>> loads;
    for (u64 id : questIds) {
        if (id == 0) continue;
        auto path = QuestParamLoader::GetQuestFilePath(id);
        if (PrefabLoader::Exists(path)) loads.emplace_back(id, std::make_unique<PrefabLoader>()).second->LoadAsync(path);
        else Log::Warning("there is no quest ", path);
    }
    for (auto& [id, load] : loads) {
        co_await load->WaitAsync();
        auto prefab = load->GetPrefabObject();
        auto object = prefab && parent ? engine::Instantiate(prefab->Root, parent) : engine::Ref<engine::SceneObject>();
        auto quest = object ? object->Get<QuestParamPfb>() : engine::Ref<QuestParamPfb>();
        if (quest && quest->IsPlayable()) {
            quest->Init(false);
            quests.Add(id, quest);
            continue;
        }
        Log::Warning("there is no quest ", QuestParamLoader::GetQuestFilePath(id));
        if (object) object->Destroy();
    }
    co_return quests;
}

/*
 * Makes an instance of a quest's template from its ID; the two scene changes log an error and
 * leave the scene as it is.
 */
#include "units/QuestParamLoader.h"

#include "engine/Resources.h"
#include "engine/Template.h"
#include "units/QuestParamPfb.h"

DESCRIBE(QuestParamLoader) {}

engine::Ref<QuestParamPfb> QuestParamLoader::DebugLoadQuestFile(u64 questID) {
    std::string path = GetQuestFilePath(questID);
    auto asset = engine::Resources::Load<engine::ObjectTemplate>(path);
    // An empty reference is handed on from step to step, so a missing template and a missing
    // component both end in the one warning and an empty result, which the caller has to test for.
    auto object = asset ? engine::Instantiate(asset->Root) : engine::Ref<engine::SceneObject>();
    auto param = object ? object->Get<QuestParamPfb>() : engine::Ref<QuestParamPfb>();
    if (param) param->Init(false);
    else Log::Warning("<color=yellow>Failed to load quest param:", path, "</color>");
    return param;
}

// TODO: battles. Until they can be fought, whoever asks for one stays where he is.
void QuestParamLoader::ChangeSceneByID(u64 questID) { Log::Error("battles cannot be fought yet: ", GetQuestIDString(questID)); }
void QuestParamLoader::ChangeSceneByRestore() { Log::Error("battles cannot be resumed yet"); }

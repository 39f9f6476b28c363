#include "battle/flow/FallbackStage.h"

#include "engine/Resources.h"
#include "engine/Template.h"
#include "units/StageParam.h"

engine::Ref<StageParam> LoadFallbackStage() {
    constexpr const char* path = "DB/StageParam/pfb_prm_StageParam_STG0000_AR000_000_00";
    auto prefab = engine::Resources::Load<engine::ObjectTemplate>(path);
    if (!prefab) {
        Log::Error("failed to load [", path, "]");
        return {};
    }
    auto stage = engine::Instantiate(prefab->Root)->Get<StageParam>();
    if (!stage) Log::Error("cannot found [StageParam]");
    return stage && stage->Init(true) ? stage : engine::Ref<StageParam>();
}

#include "battle/flow/BattleControlLoader.h"

#include "assets/PrefabLoader.h"
#include "assets/PrefabPath.h"
#include "engine/Template.h"

DESCRIBE(BattleControlLoader) {}

engine::Routine BattleControlLoader::Load() {
    auto path = PrefabPath::GetPath(PrefabPath::Index::Prefab_BattleControlContents);
    PrefabLoader loader;
    co_await loader.LoadAsyncWait(path);
    if (auto prefab = loader.GetPrefabObject()) m_BattleControl = engine::Instantiate(prefab->Root, &Owner());
    else Log::Error("cannnot found BattleControl [", path, "]");
}

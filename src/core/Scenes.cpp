#include "core/Scenes.h"

#include "engine/Resources.h"
#include "engine/World.h"

void Scenes::Load(const std::string& name) {
    engine::World::I().ChangeScene(name, [name] {
        if (!engine::Resources::All().BuildScene(name)) Log::Error("there is no scene ", name);
    });
}

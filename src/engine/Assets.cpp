#include "engine/Assets.h"

#include "engine/SceneObject.h"

namespace engine {

std::shared_ptr<Material> Material::Copy() const {
    auto copy = std::make_shared<Material>();
    copy->Name = Name;
    copy->Path = Path;
    copy->Shader = Shader;
    copy->Floats = Floats;
    copy->Colors = Colors;
    copy->Arrays = Arrays;
    copy->Textures = Textures;
    copy->Offsets = Offsets;
    return copy;
}
float Material::GetFloat(const std::string& property) const {
    auto it = Floats.find(property);
    return it == Floats.end() ? 0 : it->second;
}
Color Material::GetColor(const std::string& property) const {
    auto it = Colors.find(property);
    return it == Colors.end() ? Color() : it->second;
}

ObjectTemplate::~ObjectTemplate() {
    if (Root) Root->DestroyNow();
}

}  // namespace engine

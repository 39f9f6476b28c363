#include "engine/Assets.h"

#include "engine/Resources.h"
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
Material& Material::Own(std::shared_ptr<Material>& material, Component& user) {
    if (!material || material->m_User != &user) {
        material = material ? material->Copy() : std::make_shared<Material>();
        material->m_User = &user;
    }
    return *material;
}
bool Material::Has(const std::string& property) const {
    return Floats.contains(property) || Colors.contains(property) || Textures.contains(property);
}
void Material::SetFloat(const std::string& property, float v) { Floats[property] = v; }
void Material::SetColor(const std::string& property, const Color& v) { Colors[property] = v; }
float Material::GetFloat(const std::string& property) const {
    auto it = Floats.find(property);
    return it == Floats.end() ? 0 : it->second;
}
Color Material::GetColor(const std::string& property) const {
    auto it = Colors.find(property);
    return it == Colors.end() ? Color() : it->second;
}

std::vector<std::string> AnimatorController::Parameters() const {
    std::vector<std::string> names;
    for (auto& s : States)
        if (std::ranges::find(names, s.name) == names.end()) names.push_back(s.name);
    return names;
}

ObjectTemplate::~ObjectTemplate() {
    if (Root) Root->DestroyNow();
}

// ---- As values -----------------------------------------------------------------------------

void AssetType::Format(const void* value, std::string& out) const {
    if (auto* asset = m_Read(value)) out += asset->Path;
}
bool AssetType::Parse(void* value, std::string_view text) const {
    if (text.empty()) return m_Set(value, nullptr);
    auto& found = Content::Find(text);
    return std::ranges::any_of(found, [&](auto& asset) { return m_Set(value, asset); });
}
void AssetType::Pack(const void* value, PackWriter& out) const {
    std::string path;
    Format(value, path);
    TypeOf<std::string>().Pack(&path, out);
}
bool AssetType::Unpack(void* value, const PackReader& in) const {
    std::string path;
    return TypeOf<std::string>().Unpack(&path, in) && Parse(value, path);
}

}  // namespace engine

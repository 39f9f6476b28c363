// What content is made of. Nothing here is drawn or heard: an asset keeps what the game reads back.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/Object.h"
#include "engine/ValueType.h"

namespace engine {

class Component;
class SceneObject;

class Asset : public Object {
public:
    std::string Name;  // of a sprite in a sheet: its own
    std::string Path;
};

class Sprite : public Asset {};

class Texture : public Asset {
public:
    int Width = 0, Height = 0;
};
class RenderTexture : public Texture {
public:
    RenderTexture(int width, int height) { Width = width, Height = height; }
};

class AudioClip : public Asset {
public:
    float Length = 0;  // seconds
};

// The bytes of a file: scripts, stage grids.
class BinaryAsset : public Asset {
public:
    std::string Bytes;
};

class Material : public Asset {
public:
    std::shared_ptr<Material> Copy() const;
    // What a component refers to, as its own: a copy of what others share, made when it is first asked for.
    static Material& Own(std::shared_ptr<Material>& material, Component& user);
    bool Has(const std::string& property) const;
    float GetFloat(const std::string& property) const;  // 0 and the empty colour when it lacks them
    void SetFloat(const std::string& property, float v);
    int GetInt(const std::string& property) const { return static_cast<int>(GetFloat(property)); }
    void SetInt(const std::string& property, int v) { SetFloat(property, static_cast<float>(v)); }
    Color GetColor(const std::string& property) const;
    void SetColor(const std::string& property, const Color& v);

    std::string Shader;
    std::map<std::string, float> Floats;
    std::map<std::string, Color> Colors;
    std::map<std::string, std::vector<float>> Arrays;
    std::map<std::string, std::shared_ptr<Texture>> Textures;
    std::map<std::string, Vector2> Offsets;  // of textures

private:
    Ref<Component> m_User;
};

// The states that an animator can play. One that it lacks lasts a short default time.
class AnimatorController : public Asset {
public:
    // Where the animated object stands at a time, in seconds. A camera takes its field of view from the z scale.
    struct Key {
        float time = 0;
        Vector3 position;
        float scaleZ = 1;
    };
    struct State {
        std::string name;
        float length = 0.3f;
        bool loop = false;
        int layer = 0;
        std::vector<Key> keys{};  // by time; none: the object stays where it is
        std::string clip{};       // the name of what it plays, where that is not the state's
    };
    std::vector<State> States;
    std::vector<std::string> Layers{"Base Layer"};
    std::vector<std::string> Parameters() const;  // its triggers: each plays the state of its name
};

// A tree of objects outside the scene; its root carries the classes that make it what it is.
class ObjectTemplate : public Asset {
public:
    Ref<SceneObject> Root;
    ~ObjectTemplate() override;
};

// As text an asset is its path: in the content that names it, else in the built-in one.
class AssetType final : public ValueType {
public:
    using Read = const Asset* (*)(const void* value);
    using Set = bool (*)(void* value, const std::shared_ptr<Asset>& asset);  // false: it is of another kind

    constexpr AssetType(Read read, Set set) : m_Read(read), m_Set(set) {}
    void Pack(const void* value, PackWriter& out) const override;
    bool Unpack(void* value, const PackReader& in) const override;
    bool Parse(void* value, std::string_view text) const override;
    void Format(const void* value, std::string& out) const override;

private:
    Read m_Read;
    Set m_Set;
};
template <class T>
    requires std::is_base_of_v<Asset, T>
struct ValueTypeFor<std::shared_ptr<T>> {
    static const Asset* Read(const void* value) { return static_cast<const std::shared_ptr<T>*>(value)->get(); }
    static bool Set(void* value, const std::shared_ptr<Asset>& asset) {
        auto& a = *static_cast<std::shared_ptr<T>*>(value);
        a = std::dynamic_pointer_cast<T>(asset);
        return a || !asset;
    }
    static constexpr AssetType type{&Read, &Set};
};

}  // namespace engine

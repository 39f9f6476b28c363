// What the game reads back of its 3D scene: cameras, boxes that a ray hits, lights, materials.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/Describe.h"

namespace engine {

ENUM(CameraClear, SkyBox, SolidColor, DepthOnly, Nothing);

class Camera : public Component {
    COMPONENT(Camera, Component)

    float FieldOfView = 60;  // vertical, degrees
    bool Orthographic = false;
    float OrthographicSize = 5;
    int CullingMask = -1;
    CameraClear Clear = CameraClear::SkyBox;
    Color BackgroundColor;
    Rect Viewport{0, 0, 1, 1};  // the part of the screen or texture that it fills
    bool IsMain = false;
    std::shared_ptr<RenderTexture> TargetTexture;

    static Ref<Camera> Main();   // the main camera that was shown first, or none
    Vector2 TargetSize() const;  // of the texture it draws to, or the screen
    float Aspect() const;
    Vector3 WorldToScreenPoint(const Vector3& world) const;  // pixels from the lower left; z: distance in front
    Vector3 WorldToViewportPoint(const Vector3& world) const;
    Vector3 ViewportToWorldPoint(const Vector3& point) const;  // z: distance in front
    Vector3 ScreenToWorldPoint(const Vector3& pixels) const;
    Ray ViewportPointToRay(const Vector2& point) const;
    Ray ScreenPointToRay(const Vector2& pixels) const;

    void OnEnable() override;
    void OnDisable() override;

private:
    Vector3 ScreenToViewportPoint(const Vector3& pixels) const;
    float HalfHeightAt(float distance) const;  // of what it sees there
};

class Light : public Component {
    COMPONENT(Light, Component)
    Color LightColor{1, 1, 1, 1};
    float Intensity = 1, Range = 10;
    int CullingMask = -1;
    int Shadows = 0;
};

class Renderer : public Component {
    COMPONENT(Renderer, Component)
    std::vector<std::shared_ptr<Material>> Materials;
    bool CastShadows = true, ReceiveShadows = true;
    Material& OwnMaterial(size_t i = 0);  // to be changed: the others are shared by all copies of a model
};

// Drawn through its points.
class Line : public Renderer {
    COMPONENT(Line, Renderer)
    std::vector<Vector3> Points;
    Color StartColor{1, 1, 1, 1}, EndColor{1, 1, 1, 1};
    float StartWidth = 1, EndWidth = 1;
};

// What stands in for a mesh: its name, bounds and size.
class MeshFilter : public Component {
    COMPONENT(MeshFilter, Component)
    std::string MeshName;
    Vector3 Center, Size{1, 1, 1};
    int Triangles = 0;
};

// A box in the object's own frame; a mesh counts as its box.
class BoxCollider : public Component {
    COMPONENT(BoxCollider, Component)
    Vector3 Center, Size{1, 1, 1};

    Bounds WorldBounds() const;
    // The distance along the ray at which it enters the box.
    bool Raycast(const Ray& ray, float maxDistance, float& distance) const;
    void OnCreate() override;
    void OnDestroy() override;
};

struct RaycastHit {
    Ref<BoxCollider> collider;
    Vector3 point;
    float distance = 0;
};
class Physics {
public:
    static constexpr int DefaultLayers = ~(1 << 2);  // all but "Ignore Raycast"
    static bool Raycast(const Ray& ray, RaycastHit& nearest, float maxDistance = 1e9f, int layerMask = DefaultLayers);
    // Nearest first, then by creation.
    static std::vector<RaycastHit> RaycastAll(const Ray& ray, float maxDistance = 1e9f, int layerMask = DefaultLayers);
};

// Layers by name: what a camera or a ray looks at.
int LayerIndex(std::string_view name);  // -1 for an unknown name

struct RenderSettings {
    bool Fog = false;
    Color FogColor;
    float FogStart = 0, FogEnd = 300;
    int PixelLightCount = 4;
    float ShadowDistance = 150;
    int Shadows = 2, ShadowResolution = 2;
    static RenderSettings& I();
};

}  // namespace engine

// Cameras and screen effects of a diorama, as the editor has them and as they are saved: numbers times 10000, and colours as
// 0xRRGGBB.
//
// A camera is saved by the point 3 units in front of it, so its distance is not kept, and the picture stays the same.
#pragma once
#include "engine/Enum.h"
#include "engine/Math.h"
#include "player/UserDiorama.h"

ENUM(DioramaPostEffectType, None = 0, Monochrome, DOF, Fog, Num)

namespace Diorama {

using CameraData = User::UserDioramaData::CameraData;

int Store(float value);        // cut toward zero
int StoreSlider(float value);  // rounded: 0.03 of a slider is a float a little below, and would come back as 0.0299
float Load(int value);
int EncodeColorParam(const engine::Color& color);
engine::Color DecodeColorParam(int value);
engine::Color LoadColor(int value);  // as its sliders were set: 55 of 100 is saved as 140 of 255, which alone would read 54

// A camera that turns round what it looks at.
struct View {
    engine::Vector3 m_Aim{0, 1, 0};
    engine::Vector3 m_Rotate{10, 150, 0};  // degrees
    float m_Distance = 5, m_FieldOfView = 45;

    engine::Quaternion Rotation() const;
    engine::Vector3 Position() const;
    void MoveAim(float distance);  // the camera stays where it is
};
inline constexpr float SAVE_FAKE_DISTANCE = 3;
Shared<CameraData> ToRecord(View view, u64 cameraNo);  // without screen effects
View ToView(const CameraData& record);

// ---- Screen effects: those that are placed, by their flags, and one list with the parameters of all
// Of each first the colours, which belong to the diorama and are the same for all its cameras, then the camera's own distances.
struct EffectParams {
    int colors, distances;
    int Num() const { return colors + distances; }
};
const EffectParams& ParamsOf(DioramaPostEffectType type);
constexpr u64 GetPostEffectFlag(DioramaPostEffectType type) { return u64{1} << Idx(type); }
List<int> GetPostEffectParam(const CameraData& camera, DioramaPostEffectType type);  // none: not placed, or damaged
// Between parameters and the values of sliders, 0 to 1. A colour has three.
List<int> ToParams(DioramaPostEffectType type, const std::vector<float>& sliders);
std::vector<float> ToSliders(DioramaPostEffectType type, const List<int>& params);
// The effects that one camera shows, for the next one: it keeps the distances that it has itself.
void UpdatePostEffectByCamera(const CameraData& from, CameraData& to);

}  // namespace Diorama

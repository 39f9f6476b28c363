#include "diorama/rules/CameraRecord.h"

#include <cmath>

#include "core/ByName.h"
#include "engine/Convert.h"

using engine::Color;
using engine::Quaternion;
using engine::Vector3;

namespace Diorama {
namespace {

constexpr float ValueRate = 10000;
using enum DioramaPostEffectType;

}  // namespace

const EffectParams& ParamsOf(DioramaPostEffectType type) {
    static constexpr ByName<DioramaPostEffectType, EffectParams> table = {
        {None, {0, 0}}, {Monochrome, {2, 0}}, {DOF, {0, 2}}, {Fog, {1, 2}}};
    return table[type];
}

int Store(float value) { return ToInt(value * ValueRate); }
int StoreSlider(float value) { return ToInt(std::round(value * ValueRate)); }
float Load(int value) { return static_cast<float>(value) / ValueRate; }

int EncodeColorParam(const Color& color) {
    auto part = [](float value) { return ToInt(std::clamp(value * 255, 0.0f, 255.0f)); };
    return part(color.r) << 16 | part(color.g) << 8 | part(color.b);
}
Color DecodeColorParam(int value) { return Color::FromRgb(static_cast<u32>(value)); }
Color LoadColor(int value) {
    auto part = [value](int shift) {
        int saved = value >> shift & 0xff;
        float percents = std::ceil(static_cast<float>(saved) / 2.55f - 0.001f) / 100;
        return ToInt(percents * 255) == saved ? percents : static_cast<float>(saved) / 255;
    };
    return {part(16), part(8), part(0)};
}

Quaternion View::Rotation() const { return Quaternion::Euler(m_Rotate); }
Vector3 View::Position() const { return m_Aim - Rotation() * Vector3(0, 0, m_Distance); }
void View::MoveAim(float distance) {
    m_Aim += Rotation() * Vector3(0, 0, distance - m_Distance);
    m_Distance = distance;
}

Shared<CameraData> ToRecord(View view, u64 cameraNo) {
    view.MoveAim(SAVE_FAKE_DISTANCE);
    auto& aim = view.m_Aim;
    auto rotation = view.Rotation();
    return Shared<CameraData>::Make(CameraData{cameraNo,
                                               Store(aim.x),
                                               Store(aim.y),
                                               Store(aim.z),
                                               Store(rotation.x),
                                               Store(rotation.y),
                                               Store(rotation.z),
                                               Store(rotation.w),
                                               Store(view.m_FieldOfView),
                                               0,
                                               {}});
}
View ToView(const CameraData& record) {
    Quaternion rotation(Load(record.m_RotationX), Load(record.m_RotationY), Load(record.m_RotationZ), Load(record.m_RotationW));
    return {{Load(record.m_CoodinateX), Load(record.m_CoodinateY), Load(record.m_CoodinateZ)},
            rotation.Normalized().EulerAngles(),
            SAVE_FAKE_DISTANCE,
            Load(record.m_Angle)};
}

List<int> GetPostEffectParam(const CameraData& camera, DioramaPostEffectType type) {
    if (!(camera.m_PostEffectType & GetPostEffectFlag(type))) return {};
    int from = 0, num = ParamsOf(type).Num();
    for (auto before : {None, Monochrome, DOF})
        if (before < type && camera.m_PostEffectType & GetPostEffectFlag(before)) from += ParamsOf(before).Num();
    auto& all = camera.m_PostEffectParamList;
    if (static_cast<int>(all.size()) < from + num) return {};
    auto params = List<int>::Empty();
    for (int i = from; i < from + num; ++i) params.push_back(all[static_cast<size_t>(i)]);
    return params;
}

List<int> ToParams(DioramaPostEffectType type, const std::vector<float>& sliders) {
    int colors = ParamsOf(type).colors;
    auto params = List<int>::Empty();
    for (size_t i = 0; i < sliders.size(); ++i) {
        if (colors-- <= 0) {
            params.push_back(StoreSlider(sliders[i]));
        } else {
            params.push_back(EncodeColorParam({sliders[i], sliders[i + 1], sliders[i + 2]}));
            i += 2;
        }
    }
    return params;
}
std::vector<float> ToSliders(DioramaPostEffectType type, const List<int>& params) {
    int colors = ParamsOf(type).colors;
    std::vector<float> sliders;
    for (int param : params) {
        if (colors-- <= 0) {
            sliders.push_back(Load(param));
        } else {
            auto color = LoadColor(param);
            sliders.insert(sliders.end(), {color.r, color.g, color.b});
        }
    }
    return sliders;
}

void UpdatePostEffectByCamera(const CameraData& from, CameraData& to) {
    auto all = List<int>::Empty();
    for (auto type : {Monochrome, DOF, Fog}) {
        auto params = GetPostEffectParam(from, type), own = GetPostEffectParam(to, type);
        if (!own.IsNone())
            for (auto i = static_cast<size_t>(ParamsOf(type).colors); i < params.size(); ++i) params[i] = own[i];
        for (int param : params) all.push_back(param);
    }
    to.m_PostEffectType = from.m_PostEffectType;
    to.m_PostEffectParamList = all;
}

}  // namespace Diorama

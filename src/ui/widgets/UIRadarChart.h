// A filled polygon with one corner for each value: the first straight up, the others clockwise.
#pragma once
#include "engine/Graphics.h"

namespace UICommon {

class UIRadarChart : public engine::Graphic {
    COMPONENT(UIRadarChart, engine::Graphic)
    static constexpr float RADIUS = 0.5f;  // of a full value, as a share of the rectangle

    void SetVolumes(const std::vector<float>& volumes);
    void SetVolume(int idx, float value);
    float GetVolume(int idx) const;
    void IniSetting(int vertices_Count);
    std::vector<engine::Vector2> Corners() const;  // in the object's own coordinates, the centre first

    int VerticesCount = 5;
    float MaxVolume = 1;
    std::vector<float> Volumes;

private:
    engine::Vector2 CreatePos(float x, float y) const;
};

}  // namespace UICommon

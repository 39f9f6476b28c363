#include "ui/widgets/UIRadarChart.h"

#include <cmath>

namespace UICommon {

DESCRIBE(UIRadarChart) {
    FIELD(VerticesCount);
    FIELD(MaxVolume);
    FIELD(Volumes);
}

void UIRadarChart::SetVolumes(const std::vector<float>& volumes) {
    if (volumes.size() == Volumes.size()) Volumes = volumes;
}
void UIRadarChart::SetVolume(int idx, float value) {
    auto i = static_cast<size_t>(idx);
    if (i >= Volumes.size()) Volumes.resize(i + 1);
    Volumes[i] = value;
}
float UIRadarChart::GetVolume(int idx) const {
    auto i = static_cast<size_t>(idx);
    return i < Volumes.size() ? std::min(Volumes[i], MaxVolume) : 0;
}
void UIRadarChart::IniSetting(int vertices_Count) {
    VerticesCount = vertices_Count;
    Volumes.assign(static_cast<size_t>(std::max(0, vertices_Count)), 0);
}

engine::Vector2 UIRadarChart::CreatePos(float x, float y) const {
    auto& place = Place();
    engine::Vector2 size = place.Size(), pivot = place.Parts().Pivot;
    return {(x - pivot.x) * size.x, (y - pivot.y) * size.y};
}

std::vector<engine::Vector2> UIRadarChart::Corners() const {
    std::vector<engine::Vector2> corners = {CreatePos(0.5f, 0.5f)};
    for (int k = 0; k < VerticesCount; ++k) {
        float angle = (static_cast<float>(k) * (-360.0f / static_cast<float>(VerticesCount)) + 90) * 0.017453292f;
        float v = GetVolume(k) * RADIUS;
        corners.push_back(CreatePos(std::cos(angle) * v + 0.5f, std::sin(angle) * v + 0.5f));
    }
    return corners;
}

}  // namespace UICommon

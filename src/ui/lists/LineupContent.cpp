#include "ui/lists/LineupContent.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector2;

namespace UICommon {

DESCRIBE(LineupContent) {
    d.Field<&LineupContent::IsResizeContent>("IsResizeContent");
    FIELD(Spacing);
}

void LineupContent::OnCreate() {
    if (prop_WrapCount() < 1) prop_WrapCount(1);
}
void LineupContent::Init() { Clear(); }
void LineupContent::Init(int wrap_count) {
    prop_WrapCount(wrap_count);
    Init();
}
void LineupContent::AddObject(const Ref<SceneObject>& obj) {
    if (obj && obj->Place().HasRect()) m_PoolObjRtf.push_back(obj);
}
void LineupContent::RemoveObject(const Ref<SceneObject>& obj) {
    auto it = std::find(m_PoolObjRtf.begin(), m_PoolObjRtf.end(), obj);
    if (obj && it != m_PoolObjRtf.end()) m_PoolObjRtf.erase(it);
}
void LineupContent::Clear() { m_PoolObjRtf.clear(); }

void LineupContent::ResetSort() {
    std::erase(m_PoolObjRtf, nullptr);  // destroyed since
    size_t wrap = static_cast<size_t>(std::max(prop_WrapCount(), 1)), count = m_PoolObjRtf.size(), rows = (count + wrap - 1) / wrap;
    std::vector<Vector2> cells;
    std::vector<float> widths(rows);
    float height = 0;
    for (size_t i = 0; i < count; ++i) {
        auto& place = m_PoolObjRtf[i]->Place();
        Vector2 size = place.Size();
        cells.emplace_back(size.x * place.LocalScale().x + Spacing, size.y * place.LocalScale().y + Spacing);
        widths[i / wrap] += cells[i].x;
        if (i % wrap == 0) height += cells[i].y;
    }
    if (IsResizeContent) Place().SetHeight(height);

    Vector2 all = Place().Size(), offset;
    float highest = 0;
    for (size_t i = 0; i < count; ++i) {
        size_t row = i / wrap, column = i % wrap;
        if (column == 0) {
            for (size_t k = i; k < std::min(i + wrap, count); ++k) highest = std::max(highest, cells[k].y);
            offset = {(all.x - widths[row]) * Place().Parts().Pivot.x, all.y / 2 / static_cast<float>(rows) - highest / 2};
        }
        auto& parts = m_PoolObjRtf[i]->Place().Parts();
        parts.AnchoredPosition = {offset.x + (static_cast<float>(column) + 0.5f) * cells[i].x - parts.AnchorMax.x * all.x,
                                  -(offset.y + (static_cast<float>(row) + 0.5f) * cells[i].y - std::abs(1 - parts.AnchorMax.y) * all.y)};
    }
}

}  // namespace UICommon

// Masked lists: their frame and the images inside it draw with materials that carry the number of the mask.
#pragma once
#include "engine/Assets.h"
#include "engine/Graphics.h"

namespace UICommon {

inline constexpr const char* StencilIndexName = "_RefStencilIndex";

// Gives a graphic the number, on a material of its own: others may share the one that it has.
inline void DrawThroughMask(const engine::Ref<engine::Graphic>& graphic, int index) {
    if (!graphic || !graphic->Material) return;
    graphic->Material = graphic->Material->Copy();
    graphic->Material->SetInt(StencilIndexName, index);
}
// ... if its material serves masks at all.
inline void ChangeMask(const engine::Ref<engine::Graphic>& graphic, int index) {
    if (!graphic || !graphic->Material || !graphic->Material->Has(StencilIndexName)) return;
    if (graphic->Material->GetInt(StencilIndexName) != index) DrawThroughMask(graphic, index);
}

}  // namespace UICommon

#include "ui/lists/Stencil.h"

#include "engine/Assets.h"
#include "engine/Graphics.h"

namespace UICommon {

void SetStencilIndex(engine::Graphic& graphic, int index) {
    static const std::string Property = "_RefStencilIndex";
    auto& material = graphic.Material;
    if (material && material->Has(Property) && material->GetInt(Property) != index) graphic.OwnMaterial().SetInt(Property, index);
}

}  // namespace UICommon

// Lists are masked by number: what is drawn inside one carries the number of its viewport.
#pragma once

namespace engine {
class Graphic;
}

namespace UICommon {

// Gives the graphic a material of its own with that number, unless it has the number or takes none.
void SetStencilIndex(engine::Graphic& graphic, int index);

}  // namespace UICommon

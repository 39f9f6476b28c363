#include "ui/widgets/UIDrag.h"

namespace UICommon {

DESCRIBE(UIDrag) { d.Needs<engine::Image>(); }

void UIDrag::OnDrag(const engine::PointerEvent& e) { Place().SetPosition(Place().Position() + engine::Vector3(e.Delta.x, e.Delta.y, 0)); }

}  // namespace UICommon

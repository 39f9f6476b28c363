// Shows an entry of the picture book until the player closes it.
#pragma once
#include "assets/SimpleComponent.h"
#include "collection/library/LibraryCellData.h"

namespace OutGame {

class UILibraryDetailDialog;
engine::Routine ShowEntry(std::shared_ptr<SimpleComponent<UILibraryDetailDialog>> dialog, Shared<CharaCellData> entry);

}  // namespace OutGame

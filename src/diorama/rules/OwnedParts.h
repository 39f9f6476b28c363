// The parts that the player owns, as the records of a list.
#pragma once
#include "diorama/DioramaCellData.h"
#include "player/UserDiorama.h"

namespace Diorama {

int PlacedNum(const User::UserDioramaData& diorama, DioramaItemType type);
// Of one kind; figures with their poses. For a diorama in the editor: with what is placed there.
List<Shared<OutGame::DioramaItemCellData>> OwnedParts(DioramaItemType type, const User::UserDioramaData* placed = nullptr);

}  // namespace Diorama

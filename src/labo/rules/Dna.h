// What kaiju are worth when they are given away, and how much DNA brings one back.
#pragma once
#include "collection/DnaCellData.h"
#include "labo/Plan.h"

namespace webif::chara::book_status_list {
struct result_t;
}

namespace Labo {

u64 GetDnaNum(Rarity stars);
u64 GetCharaMoney(Rarity stars, int level);
u64 GetShellNum(const CharaData& kaiju);  // egg shells, for those that only hand on skills

// A kaiju out of its DNA, or a hero out of his pieces.
Plan PlanRestore(u64 charaParamId);

// What the player has for that: DNA, or pieces in the scene that lists them.
List<Shared<OutGame::DnaCellData>> RestoreRows(SortScene scene, const webif::chara::book_status_list::result_t& book);
void Sort(List<Shared<OutGame::DnaCellData>>& rows, SortScene scene);     // in the order that he has set
void Arrange(List<Shared<OutGame::DnaCellData>>& rows, SortScene scene);  // ... and without what he has filtered out

}  // namespace Labo

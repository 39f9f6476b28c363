// What the player has, fetched anew: each part is asked for and handed to UserParam.
//
//     if (!co_await Fetch({Stock::Items, Stock::Dna})) co_return;  // told to the player already; the title comes next
#pragma once
#include <vector>

#include "engine/Enum.h"
#include "engine/Routine.h"

// Eggs, seeds and what the shops offer are read from their answers: there is no other copy.
ENUM(Stock, UserInfo, Items, Charas, Dna, DioramaItems, BlankEggs, Teams, Book, SkillSeeds, Products, DioramaProducts)

engine::Wait<bool> Fetch(std::vector<Stock> what);
engine::Wait<bool> FetchHeld(std::vector<Stock> what);  // by whoever holds the line already

// What the local server remembers of its player beside OfflineMemory. All of it is kept.
#pragma once
#include <vector>

#include "net/api/diorama.h"

struct LocalMemory {
    using Diorama = webif::diorama::get_detail::result_t::diorama_details_t;
    struct Arena {
        u64 dayEnd = 0;                 // of the day that he last came
        std::vector<u64> opponents;     // the user ids of the last list
        u64 battle = 0, opponent = 0;   // the last battle, and whom of the list he fought, from 1
        u64 season = 0;                 // in which it began
        bool isFighting = false, isDefenseTold = true;
        u64 wins = 0;  // in a row
        FIELDS(dayEnd, opponents, battle, opponent, season, isFighting, isDefenseTold, wins)
    } arena;
    List<Shared<Diorama>> dioramas;  // each with its own info
    FIELDS(arena, dioramas)
};

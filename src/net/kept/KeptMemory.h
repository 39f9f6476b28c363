// What the local server remembers of its player beside DeviceMemory. All of it is kept.
#pragma once
#include <vector>

#include "net/api/arena.h"
#include "net/api/diorama.h"
#include "net/api/present.h"

// The last day that has begun. Whoever travels west has the same one again; a clock that was further ahead was wrong.
struct LocalDay {
    s64 number = 0;
    bool Begins(s64 today) {
        if (today == number || today == number - 1) return false;
        number = today;
        return true;
    }
    FIELDS(number)
};

struct KeptMemory {
    using Diorama = webif::diorama::get_detail::result_t::diorama_details_t;
    struct Arena {
        LocalDay day;
        std::vector<u64> opponents;    // the user ids of the last list
        u64 battle = 0, opponent = 0;  // the last battle, and whom of the list he fought, from 1
        u64 validUntil = 0;            // its result: until the ranking is counted
        bool isFighting = false, isDefenseTold = true;
        u64 wins = 0;  // in a row
        Shared<webif::arena::home::result_t> lastSeason;
        FIELDS(day, opponents, battle, opponent, validUntil, isFighting, isDefenseTold, wins, lastSeason)
    } arena;
    List<Shared<Diorama>> dioramas;  // each with its own info
    LocalDay day, calendarDay;       // from four in the morning, and from midnight
    // Those whose time is over: the clock may have been wrong.
    List<Shared<webif::present::present_list::result_t::present_list_t>> latePresents;
    FIELDS(arena, dioramas, day, calendarDay, latePresents)
};

// What KeptServer remembers of its player beside DeviceMemory. All of it is kept.
#pragma once
#include <utility>
#include <vector>

#include "net/api/arena.h"
#include "net/api/diorama.h"
#include "net/api/present.h"
#include "net/api/quest.h"
#include "net/api/tower.h"
#include "net/device/DeviceServer.h"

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

// What begins with nothing in each day, week or month. What it was in the last one comes back with that: the clock may have been wrong.
template <class T>
struct Renewed {
    s64 period = 0;
    T last = {};
    void Begin(T& current, s64 before, s64 now) {
        if (before == now) return;
        last = std::exchange(current, period == now ? std::move(last) : T());
        period = before;
    }
    FIELDS(period, last)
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
    struct Streak {                  // as it was before the last log-in of a day
        s64 day = 0;
        u64 logins = 0;
        FIELDS(day, logins)
    } streak;
    struct Towers {  // the week before this one
        Shared<webif::tower::home::result_t> open;
        List<Shared<webif::quest::progress::result_t::quest_list_t>> cleared;
        OrderedMap<u64, DeviceMemory::Mission> missions;
        std::vector<u64> pointRewards;
        FIELDS(open, cleared, missions, pointRewards)
    } lastTowers;
    LocalDay day;          // from four in the morning
    LocalDay calendarDay;  // from midnight
    OrderedMap<u64, Renewed<DeviceMemory::Mission>> missions;
    Renewed<OrderedMap<u64, u64>> traded;
    // Those whose time is over: the clock may have been wrong.
    List<Shared<webif::present::present_list::result_t::present_list_t>> latePresents;
    FIELDS(arena, dioramas, streak, lastTowers, day, calendarDay, missions, traded, latePresents)
};

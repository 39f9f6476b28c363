// The game's one source of chance. The order of the draws is part of the rules, so a seed repeats a game.
#pragma once
#include <initializer_list>

#include "engine/Values.h"

namespace engine {

class Random {
public:
    static int Range(int from, int below);     // `from` itself when there is nothing between
    static float Range(float from, float to);  // both ends included
    static float Value() { return Range(0.0f, 1.0f); }
    static void Seed(u64 seed);
    // Draws of its own while it lives, apart from the game's: what it draws leaves them as they were.
    class Apart {
    public:
        explicit Apart(u64& state);
        ~Apart();
        Apart(const Apart&) = delete;

    private:
        u64 &m_State, m_Game;
    };
    // The next draws, for tests: each a share of its range, from 0 to 1.
    static void Script(std::initializer_list<double> shares);
};

}  // namespace engine

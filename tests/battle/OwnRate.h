// A rule on the damage that only a test knows, for as long as it stands.
#pragma once
#include "battle/rules/Attack.h"

struct OwnRate {
    explicit OwnRate(DamageRate rate) { DamageRates.push_back(rate); }
    ~OwnRate() { DamageRates.pop_back(); }
    OwnRate(const OwnRate&) = delete;
    OwnRate& operator=(const OwnRate&) = delete;
};

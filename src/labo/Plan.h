// What an operation of the Labo takes and brings. Chart, window, red numbers, decide button, question and request all read the
// same plan, so that what is shown is what is sent:
//
//     auto plan = Labo::PlanRestore(charaParamId);
//     Allow(plan.IsPayable());
#pragma once
#include <vector>

#include "masterdata/enums/RewardType.h"
#include "units/CharaData.h"

namespace User {
class UserCharaData;
}

namespace Labo {

// Whose things a plan counts: the client's player, or somebody whom a server keeps.
struct Owner {
    virtual ~Owner() = default;
    virtual u64 Held(RewardType kind, u64 id) const;
    virtual Shared<User::UserCharaData> Kaiju(u64 userCharaId) const;  // or none
};

// So many of one thing.
struct Need {
    RewardType kind;
    u64 id, num;
    u64 Held() const;
    bool IsShort() const { return Held() < num; }
    bool operator==(const Need&) const = default;
};

struct Plan {
    std::vector<u64> kaiju;   // who is given for it, by their user chara ids
    std::vector<Need> needs;  // in the order shown
    Shared<CharaData> after;  // what becomes of the kaiju, or none
    bool isAllowed = true;    // false: a rule refuses, or its price can't be read in full
    bool isFree = false;      // nobody charges for it

    void Add(RewardType kind, u64 id, u64 num);  // to what is needed of it already
    u64 Gold() const;
    bool IsPayable() const;  // nobody gone or protected, and free, or allowed with nothing short
    bool TakesSame(const Plan& other) const;
};

// Offline a chart starts whatever has been chosen. Windows sell only what can be paid.
bool ChartsAreFree();

}  // namespace Labo

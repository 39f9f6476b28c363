// Goods that raise a value of the player: what they bring, before they are bought or used.
#pragma once
#include <optional>

#include "engine/Enum.h"
#include "engine/Values.h"

namespace DB {
struct DBItem;
}

namespace Shop {

ENUM(Param, Stamina, DnaQuest, Arena, CharaStorage)

struct Raise {
    Param m_Param{};
    u64 m_Before = 0, m_After = 0;
    bool m_IsMax = false, m_IsOverFlow = false;  // stamina: no more fits, or some of it is lost
};

u64 Now(Param param);
std::optional<Raise> Preview(const DB::DBItem& item);  // none: it raises nothing
u64 DnaRecoveriesLeft(u64 used);                       // today

}  // namespace Shop

// What the battle's panels and popups show of a unit that does not change.
#pragma once
#include <string>

#include "masterdata/enums/Rarity.h"

namespace UIBattle {

struct UIKaijuStatusDispData {
    std::string m_ID;  // the kaiju's code
    std::string m_NickName;
    int m_KaijuLv = 1, m_Hp_Max = 0, m_Sp_Max = 0;
    Rarity m_Rarity = Rarity::None;
};

}  // namespace UIBattle

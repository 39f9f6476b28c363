#include "player/TeamSet.h"

#include "core/GameUtil.h"
#include "masterdata/enums/Chara.h"

namespace User {

int TeamData::GetTeamTotalPower() const {
    int sum = 0;
    for (auto& unit : m_UsreCharaDataList)
        if (unit) sum += unit->DefaultBattleSpec().TotalPower;
    return sum;
}
bool TeamData::IsExistLv90() const {
    int cap = GameUtil::I()->GetLevelMax(Rarity::Star_6, SpAttackKind::Default);
    return std::any_of(m_UsreCharaDataList.begin(), m_UsreCharaDataList.end(), [&](auto& unit) { return unit && unit->Level() >= cap; });
}
bool TeamData::IsExistLv90Less() const {
    int cap = GameUtil::I()->GetLevelMax(Rarity::Star_6, SpAttackKind::Default);
    return std::any_of(m_UsreCharaDataList.begin(), m_UsreCharaDataList.end(), [&](auto& unit) { return unit && unit->Level() < cap; });
}

}  // namespace User

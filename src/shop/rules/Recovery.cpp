#include "shop/rules/Recovery.h"

#include <algorithm>
#include <stdexcept>

#include "masterdata/DBItem.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "player/UserParam.h"

namespace Shop {

u64 Now(Param param) {
    auto vitality = User::UserParam::I()->UserVitality();
    switch (param) {
        case Param::Stamina: return vitality.GetaAssumedRecoveredStamina();
        case Param::DnaQuest: return vitality.m_DnaQuestCount;
        case Param::Arena: return vitality.m_ArenaCount;
        case Param::CharaStorage: return static_cast<u64>(User::UserParam::I()->UserData()->m_CharaStorageMax);
    }
    throw std::logic_error("no such parameter");
}

std::optional<Raise> Preview(const DB::DBItem& item) {
    auto by = [](Param param, u64 value) { return Raise{.m_Param = param, .m_Before = Now(param), .m_After = Now(param) + value}; };
    switch (item.m_Type) {
        case ItemType::DnaQuestNumRecovery: return by(Param::DnaQuest, item.m_Value);
        case ItemType::BpRecovery: return by(Param::Arena, item.m_Value);
        case ItemType::FrameExpansion: return by(Param::CharaStorage, item.m_Value);
        case ItemType::StaminaRecovery:
        case ItemType::StaminaRecovery_FixedValue: {
            auto vitality = User::UserParam::I()->UserVitality();
            u64 max = GameDataMgr::I()->GetDBConstVlaue(ConstCategory::StaminaOverFlowMax);
            auto raise =
                by(Param::Stamina, item.m_Type == ItemType::StaminaRecovery ? vitality.m_MaxStamina * item.m_Value / 100 : item.m_Value);
            raise.m_IsMax = raise.m_Before >= max;
            raise.m_IsOverFlow = raise.m_After > max;
            raise.m_After = std::max(raise.m_Before, std::min(raise.m_After, max));
            return raise;
        }
        default: return {};
    }
}

u64 DnaRecoveriesLeft(u64 used) {
    u64 max = GameDataMgr::I()->GetDBConstVlaue(ConstCategory::ShopDnaQuestRecoveryCountMax);
    return max - std::min(used, max);
}

}  // namespace Shop

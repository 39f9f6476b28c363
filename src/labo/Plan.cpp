#include "labo/Plan.h"

#include <algorithm>

#include "collection/OwnedKaiju.h"
#include "net/Server.h"
#include "player/UserCharaData.h"
#include "player/UserParam.h"

using User::UserParam;

namespace Labo {

u64 Owner::Held(RewardType kind, u64 id) const { return UserParam::I()->GetRewardPossessionNum(kind, id); }
Shared<User::UserCharaData> Owner::Kaiju(u64 userCharaId) const { return UserParam::I()->GetUserCharaData(userCharaId); }

u64 Need::Held() const { return Owner().Held(kind, id); }

bool Plan::IsPayable() const {
    auto canGo = [](u64 id) {
        auto owned = UserParam::I()->GetUserCharaData(id);
        return owned && OutGame::ProtectedBy(*owned) == OutGame::KaijuCellData::DISABLE_TYPE::Default;
    };
    return std::ranges::all_of(kaiju, canGo) && (isFree || (isAllowed && std::ranges::none_of(needs, &Need::IsShort)));
}

bool Plan::TakesSame(const Plan& other) const { return isAllowed == other.isAllowed && kaiju == other.kaiju && needs == other.needs; }

void Plan::Add(RewardType kind, u64 id, u64 num) {
    auto same = std::ranges::find_if(needs, [&](auto& need) { return need.kind == kind && need.id == id; });
    if (same == needs.end()) needs.push_back({kind, id, num});
    else same->num += num;
}

u64 Plan::Gold() const {
    auto gold = std::ranges::find(needs, RewardType::Gold, &Need::kind);
    return gold == needs.end() ? 0 : gold->num;
}

bool ChartsAreFree() { return Server::IsOffline(); }

}  // namespace Labo

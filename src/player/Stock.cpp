#include "player/Stock.h"

#include "core/ServiceEndStatus.h"
#include "net/GameNetworkMgr.h"
#include "net/api/AccountApi.h"
#include "net/api/CharaApi.h"
#include "net/api/DioramaApi.h"
#include "net/api/HatchApi.h"
#include "net/api/ItemApi.h"
#include "net/api/ShopApi.h"
#include "player/UserParam.h"
#include "player/localsave/LocalLibrary.h"

using engine::Wait;
using Net = GameNetworkMgr;
using User::UserParam;

namespace {

struct Way {
    void (*request)(const Net& net);
    void (*take)(const Net& net, UserParam& player);
};

// The device's copy serves the time after the service.
void KeepBook(const Net& net, UserParam&) {
    if (!net.IsOfflineMode() && !ServiceEndStatus::IsOver()) LocalLibrary().Save(*net.Chara()->ResBookStatusList());
}

Way WayTo(Stock part) {
    static constexpr auto Nothing = [](const Net&, UserParam&) {};
    switch (part) {
        case Stock::UserInfo:
            return {[](auto& net) { net.Account()->RequestUserInfo(); },
                    [](auto& net, auto& player) { player.UpdateUserInfo(net.Account()->ResUserInfo()); }};
        case Stock::Items:
            return {[](auto& net) { net.Item()->RequestItemList(); },
                    [](auto& net, auto& player) { player.SetUserItemData(net.Item()->ResItemList()); }};
        case Stock::Charas:
            return {[](auto& net) { net.Chara()->RequestCharaList(); },
                    [](auto& net, auto& player) { player.SetUserCharaData(net.Chara()->ResCharaList()); }};
        case Stock::Dna:
            return {[](auto& net) { net.Chara()->RequestDnaList(); },
                    [](auto& net, auto& player) { player.UpdateDnaList(net.Chara()->ResDnaList()); }};
        case Stock::DioramaItems:
            return {[](auto& net) { net.Diorama()->RequestDioramaItemList(); },
                    [](auto& net, auto& player) { player.SetUserDioramaItem(net.Diorama()->ResDioramaItemList()); }};
        case Stock::BlankEggs: return {[](auto& net) { net.Hatch()->RequestHatchBlankEggList(); }, Nothing};
        case Stock::Teams:
            return {[](auto& net) { net.Chara()->RequestTeamList(); },
                    [](auto& net, auto& player) { player.UpdateTeamSet(net.Chara()->ResTeamList()); }};
        case Stock::Book: return {[](auto& net) { net.Chara()->RequestBookStatusList(); }, &KeepBook};
        case Stock::SkillSeeds: return {[](auto& net) { net.Hatch()->RequestHatchSkillSeedList(); }, Nothing};
        case Stock::Products: return {[](auto& net) { net.Shop()->RequestProductList(); }, Nothing};
        case Stock::DioramaProducts: return {[](auto& net) { net.Shop()->RequestDioramaProductList(); }, Nothing};
    }
    throw std::logic_error("no such stock");
}

}  // namespace

Wait<bool> Fetch(std::vector<Stock> what) {
    auto line = co_await Net::I()->HoldLine();
    co_return co_await FetchHeld(std::move(what));
}

Wait<bool> FetchHeld(std::vector<Stock> what) {
    auto* net = Net::I();
    for (Stock part : what) {
        auto [request, take] = WayTo(part);
        request(*net);
        if (!co_await net->WaitReply()) co_return false;
        take(*net, *UserParam::I());
    }
    co_return true;
}

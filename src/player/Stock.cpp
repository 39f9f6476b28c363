#include "player/Stock.h"

#include "core/ServiceEndStatus.h"
#include "net/GameNetworkMgr.h"
#include "player/UserParam.h"
#include "player/localsave/LocalLibrary.h"

using engine::Wait;
using Net = GameNetworkMgr;
using User::UserParam;

namespace {

struct Way {
    void (Net::*request)();
    void (*take)(const Net& net, UserParam& player);
};

// The device's copy serves the time after the service.
void KeepBook(const Net& net, UserParam&) {
    if (!net.IsOfflineMode() && !ServiceEndStatus::IsOver()) LocalLibrary().Save(*net.ResBookStatusList());
}

Way WayTo(Stock part) {
    static constexpr auto Nothing = [](const Net&, UserParam&) {};
    switch (part) {
        case Stock::UserInfo: return {&Net::RequestUserInfo, [](auto& net, auto& player) { player.UpdateUserInfo(net.ResUserInfo()); }};
        case Stock::Items: return {&Net::RequestItemList, [](auto& net, auto& player) { player.SetUserItemData(net.ResItemList()); }};
        case Stock::Charas: return {&Net::RequestCharaList, [](auto& net, auto& player) { player.SetUserCharaData(net.ResCharaList()); }};
        case Stock::Dna: return {&Net::RequestDnaList, [](auto& net, auto& player) { player.UpdateDnaList(net.ResDnaList()); }};
        case Stock::DioramaItems:
            return {&Net::RequestDioramaItemList, [](auto& net, auto& player) { player.SetUserDioramaItem(net.ResDioramaItemList()); }};
        case Stock::BlankEggs: return {&Net::RequestHatchBlankEggList, Nothing};
        case Stock::Teams: return {&Net::RequestTeamList, [](auto& net, auto& player) { player.UpdateTeamSet(net.ResTeamList()); }};
        case Stock::Book: return {&Net::RequestBookStatusList, &KeepBook};
        case Stock::SkillSeeds: return {&Net::RequestHatchSkillSeedList, Nothing};
        case Stock::Products: return {&Net::RequestProductList, Nothing};
        case Stock::DioramaProducts: return {&Net::RequestDioramaProductList, Nothing};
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
        (net->*request)();
        if (!co_await net->WaitReply()) co_return false;
        take(*net, *UserParam::I());
    }
    co_return true;
}

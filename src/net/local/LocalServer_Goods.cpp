// Where a kept player's shops and Labo differ from those for trying things out.
#include "engine/Clock.h"
#include "masterdata/DBTradeShop.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/RewardType.h"
#include "net/Records.h"
#include "net/api/chara.h"
#include "net/api/shop.h"
#include "net/local/LocalServer.h"
#include "ui/rewards/RewardRecord.h"

using namespace webif;

// Their goods are new with each month.
void LocalServer::Answer(const shop::trade_shop_list::Request&) {
    DateTime month = engine::Time::DeviceNow().Date();
    month = month.AddDays(1 - month.Day());
    DateTime next = month.AddDays(31).AddDays(1 - month.AddDays(31).Day());
    auto& list = NewAnswer(m_Answers.ResTradeShopList()).trade_shop_list;
    for (auto shop : GameDataMgr::I()->GetDBTradeShopList())
        AddRecord(list) = {shop->m_Id, month.ToNumber(), next.AddSeconds(-1).ToNumber()};
}

// Whoever has no room for a kaiju finds it in the present box.
void LocalServer::SendSurplus() {
    constexpr u32 Comment = 96;
    auto& kaijus = m_Answers.ResCharaList()->result->chara_list;
    for (u64 room = RoomForKaijus(); kaijus.size() > room && !IsInTeam(kaijus.back()->user_chara_id); kaijus.pop_back()) {
        UICommon::RewardRecord record;
        record.m_RewardType = RewardType::Character;
        record.m_VariableId = kaijus.back()->chara_param_id;
        record.m_Rarity = static_cast<Rarity>(kaijus.back()->rarity);
        record.m_Level = static_cast<u32>(kaijus.back()->level);
        record.m_RewardNum = 1;
        AddPresent(record, Comment, "");
    }
}

void LocalServer::Answer(const chara::edit_user_chara_name::Request& request) {
    CheckText(request.name);
    if (!DebugFindChara(request.user_chara_id)) Refuse(ResultCode::E9000);
    OfflineServer::Answer(request);
}
// No screen asks for these two. They change nothing.
void LocalServer::Answer(const chara::level_limit_break::Request& request) {
    NewAnswer(m_Answers.ResLevelLimitBreak()) = {DebugFindChara(request.user_chara_id), Purse()};
}
void LocalServer::Answer(const chara::free_element_select::Request& request) {
    NewAnswer(m_Answers.ResCharaFreeElementSelect()).chara_info = DebugFindChara(request.user_chara_id);
}

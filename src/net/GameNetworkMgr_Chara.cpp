// The collection: its kaiju, their flags and names, the teams, the picture book.
#include "core/ServiceEndStatus.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/chara.h"
#include "player/TeamSet.h"
#include "player/localsave/LocalLibrary.h"

using webif::common::chara_t;

void GameNetworkMgr::RequestCharaList() {
    if (IsOfflineMode()) DebugCreateResCharaList();
    else Send(webif::chara::chara_list::Request(), m_ResCharaList);
}

// Offline the new state appears only in the answer. The is_lock flag of the kaiju in
// m_ResCharaList does not change.
void GameNetworkMgr::RequestCharaLock(u64 userCharaId, bool isRegister) {
    if (IsOfflineMode()) {
        NewAnswer(m_ResCharaLock).is_register = isRegister;
        return;
    }
    webif::chara::chara_lock::Request request;
    request.is_register = isRegister;
    request.user_chara_id = userCharaId;
    Send(request, m_ResCharaLock);
}

// Offline the flag is written on the whole collection, so choosing a new favourite clears the old
// one in the same pass. An id that matches no kaiju leaves none marked.
void GameNetworkMgr::RequestFavorite(u64 userCharaid) {
    if (IsOfflineMode()) {
        NewRecord(m_ResPartner);
        if (m_ResCharaList)
            for (auto& c : m_ResCharaList->result->chara_list) c->is_favorite = c->user_chara_id == userCharaid;
        return;
    }
    webif::chara::favorite::Request request;
    request.user_chara_id = userCharaid;
    Send(request, m_ResPartner);
}

void GameNetworkMgr::RequestSupport(u64 userCharaid) {
    if (IsOfflineMode()) return NewRecord(m_ResSupport);
    webif::chara::support::Request request;
    request.user_chara_id = userCharaid;
    Send(request, m_ResSupport);
}

void GameNetworkMgr::RequestCharaEditUserCharaName(u64 userCharaId, const std::string& nickName) {
    if (IsOfflineMode()) return;
    webif::chara::edit_user_chara_name::Request request;
    request.user_chara_id = userCharaId;
    request.name = nickName;
    Send(request, m_ResCharaEditUserCharaName, {::ResultCode::E9003});
}

void GameNetworkMgr::RequestBookStatusList() {
    // The end of the service is tested before offline mode, so the book then comes from the device
    // in either mode. It is loaded afresh on each call, whereas the offline book is made once.
    if (ServiceEndStatus::IsServiceEnded() || ServiceEndStatus::IsRefundEnded()) m_ResBookStatusList = LocalLibrary().Load();
    else if (IsOfflineMode()) DebugCreateBookStatusList();
    else Send(webif::chara::book_status_list::Request(), m_ResBookStatusList);
}

void GameNetworkMgr::RequestTeamList() {
    if (IsOfflineMode()) DebugTeamList();
    else Send(webif::chara::team_list::Request(), m_ResTeamList);
}

// All teams are sent in one request, together with the numbers of the current, offense and defense
// teams. Offline the edit is dropped, and m_ResTeamList stays as it was.
void GameNetworkMgr::RequestTeamEdit(const User::TeamSet& teamSet) {
    if (IsOfflineMode()) return;
    using Team = webif::chara::team_edit::Request::team_info_t;
    constexpr int OwnMembers = Global::TeamMemberSupportIdx;  // the borrowed kaiju is never sent
    webif::chara::team_edit::Request request;
    u32 no = 0;
    for (auto& from : teamSet.m_TeamData) {
        Team& to = AddRecord(request.team_info);
        // The team number is the position in m_TeamData counted from 1, so the order of that list
        // decides which team is which.
        to.team_no = ++no;
        for (int i = 0; i < OwnMembers; ++i) {
            auto member = Shared<Team::team_chara_list_t>::Make();
            // An empty slot still gets a record under its own number, with user_chara_id left at
            // its default. With a kaiju in slots 0 and 2 only, keys 1, 2 and 3 are all sent.
            if (auto& unit = from.m_UsreCharaDataList.at(static_cast<size_t>(i))) member->user_chara_id = unit->UserCharaId();
            to.team_chara_list.Add(i + 1, member);
        }
        to.leader_chara_no = static_cast<u32>(from.m_LeaderIdx);
        // Zero means that no such user id is set, and the field then stays at its default.
        if (u64 gelda = from.GeldaSpAttackUserId()) to.user_chara_id = gelda;
    }
    request.current_team_no = static_cast<u32>(teamSet.m_CurrentTeamNo);
    request.arena_offense_team_no = static_cast<u32>(teamSet.m_ArenaOffenseTeamNo);
    request.arena_defense_team_no = static_cast<u32>(teamSet.m_ArenaDefenseTeamNo);
    Send(request, m_ResTeamEdit);
}

// ---- Offline: m_ResCharaList is the collection, and the answers of the whole family change it in place

Shared<chara_t> GameNetworkMgr::DebugCreateChara(u64 id) const {
    // Builds a level 1 kaiju from the master data without adding it to the collection. Callers
    // that need other values, such as the owner's id or a higher rarity, overwrite them
    // afterwards.
    auto chara = Shared<chara_t>::Make();
    auto param = GameDataMgr::I()->GetDBCharaParam(id);
    // An unknown id borrows the rarity and skills of another row, but chara_param_id still holds
    // the id that was asked for.
    if (!param) param = GameDataMgr::I()->GetDBCharaParamFromIdx(1);
    // DebugGetChara subtracts the same 1234 to get back to the parameter id, so the two must
    // change together: 106 becomes 1340 and 1340 leads back to 106.
    chara->user_chara_id = id + 1234;
    chara->chara_param_id = id;
    chara->name = Text::Empty();
    chara->exp = 1;
    chara->level = 1;
    chara->sp_attack_level = 1;
    chara->skill_list = List<Shared<chara_t::skill_t>>::Empty();
    // Without any parameter row the kaiju is still usable, with an empty skill list and no rarity
    // set.
    if (!param) return chara;
    chara->rarity = Idx(param->m_Rarity);
    // The unique skill takes slot 0, and the common skills below start at slot 1.
    if (u64 unique = param->m_UniqueSkillId) AddRecord(chara->skill_list) = {unique + 10000, 2, unique, 0, 1};
    u64 slot = 0;
    for (u64 common : param->m_CommonSkillId) {
        // The slot is counted before the zero test, so an empty place keeps its number: common
        // skills 5, 0, 7 land in slots 1 and 3.
        ++slot;
        if (common != 0) AddRecord(chara->skill_list) = {common + 220000, 1, common, slot, 1};
    }
    return chara;
}

void GameNetworkMgr::DebugCreateResCharaList() {
    // The list is built once. Later offline requests change its records in place, and building it
    // again would undo what they did.
    if (m_ResCharaList) return;
    auto& list = NewAnswer(m_ResCharaList).chara_list = List<Shared<webif::chara::chara_list::Response::result_t::chara_t>>::Empty();
    m_ResCharaList->result_code = "S0000";
    std::vector<u64> members = {106, 107, 113};
    u64 idx = 0;
    for (auto param : GameDataMgr::I()->GetDBCharaParamList()) {
        // The number advances before the filter, so it is the position in the master list and
        // skips values where rows are left out.
        u64 number = idx++, id = param->m_Id;
        if (id < 100 || id > 99999) continue;
        auto& chara = AddRecord(list);
        // Only the common part of the record is copied, and it overwrites the whole of that part.
        // The changes below therefore have to come after it.
        static_cast<chara_t&>(chara) = *DebugCreateChara(id);
        // Kaiju in the collection are known by their position, not by the id + 1234 that
        // DebugCreateChara gave them.
        chara.user_chara_id = number;
        chara.is_lock = number > 160;
        if (id == 109) {
            chara.rarity = 6;
            chara.level = 90;
            chara.is_favorite = 1;
        }
        // std::erase returns how many elements it removed, so the flag is 1 for an id found in
        // members and 0 otherwise. The id is used up by this, and a second row with the same id
        // would get 0.
        chara.is_belonging = std::erase(members, id);
    }
}

// Returns the collection's own record, so a change made through it is seen by later requests. The
// result is empty when there is no collection or no kaiju with this id.
Shared<chara_t> GameNetworkMgr::DebugFindChara(u64 userId) const {
    if (m_ResCharaList)
        for (auto& c : m_ResCharaList->result->chara_list)
            if (c->user_chara_id == userId) return c;
    return {};
}

// Unlike DebugFindChara this does not come back empty. An id outside the collection is taken as
// one made by DebugCreateChara and gives a new kaiju that nobody else holds.
Shared<chara_t> GameNetworkMgr::DebugGetChara(u64 userId) const {
    auto chara = DebugFindChara(userId);
    return chara ? chara : DebugCreateChara(userId - 1234);
}

void GameNetworkMgr::DebugTeamList() {
    if (m_ResTeamList) return;
    // The members come from the collection, so it has to exist before they are picked.
    DebugCreateResCharaList();
    std::vector<Shared<chara_t>> members;
    for (auto& c : m_ResCharaList->result->chara_list)
        if (c->is_belonging == 1) members.push_back(c);
    // Exactly three places are kept: extra members are cut off, and missing ones are filled with
    // empty pointers.
    members.resize(3);
    auto& result = NewAnswer(m_ResTeamList);
    result.current_team_no = 1;
    for (u32 no = 1; no <= Global::TeamMax; ++no) {
        auto& team = AddRecord(result.team_info);
        team.team_no = no;
        team.team_name = Text::Empty();
        team.leader_chara_no = 1;
        u32 order = 0;
        // The teams share the same three kaiju records, so a change to one of them shows in every
        // team.
        for (auto& member : members) AddRecord(team.team_chara_list) = {++order, member};
    }
}

void GameNetworkMgr::DebugCreateBookStatusList() {
    if (m_ResBookStatusList) return;
    auto& list = NewAnswer(m_ResBookStatusList).status_list;
    // The book takes in every row of the master data, without the id range that limits the
    // collection.
    for (auto param : GameDataMgr::I()->GetDBCharaParamList()) AddRecord(list) = {param->m_Id, 1};
}

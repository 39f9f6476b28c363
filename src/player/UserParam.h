// The client's copy of the player's state on the server. Screens read it; only answers of the server change it,
// and a few choices that are carried from screen to screen.
#pragma once
#include <array>
#include <vector>

#include "core/Singleton.h"
#include "core/enums/EventType.h"
#include "engine/DateTime.h"
#include "engine/OrderedMap.h"
#include "engine/Values.h"
#include "masterdata/enums/TutorialStep.h"
#include "net/api/enums.h"

enum class CostKind : int;
enum class EventPos : int;
enum class QuestKind : int;
enum class RewardType : int;
namespace OutGameDef {
struct FriendBasicParam;
}
namespace webif::common {
struct chara_t;
struct property_t;
struct reward_info_t;
struct user_t;
struct user_param_t;
struct vitality_t;
}  // namespace webif::common
namespace webif::account {
struct push_notice_setting_list_t;
}
// Answers whose nested records are handed over.
namespace webif::account::user_info {
struct Response;
}
namespace webif::chara::chara_list {
struct Response;
}
namespace webif::chara::dna_list {
struct Response;
}
namespace webif::chara::team_list {
struct Response;
}
namespace webif::common::get_banner {
struct Response;
}
namespace webif::diorama::get_detail {
struct Response;
}
namespace webif::diorama::item_list {
struct Response;
}
namespace webif::hatch::blank_egg_drop_list {
struct Response;
}
namespace webif::item::item_list {
struct Response;
}
namespace webif::quest::progress {
struct Response;
}

namespace User {

class TeamData;
class TeamSet;
class UserCharaData;
class UserDioramaData;
class UserDioramaItem;

struct UserItemData {
    u64 m_ItemId = 0, m_ItemNum = 0;
};

struct UserData {
    u64 m_UserId = 0, m_PlayerCode = 0;
    std::string m_UserName = "ヴォサック", m_Profile = "よろしくお願いします！";
    int m_UserRank = 0;
    u64 m_UserExp = 0, m_PayCurrency = 0, m_FreeCurrency = 0, m_Gold = 0;
    int m_CharaStorageMax = 0, m_CharaNum = 0, m_FriendStorageMax = 0, m_FriendNum = 0;
    DateTime m_LastLoginDate, m_GameStartDate;
    int m_TotalLoginNum = 0, m_ContinuousLoginNum = 0;
    std::vector<UserItemData> m_UserItemList;  // in the server's order
    u64 TotalCurrency() const { return m_PayCurrency + m_FreeCurrency; }
};

// Counters that recover with time.
struct UserVitality {
    u32 m_Stamina = 0, m_MaxStamina = 0;
    DateTime m_StaminaRecoveryDate;
    u32 m_ArenaCount = 0, m_MaxArenaCount = 0;
    DateTime m_ArenaCountRecoveryDate;
    u32 m_DnaQuestCount = 0, m_MaxDnaQuestCount = 0;
    DateTime m_DnaQuestCountRecoveryDate;
    u32 m_FactorQuestCount = 0, m_MaxFactorQuestCount = 0;
    DateTime m_FactorQuestCountRecoveryDate;
    // How stamina comes back, for the player, his header and the game's own server: so many points until now, and when so many are back.
    static u64 RecoveredStamina(const DateTime& since, const DateTime& now);
    static DateTime StaminaDate(const DateTime& since, double points);
    u32 GetaAssumedRecoveredStamina() const;  // with what has come back since the server last told
    TimeSpan NextStamina() const;             // until one more is back
    DateTime FullStaminaDate() const { return StaminaDate(m_StaminaRecoveryDate, static_cast<double>(m_MaxStamina) - m_Stamina); }
};

struct EventData {
    u64 m_EventId = 0;
    EventType m_EventType = EventType::None;
    DateTime m_StartDate, m_EndDate;
    bool m_IsPeriodDisplay = true;
};

struct BannerData {
    u64 m_BannerId = 0;
    TransitionKind m_TransitionKind = TransitionKind::None;  // where a tap leads
    u64 m_EventId = 0;
    Text m_Information_URL;
    std::string m_ImagePath;
    u64 m_Priority = 0;  // higher shows first
    DateTime m_StartDate, m_EndDate;
};
// Below 0 when x shows before y.
int CompareBanners(const BannerData& x, const BannerData& y);

// Which skill eggs the quests of a kind drop, as far as they were asked for.
struct SkillGeneratorData {
    using Drops = Shared<webif::hatch::blank_egg_drop_list::Response>;
    OrderedMap<QuestKind, Drops> m_TempBlankeggDropDic;
    Drops GetHatchBlankEggDropList(QuestKind quest_kind) const { return m_TempBlankeggDropDic.Get(quest_kind); }
    bool IsRegistered(QuestKind quest_kind) const { return m_TempBlankeggDropDic.Contains(quest_kind); }
    void SetHatchBlankEggDropList(const Drops& drops, QuestKind quest_kind) { m_TempBlankeggDropDic.Set(quest_kind, drops); }
    void Clear() { m_TempBlankeggDropDic.Clear(); }
};

class UserParam : public Singleton<UserParam> {
public:
    UserParam() { Init(); }
    ~UserParam();
    void Init();  // as before a log-in

    // ---- Profile and wallet
    Text DeviceToken;
    const Shared<User::UserData>& UserData() const { return m_UserData; }
    u64 UserId() const { return m_UserData->m_UserId; }
    const std::string& UserName() const { return m_UserData->m_UserName; }
    void UserName(const std::string& v) { m_UserData->m_UserName = v; }
    const std::string& UserProfile() const { return m_UserData->m_Profile; }
    void UserProfile(const std::string& v) { m_UserData->m_Profile = v; }
    int UserRank() const { return m_UserData->m_UserRank; }
    u64 UserExp() const { return m_UserData->m_UserExp; }
    u64 PayCurrency() const { return m_UserData->m_PayCurrency; }
    void PayCurrency(u64 v) { m_UserData->m_PayCurrency = v; }
    u64 FreeCurrency() const { return m_UserData->m_FreeCurrency; }
    void FreeCurrency(u64 v) { m_UserData->m_FreeCurrency = v; }
    u64 Gold() const { return m_UserData->m_Gold; }
    void Gold(u64 v) { m_UserData->m_Gold = v; }
    u64 TotalCurrency() const { return m_UserData->TotalCurrency(); }
    u64 DispTotalCurrcy() const;

    // ---- What the player holds
    const std::vector<UserItemData>& UserItemDataList() const { return m_UserData->m_UserItemList; }
    u64 GetItemNum(u64 itemId) const;
    u64 VossaksCoin() const;
    u64 AllPurposeFactor() const;
    u64 GetRewardPossessionNum(RewardType rewardType, u64 id) const;
    u64 GetCostPossessionNum(CostKind costKind, u64 costId) const;

    // ---- Tutorial and push settings
    bool IsEndTutorial(TutorialStep step) const;
    void OnEndTutorial(TutorialStep step);
    void SetTutorialEndLocal(TutorialStep step);  // not for None
    bool IsPushSetting(PushSettingNo settingNo) const;
    void SetPushSettingList(const List<Shared<webif::account::push_notice_setting_list_t>>& list);  // what it names

    // ---- Badges of the home screen
    bool HomeBadgeMarketUnPaid = false, HomeBadgeMarketNew = false, HomeBadgeQuest = false;
    u32 HomeBadgePresentCount = 0, HomeBadgeMenuCount = 0, HomeBadgeBeginnerMissionCount = 0, HomeBadgeMissionCount = 0;
    bool HomeBadgeChara() const;  // a new kaiju has come; kept on the device
    void OnHomeBadgeChara();
    void OnHomeBadgeChara(const Shared<webif::common::reward_info_t>& rewardInfo);  // when it brings one
    void OffHomeBadgeChara();

    // ---- Arena and market
    bool IsArenaOpen = false;
    bool IsArenaUnlocked() const { return IsEndTutorial(TutorialStep::ArenaOpen); }  // by the player's progress
    const DateTime& ArenaStartDate() const { return m_ArenaStartDate; }
    const DateTime& ArenaEndDate() const { return m_ArenaEndDate; }
    bool IsMarketPenalty() const { return m_IsMarketPenalty; }
    bool MarketBidPriceLimitOpen = false;  // the limit has just been raised

    // ---- The next battle
    u64 SelectQuestId = 0;
    Shared<OutGameDef::FriendBasicParam> SupportParam;  // the chosen friend, or none
    u64 SelectSupportUserId() const;
    const std::array<u64, 3>& GetAchievedQuestChallengeId() const { return m_AchievedQuestChallengeId; }
    DateTime MaterialQuestListGetTime;
    bool IsMaterialQuestDateChange() const;  // fetched on another day

    // ---- Kaiju and DNA (UserParam_Chara.cpp). The maps keep the server's order.
    const OrderedMap<u64, Shared<UserCharaData>>& UserCharaDicList() const { return m_UserCharaList; }
    const OrderedMap<u64, Shared<UserCharaData>>& UserGeldaSpDicList() const { return m_UserGeldaSpList; }
    void SetUserCharaData(const Shared<webif::chara::chara_list::Response>& response);
    void UpdateUserCharaData(const Shared<webif::common::chara_t>& chara);  // replaces the unit; holders of the old one keep it
    Shared<UserCharaData> GetUserCharaData(u64 userCharaId) const;
    u64 GetCharaNum(u64 charaParamId) const;
    Shared<UserCharaData> GetFavoriteChara() const;
    void SetFavoriteChara(u64 userCharaId);
    void SetSupportChara(u64 userCharaId);
    void UpdateDnaList(const Shared<webif::chara::dna_list::Response>& response);
    u64 GetDnaNum(u64 id) const;  // of the hero special attacks: pieces
    const OrderedMap<u64, u64>& UserDnaList() const { return m_UserDnaList; }
    const OrderedMap<u64, u64>& UserPieceList() const { return m_UserPieceList; }
    OrderedMap<u64, u64> UserDnaAndPieceList() const;

    // ---- Teams (UserParam_Chara.cpp)
    const User::TeamSet& TeamSet() const { return *m_TeamSet; }  // copy it to edit
    void TeamSet(const User::TeamSet& v);
    Shared<TeamData> SelectTeamData() const;  // a copy of the current team with the chosen friend's kaiju, which only this has
    void UpdateTeamSet(const Shared<webif::chara::team_list::Response>& response);

    // ---- Answers of the server (UserParam_Update.cpp)
    void UpdateUserInfo(const Shared<webif::account::user_info::Response>& response);
    void UpdateProperty(const Shared<webif::common::property_t>& property);
    void UpdateUser(const webif::common::user_t& user);
    void UpdateUserParam(const Shared<webif::common::user_param_t>& userParam);
    void UpdateUserRank(u64 userRank);  // never down
    void UpdateUserExp(u64 userExp);
    void SetUserItemData(const Shared<webif::item::item_list::Response>& response);
    void SetAchievedQuestChallengeId(const List<u64>& ids);  // all three anew
    void AddAchievedQuestChallengeId(const List<u64>& ids);  // those that are not 0, in their places

    // ---- Events, banners and counters (UserParam_Update.cpp)
    const std::vector<EventData>& EventDataList() const { return m_EventDataList; }
    std::vector<EventData> GetEventDataList(EventPos pos) const;
    std::vector<EventData> GetQuestEventDataList(QuestKind questKind) const;
    const std::vector<BannerData>& BannerDataList() const { return m_BannerDataList; }
    const std::vector<BannerData>& UnBannerDataList() const { return m_UnBannerDataList; }  // questionnaires
    bool IsUnBannerData() const { return !m_UnBannerDataList.empty(); }
    void UpdateBannerData(const Shared<webif::common::get_banner::Response>& response);
    User::UserVitality UserVitality() const { return m_UserVitality; }
    void UpdateVitality(const Shared<webif::common::vitality_t>& vitality);
    void UpdateStamina(u32 stamina);  // so much is left now
    void UpdateDnaQuestCount(u32 dnaQuestCount) { m_UserVitality.m_DnaQuestCount = dnaQuestCount; }
    void UpdateFactorQuestCount(u32 factorQuestCount) { m_UserVitality.m_FactorQuestCount = factorQuestCount; }

    // ---- Diorama and skill eggs (UserParam_Diorama.cpp)
    const OrderedMap<u64, Shared<UserDioramaItem>>& UserDioramaItemList() const { return m_UserDioramaItemList; }
    int GetDioramaItemNum(u64 itemId) const;
    std::vector<Shared<UserDioramaItem>> GetPoseDioramaItem(u64 charaDioramaId) const;
    u64 GetDefaultBaseid() const;
    void SetUserDioramaItem(const Shared<webif::diorama::item_list::Response>& response);
    const Shared<User::UserDioramaData>& UserDioramaData() const { return m_UserDioramaData; }
    void SetUserDioramaData(const Shared<webif::diorama::get_detail::Response>& response);
    void ResetUserDioramaData();
    void SetDebugUserDioramaData(const Shared<User::UserDioramaData>& data) { m_UserDioramaData = data; }
    SkillGeneratorData& GetSkillGeneratorData() { return m_SkillEggGeneratorData; }

private:
    void SetTutorialEnd(const webif::account::user_info::Response& response);
    void SetEvents(const webif::account::user_info::Response& response);

    Shared<User::UserData> m_UserData;
    User::UserVitality m_UserVitality;
    std::vector<EventData> m_EventDataList;
    std::vector<BannerData> m_BannerDataList, m_UnBannerDataList;
    Shared<User::TeamSet> m_TeamSet;
    OrderedMap<u64, Shared<UserCharaData>> m_UserCharaList, m_UserGeldaSpList;
    OrderedMap<u64, u64> m_UserDnaList, m_UserPieceList;
    std::array<bool, 13> m_IsEndTutorialStep{};
    std::array<bool, 7> m_IsPushSetting{};
    bool m_IsMarketPenalty = false;
    DateTime m_ArenaStartDate, m_ArenaEndDate;
    std::array<u64, 3> m_AchievedQuestChallengeId{};
    SkillGeneratorData m_SkillEggGeneratorData;
    OrderedMap<u64, Shared<UserDioramaItem>> m_UserDioramaItemList;
    Shared<User::UserDioramaData> m_UserDioramaData;
};

}  // namespace User

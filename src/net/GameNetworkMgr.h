// The client's one gateway to the game server. A screen calls the operation named after the API and waits:
//
//     auto* net = GameNetworkMgr::I();
//     net->RequestCharaList();
//     if (!co_await net->WaitReply()) co_return;  // told to the player already; the title comes next
//     User::UserParam::I()->SetUserCharaData(net->ResCharaList());
//
// Some operations leave a refusal to their caller (their list of codes, in GameNetworkMgr_<Family>.cpp):
//
//     net->RequestNameEdit(name);
//     if (!co_await net->WaitReply()) {
//         if (!net->IsApiError()) co_return;
//         net->ApiErrorProcessed(true);  // within two seconds, or the common error popup opens
//         co_await ShowRefusal(net->ResultCode());
//     }
//
// With the access point Offline every operation answers at once.
#pragma once
#include <functional>
#include <optional>

#include "core/SingletonMonoBehaviour.h"
#include "core/TState.h"
#include "engine/DateTime.h"
#include "engine/OrderedMap.h"
#include "masterdata/enums/TutorialStep.h"
#include "net/AccessPoint.h"
#include "net/ResultCode.h"
#include "net/api/enums.h"

struct QuestEndParam;
enum class QuestKind : int;
enum class MissionType : int;
enum class LaboBoardCostType : int;
namespace DB {
struct DBRewardDetail;
}
namespace User {
class TeamSet;
class UserDioramaData;
}  // namespace User
namespace Network::WebRequest {
class Post;
}
namespace webif::common {
struct Request;
struct Response;
struct chara_t;
struct user_t;
struct friend_t;
struct reward_info_t;
struct property_t;
struct user_param_t;
struct vitality_t;
}  // namespace webif::common
namespace webif::market {
struct goods_t;
}
namespace webif::quest::end {
struct Request;
}
#define API(family, name, slot)     \
    namespace webif::family::name { \
    struct Response;                \
    }
#include "net/Apis.inc"
#undef API

class GameNetworkMgr : public SingletonMonoBehaviour<GameNetworkMgr> {
    COMPONENT(GameNetworkMgr, engine::Component)

    using AccessPoint = ::AccessPoint;
    using OneDayFlagKind = ::OneDayFlagKind;
    using ResultCodeType = ::ResultCodeType;
    using QuestEndParam = ::QuestEndParam;
    MEMBER_ENUM(State, None = 0, CheckDateChange, DateChangePopup, CheckSignal, BadSignalPopup, StartConnect, WaitResponse, TimeOutPopup,
                LoginErrorPopup, Maintenance, VersionError, ServiceEnd, Error, ApiError, End)

    static constexpr float TimeoutLimitationTime = 20;  // seconds that one attempt may take
    static constexpr int TimeoutLimitationCount = 2;    // attempts before the player is asked
    static constexpr float ApiErrorTimeOutTime = 2;     // seconds for a caller to deal with a code of its own

    // ---- How the current request stands
    bool IsConnected() const;
    bool IsError() const { return m_State.Is(State::Error); }
    bool IsApiError() const { return m_IsApiError; }
    void IsApiError(bool v) { m_IsApiError = v; }
    bool ApiErrorProcessed() const { return m_ApiErrorProcessed; }
    void ApiErrorProcessed(bool v) { m_ApiErrorProcessed = v; }
    ::ResultCode ResultCode() const { return m_ResultCode; }
    bool IsDispConnecting() const { return m_IsDispConnecting; }
    // To the end of the last request. True only with its answer in ResX(). False comes at once, without waiting for
    // a popup's button, and also when another request took its place. After the refund period (ServiceEndStatus)
    // nobody answers: only the title scene needs to ask for that, all others are led there.
    engine::Wait<bool> WaitReply() const;
    bool LeadsToTitle() const;  // after a failure, by a popup: no screen acts any more
    void ResetState();
    void ToTitle();

    // ---- Access point and the player's identity on it
    AccessPoint CrntAccessPoint() const { return m_AccessPoint; }
    void CrntAccessPoint(AccessPoint ap) { m_AccessPoint = ap; }
    static AccessPoint DefaultAccessPoint();  // the setting "access_point"
    bool IsOfflineMode() const { return m_AccessPoint == AccessPoint::Offline; }
    std::string CurtDomainName() const { return AccessDomainName(m_AccessPoint); }
    static const char* AccessPointName(AccessPoint ap);
    static std::string AccessDomainName(AccessPoint ap);  // the settings "server_test", "server_production"...
    Prop<bool> IsAppleTestFromProduction;
    bool SetUserKey(const std::string& userKey);
    void DeleteUserKey();
    bool IsInitialLogin() const;
    bool SetPlayerCode(u64 playerCode);
    u64 GetPlayerCode() const;
    std::string GetBirthDateStr() const;
    bool SetBirthDateStr(const std::string& s);
    bool IsBirthDateStr() const;
    void OnOneDayFlag(OneDayFlagKind kind);
    bool IsOneDayFlag(OneDayFlagKind kind) const;
    void ResetOneDayFlag();

    // ---- The game's time
    DateTime GetDateTimeNow() const;                  // the server's clock, or the device's when Offline
    static DateTime GetNextLoginDate(DateTime last);  // the first 04:00 after it
    bool IsToDayFirstLogin() const;
    bool IsDateLineChange() const;
    static bool TryParseDateTime(u64 number, DateTime& date);
    static bool TryParseServerDateTime(const DateTime& date, u64& number);

    // ---- Newer resources on the asset server
    u64 ResourceUpdateDate() const { return m_ResourceUpdateDate; }
    bool IsNeedResourceUpdate() const;
    engine::Routine CheckResourceUpdate();

    // ---- login
    void RequestLoginGetResourceUrl();
    void RequestLoginNance();
    engine::Routine RequestLogin();
    void RequestLoginBonus();

    // ---- common, account
    void RequestGetTransaction();
    void RequestDateLineUpdate();
    void RequestGetBanner();
    void RequestSetMoveAccount(const std::string& pass);
    void RequestExecMoveAccount(u64 playerCode, const std::string& pass);
    void RequestUserInfo();
    void RequestNameEdit(const std::string& userName);
    void RequestProfileEdit(const std::string& userProfile);
    void RequestTutorialStep(TutorialStep step, u64 targetCount = 0);
    void RequestPushNoticeSetting(const OrderedMap<PushSettingNo, bool>& settingList);
    void RequestWarningBrowsing();

    // ---- present, item, mission
    void RequestPresentList();
    void RequestGetPresent(const List<u64>& getPresentIdList);
    void RequestItemList();
    void RequestItemUse(u64 item_id);
    void RequestMissionProgress(MissionType missionType);
    void RequestMissionGetReward(const List<u64>& getUserMissonId);

    // ---- chara
    void RequestCharaList();
    void RequestCharaLock(u64 userCharaId, bool isRegister);
    void RequestFavorite(u64 userCharaid);
    void RequestSupport(u64 userCharaid);
    void RequestCharaEditUserCharaName(u64 userCharaId, const std::string& nickName);
    void RequestBookStatusList();
    void RequestTeamList();
    void RequestTeamEdit(const User::TeamSet& teamSet);
    void RequestCompose(u64 targetUserCharaId, const List<u64>& materialUserCharaIdList, const OrderedMap<u64, u32>& materialItemIdList);
    void RequestSkillInherit(u64 targetCharaId, u64 inheritSkillId, u32 slotNo);
    void RequestSkillStrengthen(u64 userSkillId, u64 strengthenTargetLevel);
    void RequestSpAttackStrengthen(u64 userCharaId, u64 strengthenTargetLevel);
    void RequestEvolution(u64 userCharaId, bool isPriorityUniversal);
    void RequestLevelLimitBreak(u64 userCharaId);
    void RequestCharaBoardOpen(u64 userCharaId, u64 boardId, LaboBoardCostType costType);
    void RequestCharaElementOpen(u64 userCharaId, u64 elementId, u64 freeElementId, u32 facterPriority, u64 materialUserCharaId);
    void RequestCharaFreeElementSelect();
    void RequestCharaFreeElementReset(u64 userCharaId, u64 elementId, u64 freeElementId);
    void RequestDnaList();
    void RequestDnaExtraction(const List<u64>& userCharaIdList);
    void RequestDnaRestore(u64 dnaParams, u64 dnaValue);
    void RequestBuy(const List<u64>& userCharaIdList);

    // ---- hatch
    void RequestHatchSkillSeedList();
    void RequestHatchBlankEggList();
    void RequestHatchSetBlankEgg(std::optional<u64> userSkillSeedId, u64 skillSeedId, u64 blankEggId);
    void RequestHatchGenerate(const List<u64>& userSkillSeedIds);
    void RequestHatchBlankEggDropList(QuestKind questKind);

    // ---- quest, arena
    void RequestQuestProgress(u64 kind);
    void RequestQuestSupportList();
    void RequestQuestStart(u64 useTeamNo, u64 supportUserId, u64 questId, u32 boostRate, bool isRechallenge, std::optional<u64> towerId);
    void RequestQuestCommit(u64 battleId);
    void RequestQuestEnd(u64 battleId, const List<u64>& enemyList, const List<u64>& challengeList,
                         const Shared<::QuestEndParam>& questEndParam);
    void RequestQuestUpdateRemainHp(u64 battleId, u64 remainHp);
    void RequestArenaHome();
    void RequestArenaRanking();
    void RequestArenaRewardInfo();
    void RequestArenaMatchPvp();
    void RequestArenaCheckMatching(u64 matchingUserId, u64 matchNo);
    void RequestArenaStart(u64 matchingUserId, u64 matchNo);
    void RequestArenaCommit(u64 battleId);
    void RequestArenaEnd(u64 battleId, const Shared<::QuestEndParam>& questEndParam);
    void RequestArenaGiveup(u64 battleId, const Shared<::QuestEndParam>& questEndParam);

    // ---- diorama: kept on the device once the service has ended
    void RequestDioramaHome();
    void RequestDioramaItemList();
    void RequestDioramaGetDetail(u64 saveNo);
    void RequestDioramaSave(u64 saveNo, const Shared<User::UserDioramaData>& userDioramaData);
    void RequestDioramaCopy(u64 fromSaveNo, u64 toSaveNo);
    void RequestDioramaNameEdit(u64 saveNo, const std::string& dioramaName);
    void RequestDioramaDioramaLock(bool isRegister, u64 saveNo);
    void RequestDioramaRemove(u64 saveNo);

    // ---- friend, tower
    void RequestFriendList();
    void RequestFriendApplyList();
    void RequestFriendRequestList();
    void RequestFriendSearch(u64 playerCode);
    void RequestFriendApply(u64 userId);
    void RequestFriendApplyAllow(u64 userId);
    void RequestFriendApplyDeny(u64 userId);
    void RequestFriendRequestDeny(u64 userId);
    void RequestFriendRemove(u64 userId);
    void RequestTowerHome();
    void RequestTowerSelectTower(u64 towerId);
    void RequestTowerMissionPointProgress();
    void RequestTowerGetMissionPointReward(const List<u64>& userPointRewardIdList);

    // ---- shop, market
    void RequestProductList();
    void RequestProductBuy(u64 productId, u64 transactionId);
    void RequestProductUpdate(u64 transactionId);
    void RequestDnaProductBuy(u64 dnaProductId, u64 transactionId);
    void RequestDnaProductUpdate(u64 transactionId);
    void RequestDioramaProductList();
    void RequestDioramaProductBuy(u64 dioramaProductId, u64 transactionId);
    void RequestTradeShopList();
    void RequestTradeGoodsList(std::optional<u64> tradeShopId);
    void RequestTradeBuy(u64 transactionId, u64 tradeShopGoodsId, u64 buyCount);
    void RequestGoodsList(std::optional<u64> goodsId, bool isAdmission, bool usePass, bool isConnectView);
    void RequestBid(u64 goodsId, s32 bidPrice, u64 transactionId);
    void RequestSuccessfulBid(u64 goodsId, u64 transactionId);
    void RequestCancel(u64 goodsId);
    void RequestRankingList(u64 goodsId, bool isConnectView);
    void RequestAddWatchList(u64 goodsId, bool isFavorite);
    void RequestReservationList();
    void RequestReserve(u64 charaParamId, bool isReserve);
    void RequestNoticeList();
    void RequestAnnouncement();

    // ---- The last answer of each API: none before the first one
#define API(family, name, slot) \
    const Shared<webif::family::name::Response>& slot() const { return m_##slot; }
#include "net/Apis.inc"
#undef API

    void OnCreate() override;
    void OnFrame() override;

private:
    // Sends a record (GameNetworkMgr_Send.h). Its answer goes into the slot; the caller handles the codes itself.
    template <class T, class R>
    void Send(T request, Shared<R>& slot, std::vector<::ResultCode> codes = {}, bool isConnectView = true, bool isCheckDateChange = true);
    void FillCommon(webif::common::Request& request) const;
    void Start(std::shared_ptr<Network::WebRequest::Post> request, bool isConnectView, bool isCheckDateChange);
    std::string UrlOf(std::string_view path) const { return CurtDomainName() + std::string(path); }
    static Text AdvertisingId();
    template <class T>
    ResultCodeType Get(Shared<T>& response);
    ResultCodeType Classify(const webif::common::Response* response);
    bool CheckApiError() const;
    bool IsOnItsWay() const;  // the request may still bring an answer, perhaps after a popup's retry
    template <class T>
    static std::string DebugClassElement(const Shared<T>& record);  // as text, a line for each field

    void StateCheckDateChange();
    void StateDateChangePopup();
    void StateCheckSignal();
    void StateBadSignalPopup();
    void StateStartConnect();
    void StateWaitResponse();
    void StateTimeOutPopup();
    void StateLoginErrorPopup();
    void StateMaintenance();
    void StateVersionError();
    void StateServiceEnd();
    void StateError();
    void StateApiError();
    void StateEnd();
    void BackToTitle();
    void Fail(State state);  // after the refund date a failure ends the service instead
    void ReadHttpError();
    void ReadReply();
    // Opens the state's popup once the overlay is free, and answers only for that one.
    bool IsPopupOpen(const std::function<bool()>& open);

    // ---- What the client answers itself when Offline (GameNetworkMgr_<Family>.cpp)
    void DebugLoginBonus();
    Shared<webif::common::reward_info_t> DebugCreateRewardInfo(const DB::DBRewardDetail& detail) const;
    Shared<webif::common::property_t> DebugCreateProperty() const;
    Shared<webif::common::user_param_t> DebugCreateUserParam() const;
    void DebugCreatePresentList();
    void DebugItemList();
    void DebugMissionProgress(MissionType missionType);
    void DebugMissionGetReward(const List<u64>& ids);
    Shared<webif::common::chara_t> DebugCreateChara(u64 id) const;
    Shared<webif::common::chara_t> DebugFindChara(u64 userId) const;  // in the collection, or none
    Shared<webif::common::chara_t> DebugGetChara(u64 userId) const;
    void DebugCreateResCharaList();
    void DebugTeamList();
    void DebugCreateBookStatusList();
    u64 DebugCreateServerDateTime() const;
    void DebugCreateQuestProgress();
    void DebugQuestSupportList();
    Shared<webif::common::user_t> DebugUserInfo() const;
    void DebugQuestStart(u64 questId);
    void DebugQuestEnd(const webif::quest::end::Request& request);
    void DebugArenaRanking();
    void DebugArenaRankingReward();
    void DebugDioramaHome();
    void DebugDioramaItemList();
    void DebugDioramaGetDetail();
    Shared<User::UserDioramaData> GetTestDioramaData() const;
    Shared<webif::common::friend_t> DebugCreateFriend() const;
    template <class T>
    void DebugFriends(List<Shared<T>>& list) const;
    template <class T, class R>
    void SendFriendAction(Shared<R>& slot, u64 userId);
    void DebugCreateDebugGoodsList();
    Shared<webif::market::goods_t> DebugGetGoods(u64 goodsId) const;
    void DebugCreateResGoodsList(std::optional<u64> goodsId, bool isAdmission);
    static void DebugUpdateGoods(webif::market::goods_t& lot, s32 bidPrice);
    void DebugCreateResRankingList(u64 goodsId);
    void DebugCreateProductList();

    u64 m_RequestNo = 0;        // counts the requests
    bool m_IsAnswered = false;  // the current one was, with what it asked for
    int m_TimeoutCount = 0;
    std::shared_ptr<Network::WebRequest::Post> m_Request;
    std::vector<std::shared_ptr<Network::WebRequest::Post>> m_Replaced;  // what they ask for still reaches the server
    std::function<ResultCodeType()> m_GetFunc;
    TState<State> m_State;
    bool m_IsCheckDateChange = true, m_IsConnectView = false, m_IsDispConnecting = false;
    ::ResultCode m_ResultCode = ::ResultCode::None;
    std::string m_ResultCodeStr;
    std::vector<::ResultCode> m_ApiErrorCodeList;
    bool m_IsApiError = false, m_ApiErrorProcessed = false, m_IsPopupOpen = false;
    DateTime m_LastDateLineRequestTime, m_ServerDateTime;
    double m_ClockRest = 0;  // of a frame's time, below one tick of the clock
    bool m_IsDateLineRequest = false, m_IsRequestetResourceUrlAPI = false;
    u64 m_ResourceUpdateDate = 0;
    std::string m_SessionId;
    std::function<void()> m_OnRefundEnd;  // keeps on the device what the server will never take
    AccessPoint m_AccessPoint = AccessPoint::Offline;
    Shared<webif::market::goods_list::Response> m_DebugResGoodsList;  // the market of the Offline client
#define API(family, name, slot) Shared<webif::family::name::Response> m_##slot;
#include "net/Apis.inc"
#undef API
};

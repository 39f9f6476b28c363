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
#include <memory>
#include <optional>

#include "core/SingletonMonoBehaviour.h"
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
namespace webif::common {
struct Request;
}
struct RequestOptions;
#define API(family, name, slot, twice) \
    namespace webif::family::name {    \
    struct Response;                   \
    }
#include "net/Apis.inc"

class GameNetworkMgr : public SingletonMonoBehaviour<GameNetworkMgr> {
    COMPONENT(GameNetworkMgr, engine::Component)

    using AccessPoint = ::AccessPoint;
    using OneDayFlagKind = ::OneDayFlagKind;
    using ResultCodeType = ::ResultCodeType;
    using QuestEndParam = ::QuestEndParam;

    GameNetworkMgr();

    // ---- How the current request stands
    bool IsConnected() const;
    bool IsError() const;
    bool IsApiError() const;
    bool ApiErrorProcessed() const;
    void ApiErrorProcessed(bool v);
    ::ResultCode ResultCode() const;
    bool IsDispConnecting() const;
    // To the end of the last request. True only with its answer in ResX(). False comes at once, without waiting for
    // a popup's button, and also when another request took its place. After the refund period (ServiceEndStatus)
    // nobody answers: only the title scene needs to ask for that, all others are led there.
    engine::Wait<bool> WaitReply() const;
    bool LeadsToTitle() const;  // after a failure, by a popup: no screen acts any more
    // Another request would wipe the answer of this one: whoever must not lose it waits for the line and holds it until he
    // has taken the answer over. What refreshes by itself starts only when the line is free.
    engine::Wait<std::shared_ptr<void>> HoldLine();
    bool IsLineFree() const;
    void ResetState();
    void ToTitle();

    // ---- Access point and the player's identity on it
    AccessPoint CrntAccessPoint() const { return m_AccessPoint; }
    void CrntAccessPoint(AccessPoint ap) { m_AccessPoint = ap; }
    static AccessPoint DefaultAccessPoint();  // the setting "access_point"; throws when it names none
    bool IsOfflineMode() const { return m_AccessPoint == AccessPoint::Offline; }
    bool IsServerOnDevice() const;  // which comes with the game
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
    u64 ResourceUpdateDate() const;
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
#define API(family, name, slot, twice) const Shared<webif::family::name::Response>& slot() const;
#include "net/Apis.inc"

    void OnFrame() override;

private:
    // Sends a request record, or has it answered on the device (GameNetworkMgr_Send.h).
    template <class T>
    void Send(T request);
    template <class T>
    void Send(T request, RequestOptions options);
    template <class T>
    void AnswerOffline(const T& request, RequestOptions options);
    void SendNothing(const std::string& why, bool goesOn = false);
    void FillCommon(webif::common::Request& request) const;
    static Text AdvertisingId();

    struct Parts;
    std::shared_ptr<Parts> m_Parts;
    AccessPoint m_AccessPoint = AccessPoint::Offline;
    double m_ClockRest = 0;  // of a frame's time, below one tick of the clock
};

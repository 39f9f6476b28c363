// The only store on the device: typed values under text keys, in nine sections, each an enciphered file. A save
// replaces its file in one step, so that a crash leaves the new one or the one before.
//
//     LocalSave::I()->SetValue(LocalSave::Item::Battle_Auto, 1, true);
//     int speed = LocalSave::I()->GetInt(LocalSave::Item::Battle_GameSpeed, 0);
#pragma once
#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/Singleton.h"
#include "engine/Enum.h"
#include "engine/OrderedMap.h"
#include "engine/Routine.h"
#include "engine/Values.h"
#include "net/AccessPoint.h"
#include "units/BattleMode.h"
#include "units/Point2.h"

namespace webif::chara::book_status_list {
struct Response;
}
namespace webif::diorama::get_detail {
struct Response;
}
namespace webif::diorama::home {
struct Response;
}
namespace webif::diorama::item_list {
struct Response;
}
namespace webif::quest::start {
struct Response;
}
struct QuestDropItem;
namespace User {
class UserCharaData;
class UserDioramaData;
class UserDioramaItem;
}  // namespace User

class LocalSave : public Singleton<LocalSave> {
public:
    MEMBER_ENUM(Section, Setting = 0, Temporary, BattleRestore, LibraryChara, MarketBanner, ShopNewItem, DownloadedCRC, LocalDiorama,
                LocalLibrary, Num)
    MEMBER_ENUM(TypeNameType, None = 0, String, Int, Ulong, Float)

    // The fixed entries of Setting (up to OfflineModePermission) and of Temporary. Where there is one for each access
    // point, they stand in the order of those.
    MEMBER_ENUM(Item, Option_VolumeSE = 0, Option_VolumeBGM, Option_VolumeVOICE, Option_ImageQuality, Option_AttackScenePlay,
                Option_ForceViewDemo, Option_PreparePhase, Option_Push_Stamina, UserKey_Offline, UserKey_Test, UserKey_Dev, UserKey_Stg,
                UserKey_AppleTest, UserKey_Production, UserKey_Dev2, UserKey_Dev3, UserKey_Dev4, PlayerCode_Offline, PlayerCode_Test,
                PlayerCode_Dev, PlayerCode_Stg, PlayerCode_AppleTest, PlayerCode_Production, PlayerCode_Dev2, PlayerCode_Dev3,
                PlayerCode_Dev4, User_BirthDate, Badge_QuestTop_DNA, Badge_QuestTop_Material, Badge_QuestTop_Limited, TutorialMarketCharaID,
                TutorialGeldaSpCreate, TutorialGeldaSpTeamEdit, TutorialGeldaSpBattle, ResourceUpdateDate, OfflineModePermission,
                User_LastLoginDate_Offline, User_LastLoginDate_Test, User_LastLoginDate_Dev, User_LastLoginDate_Stg,
                User_LastLoginDate_AppleTest, User_LastLoginDate_Production, User_LastLoginDate_Dev2, User_LastLoginDate_Dev3,
                User_LastLoginDate_Dev4, HomeBadge_Chara, Battle_Auto, Battle_GameSpeed, Battle_CameraMode, OneDayFlag_Information_Offline,
                OneDayFlag_Information_Test, OneDayFlag_Information_Dev, OneDayFlag_Information_Stg, OneDayFlag_Information_AppleTest,
                OneDayFlag_Information_Production, OneDayFlag_Information_Dev2, OneDayFlag_Information_Dev3, OneDayFlag_Information_Dev4,
                OneDayFlag_LoginBonus_Offline, OneDayFlag_LoginBonus_Test, OneDayFlag_LoginBonus_Dev, OneDayFlag_LoginBonus_Stg,
                OneDayFlag_LoginBonus_AppleTest, OneDayFlag_LoginBonus_Production, OneDayFlag_LoginBonus_Dev2, OneDayFlag_LoginBonus_Dev3,
                OneDayFlag_LoginBonus_Dev4, OneDayFlag_MarketNews_Offline, OneDayFlag_MarketNews_Test, OneDayFlag_MarketNews_Dev,
                OneDayFlag_MarketNews_Stg, OneDayFlag_MarketNews_AppleTest, OneDayFlag_MarketNews_Production, OneDayFlag_MarketNews_Dev2,
                OneDayFlag_MarketNews_Dev3, OneDayFlag_MarketNews_Dev4, OneDayFlag_NaviWelcomVoice_Offline, OneDayFlag_NaviWelcomVoice_Test,
                OneDayFlag_NaviWelcomVoice_Dev, OneDayFlag_NaviWelcomVoice_Stg, OneDayFlag_NaviWelcomVoice_AppleTest,
                OneDayFlag_NaviWelcomVoice_Production, OneDayFlag_NaviWelcomVoice_Dev2, OneDayFlag_NaviWelcomVoice_Dev3,
                OneDayFlag_NaviWelcomVoice_Dev4, SortFilterSaveData, SkillEggGeneratorFinished, Num)
    MEMBER_ENUM(LocalLibrary, LibraryStatusList = 0)
    MEMBER_ENUM(LocalDiorama, DioramaItems = 0, DioramaInfo_1, DioramaInfo_2, DioramaInfo_3, DioramaInfo_4, DioramaInfo_5, DioramaDetail_1,
                DioramaDetail_2, DioramaDetail_3, DioramaDetail_4, DioramaDetail_5)
    MEMBER_ENUM(BattleRestore, BattleDataVersion = 0, BattleMode, QuestID, BattleID, IsCleared, TeamNo, SupportUserID, RemainEnemyHP,
                TowerAreaID, IsNewArena, IsTrainingMode, StartSuccess, PlayerChara_1, PlayerChara_2, PlayerChara_3, PlayerChara_4,
                PlayerChara_5, PlayerChara_GSP, EnemyChara_1, EnemyChara_2, EnemyChara_3, EnemyChara_4, EnemyChara_5, DropItems, TurnCount)

    static constexpr Section SectionOf(Item item) { return item <= Item::OfflineModePermission ? Section::Setting : Section::Temporary; }

    // An entry's place: a section and a text, or a member of an enumeration that belongs to one.
    struct Key {
        Section section;
        std::string name;
        Key(Section s, std::string n) : section(s), name(std::move(n)) {}
        Key(Item k) : section(SectionOf(k)), name(NameOf(k)) {}
        Key(LocalLibrary k) : section(Section::LocalLibrary), name(NameOf(k)) {}
        Key(LocalDiorama k) : section(Section::LocalDiorama), name(NameOf(k)) {}
        Key(BattleRestore k) : section(Section::BattleRestore), name(NameOf(k)) {}
    };
    struct Content {
        TypeNameType m_Type = TypeNameType::None;
        std::string m_Value;  // as text
    };

    LocalSave();
    void Init() {}  // called to bring the store into being early

    // An entry keeps its kind: a value of another one is refused. Whatever can write a file answers false when that
    // failed; memory then keeps what was set, and the next write of the section tries again.
    bool SetValue(const Key& key, const std::string& value, bool saveImmediate = false) {
        return Set(key, {TypeNameType::String, value}, saveImmediate);
    }
    bool SetValue(const Key& key, const char* value, bool saveImmediate = false) {
        return SetValue(key, std::string(value), saveImmediate);
    }
    bool SetValue(const Key& key, int value, bool saveImmediate = false) {
        return Set(key, {TypeNameType::Int, std::to_string(value)}, saveImmediate);
    }
    bool SetValue(const Key& key, u64 value, bool saveImmediate = false) {
        return Set(key, {TypeNameType::Ulong, std::to_string(value)}, saveImmediate);
    }
    bool SetValue(const Key& key, float value, bool saveImmediate = false);
    // The stored value when there is one of exactly that kind.
    std::string GetString(const Key& key, const std::string& defaultValue = {}) const;
    int GetInt(const Key& key, int defaultValue = 0) const;
    u64 GetUlong(const Key& key, u64 defaultValue = 0) const;
    float GetFloat(const Key& key, float defaultValue = 0) const;
    const Content* GetContent(const Key& key) const;
    bool Exists(const Key& key) const { return GetContent(key); }
    bool Delete(const Key& key, bool saveImmediate = false);

    bool Save(Section section);    // when it can't be written, the file before stays
    void Load(Section section);    // merges into what memory holds
    void Unload(Section section);  // from memory only; the next write loads it first
    void Clear(Section section);   // nothing is kept of it once it is saved
    bool SaveAll(bool includeNonStatic = false);
    const std::map<std::string, Content>& Entries(Section section) const { return m_Sections[static_cast<size_t>(section)].entries; }

    // ---- Options and log-in data (LocalSave_Items.cpp)
    void ApplyAll();
    bool IsInitialLogin(AccessPoint accessPoint) const { return !IsExistUserKey(accessPoint); }
    bool SetUserKey(AccessPoint accessPoint, const std::string& userKey);
    bool IsExistUserKey(AccessPoint accessPoint) const;
    std::string GetUserKey(AccessPoint accessPoint) const;
    bool DeleteUserKey(AccessPoint accessPoint);  // and all that belongs to that account
    // Replaces the account in one write: a crash leaves one of the two.
    bool ReplaceUserKey(AccessPoint accessPoint, const std::string& userKey);
    bool SetPlayerCode(AccessPoint accessPoint, u64 playerCode);
    bool IsExistPlayerCode(AccessPoint accessPoint) const;
    u64 GetPlayerCode(AccessPoint accessPoint) const;
    bool DeletePlayerCode(AccessPoint accessPoint);
    Text GetLastLoginDateString(AccessPoint accessPoint) const;
    bool SetLastLoginDateString(AccessPoint accessPoint, const std::string& lastLoginStr);
    bool OnOneDayFlag(AccessPoint accessPoint, OneDayFlagKind kind);
    bool IsOneDayFlag(AccessPoint accessPoint, OneDayFlagKind kind) const;
    bool ResetOneDayFlag(AccessPoint accessPoint);
    std::string GetBirthDateStr() const { return GetString(Item::User_BirthDate); }
    bool SetBirthDateStr(const std::string& birthDateStr) { return SetValue(Item::User_BirthDate, birthDateStr, true); }
    bool IsBirthDateStr() const { return Exists(Item::User_BirthDate); }
    bool DeleteBirthDate() { return Delete(Item::User_BirthDate, true); }
    u64 GetResourceUpdateDate() const { return GetUlong(Item::ResourceUpdateDate); }
    bool SaveResourceUpdateDate(u64 date) { return SetValue(Item::ResourceUpdateDate, date, true); }
    bool DeleteResourceUpdateDate() { return Delete(Item::ResourceUpdateDate, true); }
    bool IsOfflineModePermission() const { return Exists(Item::OfflineModePermission); }
    bool SetOfflineModePermission() { return SetValue(Item::OfflineModePermission, 1, true); }
    bool SetTutorialMarketCharaID(u64 charaParamId) { return SetValue(Item::TutorialMarketCharaID, charaParamId, true); }
    u64 GetTutorialMarketCharaID() const { return GetUlong(Item::TutorialMarketCharaID); }
    bool SetTutorialWindowFinished(int tutorialWindow);  // a TutorialMgr::WINDOW_STEP
    bool IsTutorialWindowFinished(int tutorialWindow) const;
    bool DeleteTutorialWindowFinished();

    // ---- Badges and checksums (LocalSave_Badges.cpp). A badge is new until it was seen.
    bool IsBadge_QuestTop(Item item) const;
    bool IsBadge_QuestTopAny() const;
    bool AddBadge_QuestTop(Item item);
    bool DeleteBadge_QuestTop(Item item);
    bool UpdateBadge_MarketBanner(const std::vector<u64>& bannerIds);  // those on offer
    bool IsBadge_MarketBanner() const;
    bool ClearBadge_MarketBanner();
    int GetBadge_LibraryChara(u64 charaParamId) const;
    bool SetBadge_LibraryChara(u64 charaParamId, int status);
    bool DeleteBadgeAll();
    bool DownloadedCRC_Set(const std::string& key, const std::string& crc) { return SetValue({Section::DownloadedCRC, key}, crc, true); }
    std::string DownloadedCRC_Get(const std::string& key) const { return GetString({Section::DownloadedCRC, key}); }
    bool DownloadedCRC_DeleteAll() { return DeleteFile(Section::DownloadedCRC); }

    // ---- The battle being fought, to resume it after a crash (LocalSave_Battle.cpp). Written to the file by
    // BattleRestoreSave alone. Single values are read with the getters above.
    struct BattleRestoreInfo {
        u64 battleId = 0, questId = 0;
        int teamNo = 0;
        u64 supportUserId = 0;
        bool isCleared = false;
        Shared<webif::quest::start::Response> questStartInfo;  // none in the arena
        eBattleMode battleMode{};
        int remainEnemyHP = 0;
        u64 towerAreaId = 0;
        bool isNewArena = false, isTrainingMode = false;
    };
    struct BattleRestoreStatus {
        GridMap::Point2 cell;
        int hp = 0;
        float spPoint = 0;
    };
    bool BattleRestoreExists();  // deletes one of another version
    void BattleRestoreReset(const BattleRestoreInfo& battle);
    bool BattleRestoreSave() { return Save(Section::BattleRestore); }
    bool BattleRestoreDelete() { return DeleteFile(Section::BattleRestore); }
    void BattleRestoreStartSuccess(bool isSuccess, bool saveImmediate) {
        SetValue(BattleRestore::StartSuccess, int(isSuccess), saveImmediate);
    }
    bool BattleRestoreIsStartSuccess() const { return GetInt(BattleRestore::StartSuccess) != 0; }
    eBattleMode BattleRestoreGetBattleMode() const;
    bool BattleRestoreIsQuest() const { return !BattleRestoreIsArena(); }
    bool BattleRestoreIsArena() const;
    u64 BattleRestoreGetTowerAreaID() const { return GetUlong(BattleRestore::TowerAreaID); }
    bool BattleRestoreIsNewArena() const { return GetInt(BattleRestore::IsNewArena) == 1; }
    bool BattleRestoreIsTrainingMode() const { return GetInt(BattleRestore::IsTrainingMode) == 1; }
    void BattleRestoreSetTurnCount(int turnCount) { SetValue(BattleRestore::TurnCount, turnCount); }
    void BattleRestoreSetChara(BattleRestore charaSlot, const Shared<User::UserCharaData>& charaData, const BattleRestoreStatus& status);
    Shared<User::UserCharaData> BattleRestoreGetChara(BattleRestore charaSlot, int& errorCount) const;  // none for an empty place
    std::optional<BattleRestoreStatus> BattleRestoreGetStatus(BattleRestore charaSlot) const;
    std::vector<QuestDropItem> BattleRestoreGetDropItemList() const;

    // ---- The picture book's copy for the time after the service (LocalSave_Library.cpp)
    void LocalLibrarySave(const webif::chara::book_status_list::Response& src);
    Shared<webif::chara::book_status_list::Response> LocalLibraryLoad() const;

    // ---- Dioramas, the same way (LocalSave_Diorama.cpp). False: there is no such place to save it.
    void LocalDioramaItemListSave(const OrderedMap<u64, Shared<User::UserDioramaItem>>& items);
    void LocalDioramaDetailSave(const webif::diorama::get_detail::Response& src);
    void LocalDioramaHomeSave(const webif::diorama::home::Response& src);
    bool LocalDioramaSave(u64 saveNo, const Shared<User::UserDioramaData>& userDioramaData);
    void LocalDioramaCopy(u64 fromSaveNo, u64 toSaveNo);
    void LocalDioramaNameEdit(u64 saveNo, const std::string& dioramaName);
    void LocalDioramaLock(u64 saveNo, bool isRegister);
    void LocalDioramaRemove(u64 saveNo);
    Shared<webif::diorama::home::Response> LocalDioramaHomeLoad() const;
    Shared<webif::diorama::item_list::Response> LocalDioramaItemListLoad() const;
    Shared<webif::diorama::get_detail::Response> LocalDioramaDetailLoad(u64 saveNo) const;

    // ---- Sections that are loaded when a screen needs them
    engine::Routine LoadLibraryChara() { return LoadAsync(Section::LibraryChara); }
    engine::Routine LoadLocalDiorama() { return LoadAsync(Section::LocalDiorama); }
    engine::Routine LoadLocalLibrary() { return LoadAsync(Section::LocalLibrary); }
    void UnloadLibraryChara() { Unload(Section::LibraryChara); }
    void UnloadLocalDiorama() { Unload(Section::LocalDiorama); }
    void UnloadLocalLibrary() { Unload(Section::LocalLibrary); }

private:
    struct SectionData {
        std::map<std::string, Content> entries;
        bool isLoaded = false;  // or has been: a write must not lose what the file holds
        bool isLost = false;    // its file gave nothing: it is set aside before the next write
        bool isUnread = false;  // because the device failed to read it, though it may be whole
    };
    std::map<std::string, Content>& Map(Section section) { return m_Sections[static_cast<size_t>(section)].entries; }
    bool Set(const Key& key, Content value, bool saveImmediate);
    engine::Routine LoadAsync(Section section);
    bool DeleteFile(Section section);  // and what memory holds of it: works on a full device too
    void LoadOnce(Section section);
    static bool IsBadgeQuestTop(Item item);
    std::array<SectionData, 9> m_Sections;
};

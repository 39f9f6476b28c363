// The only store on the device: typed values under text keys, in nine sections, each an enciphered file. A save
// replaces its file in one step, so that a crash leaves the new one or the one before.
//
//     LocalSave::I()->SetValue(LocalSave::Item::Battle_Auto, 1, true);
//     int speed = LocalSave::I()->GetInt(LocalSave::Item::Battle_GameSpeed, 0);
//
// BattleRestore, LocalDiorama and LocalLibrary keep whole records in it.
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "core/Singleton.h"
#include "engine/Enum.h"
#include "engine/Routine.h"
#include "engine/Values.h"
#include "net/AccessPoint.h"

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
    static constexpr Section SectionOf(Item item) { return item <= Item::OfflineModePermission ? Section::Setting : Section::Temporary; }

    // An entry's place: a section and a text, or an item.
    struct Key {
        Section section;
        std::string name;
        Key(Section s, std::string n) : section(s), name(std::move(n)) {}
        Key(Item k) : section(SectionOf(k)), name(NameOf(k)) {}
    };
    struct Content {
        TypeNameType m_Type = TypeNameType::None;
        std::string m_Value;  // as text
    };
    using Contents = std::map<std::string, Content>;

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

    bool Save(Section section);  // when it can't be written, the file before stays
    void Load(Section section);  // merges into what memory holds
    void LoadOnce(Section section);
    void Unload(Section section);                            // from memory only; the next write loads it first
    void Clear(Section section);                             // nothing is kept of it once it is saved
    bool DeleteFile(Section section);                        // the same at once: works on a full device too
    bool SaveAll(bool includeNonStatic = false);             // what has changed: another game may write the rest. Tells of a failure
    std::string SetDamagedAside(Section section);            // its file's new name; "" when the file was whole
    std::vector<std::string>& Untold() { return m_Untold; }  // what happened to his files, as the player will read it
    const Contents& Entries(Section section) const { return m_Sections[static_cast<size_t>(section)].entries; }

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
    bool DeleteTutorialWindowFinished();  // and whatever else the lessons have left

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
    bool DownloadedCRC_Set(const std::string& key, const std::string& crc, bool saveImmediate = true) {
        return SetValue({Section::DownloadedCRC, key}, crc, saveImmediate);
    }
    std::string DownloadedCRC_Get(const std::string& key) const { return GetString({Section::DownloadedCRC, key}); }
    bool DownloadedCRC_DeleteAll() { return DeleteFile(Section::DownloadedCRC); }

    // ---- Sections that are loaded when a screen needs them
    engine::Routine LoadLibraryChara() { return LoadAsync(Section::LibraryChara); }
    engine::Routine LoadLocalDiorama() { return LoadAsync(Section::LocalDiorama); }
    engine::Routine LoadLocalLibrary() { return LoadAsync(Section::LocalLibrary); }
    void UnloadLibraryChara() { Unload(Section::LibraryChara); }
    void UnloadLocalDiorama() { Unload(Section::LocalDiorama); }
    void UnloadLocalLibrary() { Unload(Section::LocalLibrary); }

private:
    struct SectionData {
        Contents entries;
        bool isLoaded = false;   // or has been: a write must not lose what the file holds
        bool isChanged = false;  // since then
        bool isUnread = false;   // the device failed to read its file, though it may be whole
        bool isDamaged = false;  // its file gave nothing. It stays until the next write: with a wrong key in the settings all look so
    };
    SectionData& DataOf(Section section) { return m_Sections[static_cast<size_t>(section)]; }
    bool Set(const Key& key, Content value, bool saveImmediate);
    static std::optional<Contents> Read(Section section, const std::string& bytes);  // none when they are damaged
    static Contents ToWrite(Section section, const Contents& entries);
    static bool IsOfPlayer(const Key& key);
    engine::Routine LoadAsync(Section section);
    static bool IsBadgeQuestTop(Item item);
    std::array<SectionData, 9> m_Sections;
    std::vector<std::string> m_Untold;
    std::string m_Trouble;  // of the last write that failed
};

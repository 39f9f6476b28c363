// Limits, tables and small rules that the whole game shares.
#pragma once
#include <algorithm>
#include <array>
#include <string>

#include "engine/Values.h"
#include "masterdata/enums/Rarity.h"

class CharaData;
namespace DB {
struct DBItem;
}
namespace Skill {
enum class SealCategory : int;
enum class UniqueSkillStep : int;
}  // namespace Skill
enum class AttributeType : int;
enum class BoardCostType : int;
enum class BoardElementType : int;
enum class BoardParameterType : int;
enum class CompatibilityType : int;
enum class DioramaItemType : int;
enum class EventPos : int;
enum class EventType : int;
enum class HelpBigCategory : int;
enum class PlayerSide : int;
enum class QuestKind : int;
enum class Race : int;
enum class RewardType : int;
enum class StatusAilment : int;
enum class StatusAilmentCategory : int;
enum class TreasureBoxKind : int;

namespace Global {

// ---- Texts and identities
inline constexpr u64 TutorialQuestID_1st = 1000001011, TutorialQuestID_2nd = 1000001021;  // their teams are laid down
inline constexpr const char* CurrencyName = "ゲルダストーン";
inline constexpr const char* CostType_Stamina = "スタミナ";  // the label of what a quest costs
inline constexpr const char* CostType_Number = "挑戦回数";
inline constexpr const char* INFO_HTML = "Information/info.html";
// Lengths in characters.
inline constexpr int UserNameMax = 10, NickNameMax = 10, DataChangePassMax = 16, UserCodeDigitMax = 9, ArenaRankDigitMax = 6;

// ---- Teams
inline constexpr int TeamMax = 5;
inline constexpr int TeamMemberMax = 5;  // the support member included
inline constexpr int TeamMemberSupportIdx = 4;
inline constexpr int TeamMyMemberMax = 4;

// ---- Kaiju and their skills
inline constexpr int CharaLevelMax = 90;
inline constexpr int BoardMaxNum = 3;
inline constexpr int UpgradeItemSlotNum = 3;
inline constexpr int SkillEquipeMax = 10, SecretSkillEquipMax = 4, CombinationSkillEquipMax = 4;
inline constexpr int CommonSkillEquipMax = 6;
inline constexpr int CommonSkillEquipDefaultNum = 4;  // slots that open by rarity
inline constexpr int CommonSkillEquipMaxOld = 4;
inline constexpr int CommonSkillLevelMax = 20;
inline constexpr int UniqueSkillLevelMax = 10, UniqueSkillLimitBreakLevel = 11, AwakenedUniqueSkillLevelMax = 12;
inline constexpr int DefaultSpAttackLevelMax = 10, GeldaSpAttackLevelMax = 60;
inline constexpr Rarity SpSkillOpenRarity = Rarity::Star_3;
inline constexpr int CombinationSkillOpenLevel = 10;

// ---- Quests, shops, dioramas
inline constexpr int StaminaRecovaryMinute = 5;  // for one point
inline constexpr int MaterialQuestUpdateHour = 0;
inline constexpr int QuestChallengeMax = 3;
inline constexpr int QuestResultItemMax = 10;
inline constexpr int TradeShopCostMax = 2;  // entries of a trade-shop price
inline constexpr int DioramaCategoryMax = 3;

// ---- The highest numbers that are shown. What is stored is not capped.
inline constexpr u64 NextExpDispNumMax = 999999999, CurrencyDispNumMax = 999999, GoldDispNumMax = 99999999, GoldDispDropNumMax = 999999,
                     StaminaDispNumMax = 999, VossaksCoinDispNumMax = 99999, DnaDispNumMax = 99999, ItemDispNumMax = 99999,
                     TradeItemDispNumMax = 999999, RankingNumMax = 9999999, DioramaItemDispNumMax = 9999, FactorDispNumMax = 999999;
inline constexpr int CharaPossessionDispNumMax = 999, DnaQestDispValueMax = 99, DnaQestDispLimitMax = 9;

constexpr u64 GetDispNextExpMaxIfExceed(u64 v) { return std::min(v, NextExpDispNumMax); }
constexpr u64 GetDispCurrencyMaxIfExceed(u64 v) { return std::min(v, CurrencyDispNumMax); }
constexpr u64 GetDispGoldMaxIfExceed(u64 v) { return std::min(v, GoldDispNumMax); }
constexpr u64 GetDispGoldDropMaxIfExceed(u64 v) { return std::min(v, GoldDispDropNumMax); }
constexpr u64 GetDispVossaksCoinMaxIfExceed(u64 v) { return std::min(v, VossaksCoinDispNumMax); }
constexpr u64 GetDispStaminaMaxIfExceed(u64 v) { return std::min(v, StaminaDispNumMax); }
constexpr int GetDispCharaPossessionMaxIfExceed(int v) { return std::min(v, CharaPossessionDispNumMax); }
constexpr u64 GetDispDnaQuestValueMaxIfExceed(u64 v) { return std::min<u64>(v, DnaQestDispValueMax); }
constexpr u64 GetDispDnaQuestLimitMaxIfExceed(u64 v) { return std::min<u64>(v, DnaQestDispLimitMax); }
constexpr u64 GetDispDnaCountMaxIfExceed(u64 v) { return std::min(v, DnaDispNumMax); }
constexpr u64 GetDispItemCountMaxIfExceed(u64 v) { return std::min(v, ItemDispNumMax); }
constexpr u64 GetDispTradeItemCountMaxIfExceed(u64 v) { return std::min(v, TradeItemDispNumMax); }
constexpr u64 GetDispRankingMaxIfExceed(u64 v) { return std::min(v, RankingNumMax); }
constexpr u64 GetDispDioramaItemCountMaxIfExceed(u64 v) { return std::min(v, DioramaItemDispNumMax); }
constexpr u64 GetDispFactorMaxIfExceed(u64 v) { return std::min(v, FactorDispNumMax); }

// ---- Tables, by the value that their comment names
ENUM(CommonSkillUnLockCondition, Rarity = 0, UniqueSkillAwakening, ParameterBaoard, Num);
extern const std::array<CommonSkillUnLockCondition, CommonSkillEquipMax> s_CommonSkillUnlockConditions;  // common-skill slot
extern const std::array<Rarity, CommonSkillEquipMax> s_CommonSkillUnlockRarity;                          // common-skill slot
extern const std::array<const char*, 7> s_RarityStr;                                                     // Rarity
extern const std::array<const char*, 11> s_StatusAilmentStr;                                             // StatusAilment
extern const std::array<StatusAilmentCategory, 11> AILMENT_CATEGORY;                                     // StatusAilment
extern const std::array<const char*, 12> s_SkillSealCategoryStr;                                         // Skill::SealCategory
extern const std::array<EventPos, 37> s_EventPosList;                                                    // EventType
extern const std::array<const char*, 8> s_FriendErrorText;                                               // FriendErrorType
extern const std::array<const char*, 12> s_HelpTitleName;                                                // HelpBigCategory
extern const std::array<const char*, 33> s_SeriesName;                                                   // SeriesKind
extern const std::array<const char*, 8> s_RaceName;                                                      // Race
extern const std::array<BoardParameterType, 14> s_ElementToParamType;                                    // BoardElementType

// Values outside a table give an empty text, None, or what is said beside.
std::string GetRarityStr(Rarity rarity);
std::string GetStatusAilmentStr(StatusAilment ailment);
StatusAilmentCategory GetStatusAilmentCategory(StatusAilment ailment);  // else Damage
std::string GetSkillSealCategoryStr(Skill::SealCategory category);
std::string GetHelpTitleName(HelpBigCategory category);
BoardParameterType GetBoardParamType(BoardElementType element);
RewardType GetBoardCostRewardType(BoardCostType cost);
u64 GetDioramaItmePutNumMax(DioramaItemType type);  // how many of them one diorama may hold; else 0

// ---- Events
EventPos GetEventPos(EventType type);  // the screen on which it applies
bool IsEventTypeDropRate(EventType type);
bool IsEventTypeDropValue(EventType type);
bool IsEventTypeCharaExp(EventType type);  // of the main and the DNA quests only
bool IsEventTypeGold(EventType type);
bool IsEventTypeStamina(EventType type);
bool IsEventTypeQuest(EventType type);  // a quest of its own, no bonus
std::string GetEventBonusRateText(EventType type);

// ---- Skills of a kaiju, which may be none
Skill::UniqueSkillStep GetUniqueSkillStep(const Shared<CharaData>& chara);
bool IsCommonSkillUnlocked(const Shared<CharaData>& chara, int slot);
Rarity GetCommonSkillUnlockRarity(int slot);
int GetCommonSkillUnlockCount(Rarity rarity);  // slots that are open at this rarity

// ---- Battle
PlayerSide BisectPlayerSide(PlayerSide side);  // Player or Enemy
// A value is one member or, from MultiOffset on, a set of them. Do the two share a member?
bool IncludeCompatibilityTypeAinB(CompatibilityType a, CompatibilityType b);
bool IncludeAttributeAinB(AttributeType a, AttributeType b);
bool IncludeRaceAinB(Race a, Race b);
bool IncludeCompatibilityTypeAinB_All(CompatibilityType a, CompatibilityType b);  // does a hold all of b?
TreasureBoxKind GetTreasureBoxKind(Row<DB::DBItem> item);
QuestKind GetQuestKindFromQuestId(u64 questId);  // unchecked; DB::QuestNumbers tells the rest

// ---- Information pages
std::string InformationPath();
std::string InformationUrl();

}  // namespace Global

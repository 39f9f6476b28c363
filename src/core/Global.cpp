#include "core/Global.h"

#include "core/enums/EventPos.h"
#include "core/enums/EventType.h"
#include "core/enums/FriendErrorType.h"
#include "core/enums/StatusAilment.h"
#include "core/enums/TreasureBoxKind.h"
#include "engine/Convert.h"
#include "engine/Log.h"
#include "engine/TextUtil.h"
#include "masterdata/DBItem.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/Board.h"
#include "masterdata/enums/Chara.h"
#include "masterdata/enums/ConstCategory.h"
#include "masterdata/enums/Diorama.h"
#include "masterdata/enums/HelpBigCategory.h"
#include "masterdata/enums/Item.h"
#include "masterdata/enums/PlayerSide.h"
#include "masterdata/enums/QuestKind.h"
#include "masterdata/enums/RewardType.h"

namespace Global {

constexpr std::array<const char*, 7> s_RarityStr = {"", "★1", "★2", "★3", "★4", "★5", "★6"};

constexpr std::array<const char*, 11> s_StatusAilmentStr = {"",     "毒",   "火傷", "凍結", "暗闇", "鈍化",
                                                            "気絶", "混乱", "石化", "従属", "麻痺"};

constexpr std::array<StatusAilmentCategory, 11> AILMENT_CATEGORY = [] {
    using enum StatusAilment;
    std::array<StatusAilmentCategory, 11> category{};
    for (StatusAilment a : {None, Poison, Burn, Frozen}) category[Idx(a)] = StatusAilmentCategory::Damage;
    category[Idx(Drakness)] = StatusAilmentCategory::Param;
    category[Idx(SlowDown)] = StatusAilmentCategory::Support;
    for (StatusAilment a : {Faint, Confusion, Stone, Obeying, Paralysis}) category[Idx(a)] = StatusAilmentCategory::Limit;
    return category;
}();

constexpr std::array<const char*, 12> s_SkillSealCategoryStr = {"",     "移動",     "スキル", "ガード",   "反撃",       "回復",
                                                                "復活", "復活効果", "必殺技", "身代わり", "攻撃・必殺", "攻撃"};

constexpr std::array<EventPos, 37> s_EventPosList = [] {
    using enum EventType;
    std::array<EventPos, 37> list{};  // None and CampaignMission apply nowhere
    auto set = [&](EventPos pos, std::initializer_list<EventType> types) {
        for (EventType type : types) list[Idx(type)] = pos;
    };
    set(EventPos::MainQuest, {MainQuestDropRate_x2, MainQuestCharaExp_x2, MainQuestStamina_1l2, MainQuestGold_x2, MainQuestDropValue_x2,
                              MainQuestDropValue_x3, MainQuestDropValue_x4});
    set(EventPos::MaterialQuest, {MaterialQuestDropRate_x2, MaterialQuestExp_x2, MaterialQuestStamina_1l2, MaterialQuestGold_x2,
                                  MaterialQuestDropValue_x2, MaterialQuestDropValue_x3, MaterialQuestDropValue_x4});
    set(EventPos::DnaQuest, {RareCharaPickup, DnaQuestDropRate_x2, DnaQuestCharaExp_x2, DnaQuestStamina_1l2, DnaQuestGold_x2,
                             DnaQuestDropValue_x2, DnaQuestDropValue_x3, DnaQuestDropValue_x4});
    set(EventPos::LimitedTimeQuest,
        {Advent, Trial, GrowthSupport, LimitedTimeQuestDropRate_x2, LimitedTimeQuestExp_x2, LimitedTimeQuestStamina_1l2,
         LimitedTimeQuestGold_x2, LimitedTimeQuestDropValue_x2, LimitedTimeQuestDropValue_x3, LimitedTimeQuestDropValue_x4});
    set(EventPos::LaboStrengthen, {StrengthenSuccessRate_x2, StrengthenSuccessRate_x4, StrengthenSuperSuccessRate_100});
    return list;
}();

constexpr std::array<const char*, 8> s_FriendErrorText = {
    "フレンド数が上限に達しているため、\nこれ以上登録できません。",
    "相手のフレンド枠に空きがありません。",
    "すでにフレンドです。",
    "すでにフレンド申請しています。",
    "相手からフレンド申請されています。",
    "相手がフレンドを解除しています。",
    "相手からのフレンド申請がキャンセルされています。",
    "すでに申請が承認もしくは拒否されています。",
};

constexpr std::array<const char*, 12> s_HelpTitleName = {"",         "ゲームの目的", "怪獣",     "マーケット",    "ラボ",     "バトル",
                                                         "クエスト", "その他の機能", "アリーナ", "マーケットQ&A", "ジオラマ", "探査"};

constexpr std::array<const char*, 33> s_SeriesName = {
    "",
    "大怪獣黎明記",
    "火ノ島の守護獣",
    "深海巨獣アビロス",
    "地底帝国の逆襲",
    "銀河獣戦線",
    "雷雲の翼ヴォルガ",
    "怪獣防衛隊1号",
    "怪獣防衛隊2号",
    "氷河の眠り姫",
    "鋼鉄獣メガドグマ",
    "黒い月の使者",
    "珊瑚海の大決闘",
    "超獣博士の研究録",
    "砂漠の蜃気楼獣",
    "星喰いの巨影",
    "都市消失二十四時",
    "怪獣学園いろは組",
    "密林の古代神",
    "機械惑星ゼルド",
    "霧笛岬の怪",
    "双頭竜の谷",
    "宇宙漂流獣コメタ",
    "怪獣市場の一日",
    "嵐を呼ぶ巨鳥",
    "巨獣警報発令中",
    "眠らない火山",
    "影の巨人伝",
    "怪獣島の夏休み",
    "時空獣クロノム",
    "最後の防衛線",
    "虹色の卵",
    "大怪獣新世紀",
};

constexpr std::array<const char*, 8> s_RaceName = {"-", "怪獣", "超獣", "宇宙人", "ゲルダ", "スキル継承", "ロボット", "闇の巨人"};

constexpr std::array<BoardParameterType, 14> s_ElementToParamType = [] {
    std::array<BoardParameterType, 14> types{};  // the elements after the parameters raise none
    for (int i = 0; i < Idx(BoardParameterType::Num); ++i) types[i] = BoardParameterType(i);
    return types;
}();

namespace {

template <class T, size_t N, class E>
T At(const std::array<T, N>& table, E e, T otherwise) {
    size_t i = static_cast<size_t>(Idx(e));
    return i < N ? table[i] : otherwise;
}

// The members that a value names, as bits.
template <class E>
u32 MembersOf(E e) {
    constexpr u32 mark = Idx(E::MultiOffset);
    u32 value = static_cast<u32>(Idx(e));
    return e < E::MultiOffset ? 1u << (value % 32) : value & ~mark;
}
template <class E>
bool Meet(E a, E b) {
    return MembersOf(a) & MembersOf(b);
}

bool NameHas(EventType type, std::string_view part) { return engine::Contains(NameOf(type), part); }

}  // namespace

std::string GetRarityStr(Rarity rarity) { return At(s_RarityStr, rarity, ""); }
std::string GetStatusAilmentStr(StatusAilment ailment) { return At(s_StatusAilmentStr, ailment, ""); }
std::string GetSkillSealCategoryStr(Skill::SealCategory category) { return At(s_SkillSealCategoryStr, category, ""); }
std::string GetHelpTitleName(HelpBigCategory category) { return At(s_HelpTitleName, category, ""); }

StatusAilmentCategory GetStatusAilmentCategory(StatusAilment ailment) {
    return At(AILMENT_CATEGORY, ailment, StatusAilmentCategory::Damage);
}

BoardParameterType GetBoardParamType(BoardElementType element) { return At(s_ElementToParamType, element, BoardParameterType::None); }

RewardType GetBoardCostRewardType(BoardCostType cost) {
    switch (cost) {
        case BoardCostType::Currency: return RewardType::Currency;
        case BoardCostType::Item: return RewardType::Item;
        case BoardCostType::Chara: return RewardType::Character;
        case BoardCostType::Gold: return RewardType::Gold;
        case BoardCostType::Dna: return RewardType::Dna;
        default: return RewardType::None;
    }
}

u64 GetDioramaItmePutNumMax(DioramaItemType type) {
    if (type < DioramaItemType::None || type >= DioramaItemType::Num) return 0;
    int kind = std::max(Idx(type), Idx(DioramaItemType::Base));
    return GameDataMgr::I()->GetDBConstVlaue(ConstCategory(Idx(ConstCategory::DioramaPutLimit_Base) + kind - Idx(DioramaItemType::Base)));
}

EventPos GetEventPos(EventType type) { return At(s_EventPosList, type, EventPos::None); }

bool IsEventTypeDropRate(EventType type) { return NameHas(type, "DropRate"); }
bool IsEventTypeDropValue(EventType type) { return NameHas(type, "DropValue"); }
bool IsEventTypeCharaExp(EventType type) { return NameHas(type, "CharaExp"); }
bool IsEventTypeGold(EventType type) { return NameHas(type, "Gold"); }
bool IsEventTypeStamina(EventType type) { return NameHas(type, "1l2"); }

bool IsEventTypeQuest(EventType type) { return type == EventType::Advent || type == EventType::Trial || type == EventType::GrowthSupport; }

std::string GetEventBonusRateText(EventType type) {
    if (NameHas(type, "x2")) return "2倍";
    if (NameHas(type, "x3")) return "3倍";
    if (NameHas(type, "x4")) return "4倍";
    Log::Error("Unsupported event :", type);
    return "";
}

PlayerSide BisectPlayerSide(PlayerSide side) {
    switch (side) {
        case PlayerSide::Player:
        case PlayerSide::NPC_NormalFriend:
        case PlayerSide::NPC_ImmortalFriend:
        case PlayerSide::NPC_EnemyTarget: return PlayerSide::Player;
        default:
            if (side < PlayerSide::None || side >= PlayerSide::Num) Log::Error("Invalid PlayerSide");
            return PlayerSide::Enemy;
    }
}

bool IncludeCompatibilityTypeAinB(CompatibilityType a, CompatibilityType b) { return Meet(a, b); }
bool IncludeAttributeAinB(AttributeType a, AttributeType b) { return Meet(a, b); }
bool IncludeRaceAinB(Race a, Race b) { return Meet(a, b); }
bool IncludeCompatibilityTypeAinB_All(CompatibilityType a, CompatibilityType b) { return !(MembersOf(b) & ~MembersOf(a)); }

TreasureBoxKind GetTreasureBoxKind(Row<DB::DBItem> item) {
    bool isPrecious = item && (item->m_Type == ItemType::AttributeDna || item->m_Type == ItemType::UniversalDna ||
                               item->m_Type == ItemType::GeldaSpAttackUpgrade);
    return isPrecious ? TreasureBoxKind::Gold : TreasureBoxKind::Silver;
}

QuestKind GetQuestKindFromQuestId(u64 questId) { return QuestKind(LowInt(questId / 1'000'000'000)); }

}  // namespace Global

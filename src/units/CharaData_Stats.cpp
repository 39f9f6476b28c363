// How the stats of a unit grow with rarity and level, and what its parameter board adds.
#include <climits>

#include "core/Global.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBCharaRankParam.h"
#include "masterdata/GameDataMgr.h"
#include "units/CharaData.h"
#include "units/CharaParameterBoard.h"

using DB::DBCharaParam;
using DB::DBCharaRankParam;

namespace {

// InitParam keeps the pattern within 0 to 3 and the rarity within one to six stars, so both
// indexes stay inside the table.
constexpr int RarityPercent[4][7] = {  // by parameter pattern and rarity
    {100, 100, 120, 150, 180, 210, 240},
    {100, 100, 120, 150, 180, 210, 240},
    {100, 100, 140, 180, 200, 215, 230},
    {100, 100, 115, 135, 210, 240, 245}};

// Growth is exact at these levels and even between them. A rarity ends at the one of its own number.
constexpr int LevelBounds[] = {1, 40, 50, 60, 70, 80, 100};
// Lies beyond the last bound, 100, so no unit reaches the full percentage: at level 100 a stat has
// made 99/199 of the way.
constexpr int GrownLevel = 200;  // at which a stat has grown by the percentage of the character rank

constexpr int SpAttackPercent[] = {100, 100, 103, 105, 107, 110, 112, 114, 117, 120, 130};  // by level of the special attack

// Stats missing from this table, such as m_MoveValue, keep the master value at every level and
// rarity.
constexpr struct {
    s32 DBCharaParam::* value;
    s32 DBCharaRankParam::* growth;
} GrowingStats[] = {{&DBCharaParam::m_Vitality, &DBCharaRankParam::m_Vitality},
                    {&DBCharaParam::m_ShortRangeAtk, &DBCharaRankParam::m_ShortRangeAtk},
                    {&DBCharaParam::m_LongRangeAtk, &DBCharaRankParam::m_LongRangeAtk},
                    {&DBCharaParam::m_ShortRangeDef, &DBCharaRankParam::m_ShortRangeDef},
                    {&DBCharaParam::m_LongRangeDef, &DBCharaRankParam::m_LongRangeDef},
                    {&DBCharaParam::m_Speed, &DBCharaRankParam::m_Speed},
                    {&DBCharaParam::m_Technique, &DBCharaRankParam::m_Technique},
                    {&DBCharaParam::m_Grace, &DBCharaRankParam::m_Grace},
                    {&DBCharaParam::m_Sp, &DBCharaRankParam::m_Sp}};

int ToStat(s64 v) { return ToInt(static_cast<double>(v)); }

// The value, or the nearest one in the range, with a line in the log.
int InRange(int value, int min, int max, const char* complaint) {
    if (value < min || value > max) Log::Error(complaint, value);
    return std::clamp(value, min, max);
}

// Base 1000, rarity 150 and growth 300 give first = 1500 and last = 4500. The line is 2087 at
// level 40 and 2238 at 50, so level 45 gets 2087 + 151 * 5 / 10 = 2162. Reading the line directly
// at 45 would give 2163, which is why the bracket must be kept.
int GrownStat(int base, int rarityPercent, int growthPercent, int level, int bracket) {
    s64 first = (s64(rarityPercent) * base + 50) / 100;
    s64 last = (s64(rarityPercent) * base * growthPercent + 5000) / 10000;
    auto line = [&](int at) { return CharaData::GetRatedValue(1, GrownLevel, at, first, last); };
    int from = LevelBounds[bracket - 1], to = LevelBounds[bracket];
    return ToStat(CharaData::GetRatedValue(from, to, level, line(from), line(to)));
}

int SpAttackPercentOf(SpAttackKind kind, int level, Rarity rarity) {
    level = InRange(level, 0, INT_MAX, "必殺技レベル不正値:");
    if (kind == SpAttackKind::GeldaSp) {
        level = std::min(level, Global::GeldaSpAttackLevelMax);
        if (level == 0) return 100;
        // Level 10 at two stars, or 20 at three, is the cap of the rarity before and yields 99.
        // Level 10 at one star yields 109, and level 11 starts again at 100.
        bool isCapOfLastRarity = level % 10 == 0 && level / 10 + 1 == Idx(rarity);
        return isCapOfLastRarity ? 99 : 100 + (level - 1) % 10;
    }
    // An unknown kind is logged and then uses the default table.
    if (kind != SpAttackKind::Default) Log::Error("Invalid sp attack kind:", kind);
    return SpAttackPercent[std::min(level, Global::DefaultSpAttackLevelMax)];
}

}  // namespace

bool CharaData::InitParam(Row<DBCharaParam> charaParam, ::Rarity rarity, int charaLevel, int spAttackLevel,
                          const Shared<CharaParameterBoard>& board) {
    if (!charaParam) return false;
    if (rarity < Rarity::Star_1 || rarity > Rarity::Star_6) {
        Log::Error("レアリティが不正:", charaParam->m_Id);
        rarity = Rarity::Star_1;
    }
    // Clears the experience and the quest id, so a caller that has values for them must set them
    // after this call.
    SetExpAndQeustPopID(0, 0);
    m_BaseParam = charaParam;
    m_CharaBoard = board;
    m_Rarity = rarity;
    // Keeps the level as given. Only the stats use the limited one: a one-star unit at level 45
    // reports 45 but has the stats of level 40.
    m_CharaLevel = charaLevel;
    m_SpAttackLevel = spAttackLevel;

    auto rank = charaParam->m_CharacterRank;
    if (rank < CharacterRank::Untouchable || rank > CharacterRank::Beginner) {
        Log::Error("キャラランク不正値:", rank);
        rank = CharacterRank::Beginner;
    }
    auto growth = GameDataMgr::I()->GetDBCharaRankParam(rank);
    if (!growth) {
        Log::Error("キャラランク不正値:", rank);
        return false;
    }

    int pattern = InRange(charaParam->m_ParameterPattern, 0, 3, "パラメータパターン不正値:");
    int level = InRange(charaLevel, 1, LevelBounds[Idx(rarity)], "レベル不正値:");
    // Starts at the top bracket of the rarity and steps down. At three stars, level 45 goes from
    // 50..60 to 40..50, which is bracket 2. The loop ends because level is at least 1, the lowest
    // bound.
    int bracket = Idx(rarity);
    while (level < LevelBounds[bracket - 1]) --bracket;
    // The grown stats go into a copy, since the master record is shared and is the base for each
    // new calculation.
    m_CurrentParam = Shared<DBCharaParam>::Make(*charaParam);
    for (auto [value, percent] : GrowingStats)
        (*m_CurrentParam).*value = GrownStat((*charaParam).*value, RarityPercent[pattern][Idx(rarity)], (*growth).*percent, level, bracket);

    m_IsUnLockCommonSkill6 = false;
    if (board) {
        m_NickName = board->NickName();
        // AddBoardSpec accumulates, so an earlier bonus has to be cleared first.
        m_BoardSpec = {};
        AddBoardSpec(m_BoardSpec, *board);
        for (auto& element : board->ReleasedElements())
            m_IsUnLockCommonSkill6 |=
                element->m_ElementType == BoardElementType::CommonSKill_6 || element->m_ElementType == BoardElementType::NickNameAndSkill_6;
    }
    // m_Spec starts without the board's bonus; only m_DefaultBattleSpec receives it. The power is
    // computed again afterwards because Add leaves it alone.
    GetDefaultSpec(m_Spec);
    m_DefaultBattleSpec = m_Spec;
    m_DefaultBattleSpec.Add(m_BoardSpec);
    UpdateTotalPower(m_DefaultBattleSpec);
    return true;
}

void CharaData::GetDefaultSpec(SpecParam& spec) const {
    auto& p = *m_CurrentParam;
    spec.Movability = p.m_MoveValue;
    spec.HP = p.m_Vitality;
    spec.AttackShort = p.m_ShortRangeAtk;
    spec.AttackLong = p.m_LongRangeAtk;
    spec.DefenseShort = p.m_ShortRangeDef;
    spec.DefenseLong = p.m_LongRangeDef;
    spec.Luck = p.m_Grace;
    // Grace 100 and technique 200 give 50 + 300 = 350. The sum is made in 64 bits so that large
    // stats cannot overflow before ToStat.
    spec.HitRate = ToStat(s64(ToInt(p.m_Grace * 0.5f)) + ToInt(p.m_Technique * 1.5f));
    spec.AvoidRate = ToStat(s64(ToInt(p.m_Speed * 1.5f)) + ToInt(p.m_Grace * 0.5f));
    s64 sp = s64(p.m_Sp) + ToInt(p.m_Technique * 0.5f);
    // With m_Sp 300 and technique 200, sp is 400; 110 percent gives 440 and 99 percent gives 396.
    // The level and rarity of the unit must be set before this.
    spec.AttackSp = ToStat(sp + sp * (SpAttackPercentOf(p.m_SpAttackKind, m_SpAttackLevel, m_Rarity) - 100) / 100);
    spec.AttackGspDiff = 0;
    spec.ActionCount = 1;
    spec.WeakAttributeWithSkill(p.m_WeakAttribute);
    UpdateTotalPower(spec);
}

void CharaData::UpdateTotalPower(SpecParam& spec) {
    s64 power = spec.HP;
    for (int full : {spec.AttackShort, spec.AttackLong, spec.DefenseShort, spec.DefenseLong}) power += std::max(0, full);
    // Each of the three is halved and cut on its own: 351 counts as 175. Negative stats count as
    // 0, except HP, which is taken as it is.
    for (int half : {spec.HitRate, spec.AvoidRate, spec.AttackSp}) power += std::max(0, half) / 2;
    spec.TotalPower = ToStat(power);
}

void CharaData::SpecParam::Add(const SpecParam& add) {
    // A new stat has to be listed here, or the board's bonus for it is lost.
    for (auto stat : {&SpecParam::HP, &SpecParam::Movability, &SpecParam::AttackShort, &SpecParam::AttackLong, &SpecParam::DefenseShort,
                      &SpecParam::DefenseLong, &SpecParam::HitRate, &SpecParam::AvoidRate, &SpecParam::Luck, &SpecParam::AttackSp,
                      &SpecParam::AttackGspDiff})
        this->*stat = ToStat(s64(this->*stat) + add.*stat);
}

// ---- The parameter board

void CharaData::AddBoardSpec(SpecParam& spec, const CharaParameterBoard& board) {
    for (auto& element : board.ReleasedElements()) AddBoardSpec(spec, *element);
    // The player's choices for free elements come on top of the released ones. An id without a
    // master record is skipped.
    for (auto& [elementId, chosen] : board.FreeElementIds())
        if (auto element = GameDataMgr::I()->GetDBFreeElement(chosen)) AddBoardSpec(spec, *element);
}
void CharaData::AddBoardSpec(SpecParam& spec, const DB::DBBoardElement& element) {
    AddBoardSpec(spec, Global::GetBoardParamType(element.m_ElementType), element.m_RiseValue);
}
void CharaData::AddBoardSpec(SpecParam& spec, const DB::DBFreeElement& element) {
    AddBoardSpec(spec, element.m_ParameterType, element.m_RiseValue);
}
void CharaData::AddBoardSpec(SpecParam& spec, BoardParameterType type, int value) {
    using Type = BoardParameterType;
    // Attack and Defense stand here twice, so one element raises both the short and the long stat
    // by its full value: Attack 30 adds 30 to each.
    static constexpr struct {
        Type type;
        int SpecParam::* stat;
    } Raised[] = {{Type::HP, &SpecParam::HP},
                  {Type::Movability, &SpecParam::Movability},
                  {Type::Attack, &SpecParam::AttackShort},
                  {Type::Attack, &SpecParam::AttackLong},
                  {Type::Defense, &SpecParam::DefenseShort},
                  {Type::Defense, &SpecParam::DefenseLong},
                  {Type::HitRate, &SpecParam::HitRate},
                  {Type::AvoidRate, &SpecParam::AvoidRate},
                  {Type::Luck, &SpecParam::Luck},
                  {Type::AttackSp, &SpecParam::AttackSp}};
    // A type that is not in the table leaves this at zero, and the Add changes nothing. TotalPower
    // is not updated here; the caller does that once after the last element.
    SpecParam rise;
    for (auto [raising, stat] : Raised)
        if (raising == type) rise.*stat = value;
    spec.Add(rise);
}

#include "collection/rules/DetailRules.h"

#include <algorithm>

#include "core/GameUtil.h"
#include "core/Global.h"
#include "engine/Str.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "masterdata/enums/Skill.h"
#include "units/CharaParameterBoard.h"

namespace UIDetail {
namespace {

// All elements of a kaiju's boards that raise something by themselves, and those that cost a kaiju.
Shared<CharaParameterBoard> FullBoard(u64 boardGroupId) {
    std::vector<u64> elementIds;
    for (auto& board : GameDataMgr::I()->GetDBParameterBoardList_GroupId(boardGroupId))
        for (auto& element : GameDataMgr::I()->GetDBBoardElementList_BoardId(board->m_Id)) {
            bool isChoice = element->m_ElementType == BoardElementType::Free && element->m_CostType1 != BoardCostType::Chara;
            if (element->m_Id != 0 && !isChoice) elementIds.push_back(element->m_Id);
        }
    return Shared<CharaParameterBoard>::Make(std::move(elementIds), OrderedMap<u64, u64>());
}

}  // namespace

// ---- Values

DetailSpecData SpecOf(const CharaData& kaiju, bool withBoard) {
    auto spec = kaiju.Spec();
    if (withBoard) {
        spec.Add(kaiju.BoardSpec());
        spec.TotalPower = kaiju.DefaultBattleSpec().TotalPower;
    }
    return {.TotalPower = spec.TotalPower,
            .Movability = spec.Movability,
            .AttackRangeMin = kaiju.NormalAttackRangeMin(),
            .AttackRangeMax = kaiju.NormalAttackRangeMax(),
            .AttackRangeText = kaiju.NormalAttackRangeText(),
            .MaxHP = spec.HP,
            .AttackShort = spec.AttackShort,
            .AttackLong = spec.AttackLong,
            .AttackSp = spec.AttackSp,
            .DefenseShort = spec.DefenseShort,
            .DefenseLong = spec.DefenseLong,
            .Luck = spec.Luck,
            .HitRate = spec.HitRate,
            .AvoidRate = spec.AvoidRate};
}

int ValueOf(const DetailSpecData& spec, BoardAnimKind kind, AttackType attackType) {
    switch (kind) {
        case BoardAnimKind::TotalPower: return spec.TotalPower;
        case BoardAnimKind::Movability: return spec.Movability;
        case BoardAnimKind::HP:
        case BoardAnimKind::MaxHP: return spec.MaxHP;
        case BoardAnimKind::Attack: return attackType == AttackType::Short ? spec.AttackShort : spec.AttackLong;
        case BoardAnimKind::AttackSp: return spec.AttackSp;
        case BoardAnimKind::DefenseShort: return spec.DefenseShort;
        case BoardAnimKind::DefenseLong: return spec.DefenseLong;
        case BoardAnimKind::Luck: return spec.Luck;
        case BoardAnimKind::HitRate: return spec.HitRate;
        case BoardAnimKind::AvoidRate: return spec.AvoidRate;
        default: return 0;
    }
}

std::vector<BoardAnimKind> RaisedByBoard(const CharaData& kaiju) {
    using enum BoardAnimKind;
    if (!kaiju.CharaBoard() || !kaiju.CurrentParam()) return {};
    auto own = SpecOf(kaiju, false), full = SpecOf(kaiju, true);
    auto attackType = kaiju.CurrentParam()->m_AttackType;
    std::vector<BoardAnimKind> raised;
    for (auto kind : {Attack, TotalPower, Movability, HP, MaxHP, AttackSp, DefenseShort, DefenseLong, Luck, HitRate, AvoidRate})
        if (ValueOf(full, kind, attackType) > ValueOf(own, kind, attackType)) raised.push_back(kind);
    return raised;
}

// ---- Levels

LevelData LevelOf(const CharaData& kaiju) {
    auto base = kaiju.BaseParam();
    if (!base) return {};
    LevelData level;
    level.Lv = base->m_SpAttackKind == SpAttackKind::GeldaSp ? kaiju.SpAttackLevel() : kaiju.Level();
    level.MaxLv = GameUtil::I()->GetLevelMax(kaiju.Rarity(), base->m_SpAttackKind);
    if (level.Lv < level.MaxLv) {
        level.Exp = kaiju.Exp();
        level.NextExp = GameUtil::I()->GetNeedCharaExp(level.Lv + 1, kaiju.Rarity());
    }
    return level;
}

Shared<CharaData> AtHighestLevel(u64 charaParamId) {
    auto param = GameDataMgr::I()->GetDBCharaParam(charaParamId);
    if (!param) return {};
    if (param->m_Race == Race::SkillInherit) return Shared<CharaData>::Make(param);
    int levelMax = GameUtil::I()->GetLevelMax(Rarity::Star_6, param->m_SpAttackKind);
    CharaData::SkillLevelParam skills(GameUtil::I()->GetUniqueSkillLevelMax(param), std::vector<int>(6, Global::CommonSkillLevelMax));
    if (param->m_SpAttackKind == SpAttackKind::GeldaSp) return Shared<CharaData>::Make(charaParamId, Rarity::Star_6, 1, levelMax, skills);
    return Shared<CharaData>::Make(charaParamId, Rarity::Star_6, levelMax, Global::DefaultSpAttackLevelMax, skills,
                                   FullBoard(param->m_ParameterBoardGroupId));
}

// ---- The chart

std::array<float, 8> RadarOf(const DetailSpecData& spec, AttackType attackType) {
    constexpr float Shortest = 0.02f;  // keeps each corner visible
    static constexpr std::pair<BoardAnimKind, ConstCategory> Axes[] = {
        {BoardAnimKind::MaxHP, ConstCategory::ParamMax_Hp},
        {BoardAnimKind::Attack, ConstCategory::ParamMax_Atk},
        {BoardAnimKind::DefenseShort, ConstCategory::ParamMax_DefShort},
        {BoardAnimKind::DefenseLong, ConstCategory::ParamMax_DefLong},
        {BoardAnimKind::Luck, ConstCategory::ParamMax_Luck},
        {BoardAnimKind::HitRate, ConstCategory::ParamMax_HitRate},
        {BoardAnimKind::AvoidRate, ConstCategory::ParamMax_Avoid},
        {BoardAnimKind::AttackSp, ConstCategory::ParamMax_SpAtk},
    };
    std::array<float, 8> volumes;
    for (size_t i = 0; i < volumes.size(); ++i) {
        auto [kind, highest] = Axes[i];
        auto max = static_cast<float>(GameDataMgr::I()->GetDBConstVlaue(highest));
        volumes[i] = std::max(Shortest, max > 0 ? static_cast<float>(ValueOf(spec, kind, attackType)) / max : 0);
    }
    return volumes;
}

// ---- Texts

std::string RemainTurnText(int turn) {
    constexpr int ThisTurn = 10000;  // from here on an effect ends with the turn
    return turn < 0 ? "∞" : Str(turn < ThisTurn ? turn : 1, "ターン");
}

Shared<CharaData::SkillParam> SkillOf(const CharaData& kaiju, Skill::Type type, int commonIdx) {
    switch (type) {
        case Skill::Type::Common: return kaiju.CommonSkill(commonIdx);
        case Skill::Type::Unique: return kaiju.UniqueSkill();
        case Skill::Type::Leader: return kaiju.LeaderSkill();
        default: return {};
    }
}

MoreText MoreOf(const CharaData& kaiju, Skill::Type type, int commonIdx, bool withEmptyLines) {
    MoreText more;
    auto skill = SkillOf(kaiju, type, commonIdx);
    if (!skill || skill->m_ID == 0) return more;
    GameUtil::I()->GetSkillMoreText(kaiju.GetSkillEffectText(skill->m_ID, true), more.m_Title, more.m_Text);
    if (type != Skill::Type::Unique || !kaiju.IsOpenCombinationSkill()) return more;
    more.m_Title = "連携";
    for (int i = 0; i < 4; ++i) {
        auto combination = kaiju.CombinationSkill(i);
        bool hasSkill = combination && combination->m_ID != 0;
        if (hasSkill) more.m_Text += kaiju.GetSkillEffectText(combination->m_ID);
        if (hasSkill || withEmptyLines) more.m_Text += '\n';
    }
    return more;
}

}  // namespace UIDetail

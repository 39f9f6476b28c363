#include "units/CharaData.h"

#include "engine/TextUtil.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "net/api/shared.h"
#include "units/CharaParameterBoard.h"
#include "units/QuestChara.h"

using DB::DBCharaParam;
using GridMap::Point2;

Row<DBCharaParam> CharaData::FindKaiju(u64 id) {
    auto found = GameDataMgr::I()->GetDBCharaParam(id);
    if (!found) Log::Error("存在しないキャラID:", id);
    return found;
}
Row<DBCharaParam> CharaData::FindKaiju(const std::string& code) {
    auto found = GameDataMgr::I()->GetDBCharaParam(code);
    if (!found) Log::Error("存在しないキャラコード:", code);
    return found;
}

// ---- The sources of a unit

CharaData::CharaData(u64 charaParamId, ::Rarity rarity, int charaLevel, int spAttackLevel, SkillList skills,
                     Shared<CharaParameterBoard> board)
    : CharaData() {
    Init(FindKaiju(charaParamId), rarity, charaLevel, spAttackLevel, skills, board);
}

CharaData::CharaData(const std::string& charaCode, ::Rarity rarity, int charaLevel, int spAttackLevel, SkillList skills,
                     Shared<CharaParameterBoard> board)
    : CharaData() {
    Init(FindKaiju(charaCode), rarity, charaLevel, spAttackLevel, skills, board);
}

CharaData::CharaData(const std::string& charaCode, ::Rarity rarity, int charaLevel, int spAttackLevel, const SkillLevelParam& skillLevels)
    : CharaData() {
    InitAtLevels(FindKaiju(charaCode), rarity, charaLevel, spAttackLevel, skillLevels, {});
}

CharaData::CharaData(const webif::common::chara_t& chara) : CharaData() {
    auto kaiju = FindKaiju(chara.chara_param_id);
    if (!kaiju) return;
    Init(kaiju, static_cast<::Rarity>(chara.rarity), chara.level, chara.sp_attack_level, CreateSkillList(kaiju, chara),
         Shared<CharaParameterBoard>::Make(chara));
    m_Exp = chara.exp;
}

CharaData::CharaData(const QuestChara& chara, u64 popId)
    : CharaData(chara.m_CharaID, chara.m_Rarity, chara.m_Level, chara.m_SpAttackLevel,
                SkillLevelParam(chara.m_UniqueSkillLevel, chara.m_CommonSkillLevels)) {
    if (m_BaseParam) m_PopID = popId;
}

CharaData::CharaData(Row<DBCharaParam> charaParam, Shared<CharaParameterBoard> board) : CharaData() {
    if (charaParam) Init(FindKaiju(charaParam->m_Id), charaParam->m_Rarity, 1, 1, {}, board);
    else Log::Error("キャラパラメータ=null");
}

CharaData::CharaData(const CharaData& source, SkillList skills, Shared<CharaParameterBoard> board) : CharaData() {
    InitAs(source, source.m_SpAttackLevel, skills, board);
}

void CharaData::InitAtLevels(Row<DBCharaParam> charaParam, ::Rarity rarity, int charaLevel, int spAttackLevel,
                             const SkillLevelParam& skillLevels, const Shared<CharaParameterBoard>& board) {
    Init(charaParam, rarity, charaLevel, spAttackLevel, CreateSkillList(charaParam, rarity, spAttackLevel, skillLevels), board);
}

void CharaData::InitAs(const CharaData& source, int spAttackLevel, const SkillList& skills, const Shared<CharaParameterBoard>& board) {
    Init(FindKaiju(source.m_BaseParam ? source.m_BaseParam->m_Id : 0), source.m_Rarity, source.m_CharaLevel, spAttackLevel, skills, board);
    m_Exp = source.m_Exp;
    m_NickName = source.m_NickName;
}

void CharaData::Init(Row<DBCharaParam> charaParam, ::Rarity rarity, int charaLevel, int spAttackLevel, const SkillList& skills,
                     const Shared<CharaParameterBoard>& board) {
    if (!InitParam(charaParam, rarity, charaLevel, spAttackLevel, board)) return;
    OrgParam(charaParam);
    InitSkills(skills);
    InitAttackRange();
}

// ---- Identity

void CharaData::SetExpAndQeustPopID(u64 exp, u64 popId) {
    m_Exp = exp;
    m_PopID = popId;
}

bool CharaData::IsSkillInheritChara() const { return m_CurrentParam && m_CurrentParam->m_Race == Race::SkillInherit; }

int CharaData::AttackOf(const SpecParam& spec) const {
    return m_CurrentParam->m_AttackType == AttackType::Short ? spec.AttackShort : spec.AttackLong;
}

// ---- Attack ranges

namespace {
std::optional<Point2> ParseCell(const std::string& text) {
    auto fields = engine::Split(text, ',');
    if (fields.size() != 2) return {};
    auto x = ParseNumber<int>(fields[0]), y = ParseNumber<int>(fields[1]);
    return x && y ? std::optional<Point2>({*x, *y}) : std::nullopt;
}
}  // namespace

std::vector<Point2> CharaData::CreateAttackRangeParam(const std::string& text) {
    auto parts = engine::Split(text, '&');
    std::vector<Point2> cells;
    for (size_t i = 0; i < parts.size(); ++i) {
        if (auto cell = ParseCell(parts[i])) {
            cells.push_back(*cell);
            continue;
        }
        if (parts.size() > 1) Log::Error("Invalid attack range param :idx:", i, "][", parts[i], "] in ", text);
        else if (engine::Contains(text, ",")) Log::Error("Invalid attack range param ", text);  // else it says that there is none
        return {};
    }
    return cells;
}

std::vector<std::vector<Point2>> CharaData::CreateAttackRangeParamList(const std::string& text) {
    std::vector<std::vector<Point2>> ranges;
    for (auto& alternative : engine::Split(text, '/'))
        if (auto cells = CreateAttackRangeParam(alternative); !cells.empty()) ranges.push_back(std::move(cells));
    return ranges;
}

void CharaData::InitAttackRange() {
    for (Point2 cell : CreateAttackRangeParam(m_CurrentParam->m_NormalAttackRangeTypeStr)) {
        int distance = ToInt(std::abs(double(cell.x)) + std::abs(double(cell.y)));
        if (distance == 0) continue;
        m_NormalAttackRangeMin = std::min(m_NormalAttackRangeMin, distance);
        m_NormalAttackRangeMax = std::max(m_NormalAttackRangeMax, distance);
    }
}

std::string CharaData::NormalAttackRangeText() const {
    std::string max = std::to_string(NormalAttackRangeMax());
    return NormalAttackRangeMin() == NormalAttackRangeMax() ? max : Str(NormalAttackRangeMin(), "～", max);
}

// ---- Another form during a battle, and back

void CharaData::ChangeParamRef(Row<DBCharaParam> charaParam) {
    u64 exp = m_Exp, popId = m_PopID;
    InitParam(charaParam, m_Rarity, m_CharaLevel, m_SpAttackLevel, m_CharaBoard);
    SetExpAndQeustPopID(exp, popId);
}

void CharaData::BattleReset() {
    if (OrgParam() && OrgParam() != m_BaseParam) ChangeParamRef(OrgParam());
    m_Spec = m_DefaultBattleSpec;
    NormalAttackRangeAdd(0);
    if (m_BackupSpSkill) ChangeSpAttackSkill(m_BackupSpSkill);
    if (m_BackupUniqueSkill) ChangeUniqueSkill({m_BackupUniqueSkill});
}

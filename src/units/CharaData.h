// One kaiju as a unit: its master record at a rarity and levels, with its skills, its parameter board and the stats
// that follow from them. Units are shared: Shared<CharaData>::Make(id, Rarity::Star_3, level, spAttackLevel, skills, board).
//
// A unit whose kaiju the master data lacks is empty: no CurrentParam, no BaseParam, all numbers 0, all skills with id 0.
#pragma once
#include <array>
#include <concepts>
#include <string>
#include <vector>

#include "engine/OrderedMap.h"
#include "engine/Values.h"
#include "units/Point2.h"

class CharaParameterBoard;
class QuestChara;
namespace DB {
struct DBBoardElement;
struct DBCharaParam;
struct DBFreeElement;
struct DBSkillEffect;
}  // namespace DB
namespace Skill {
enum class Effect : int;
enum class Type : int;
}  // namespace Skill
namespace webif::common {
struct chara_t;
}
enum class AttributeType : int;
enum class BoardParameterType : int;
enum class Rarity : int;

class CharaData {
public:
    struct SpecParam {
        int TotalPower = 0, Movability = 0, HP = 0;
        int AttackShort = 0, AttackLong = 0, AttackSp = 0, DefenseShort = 0, DefenseLong = 0;
        int Luck = 0, HitRate = 0, AvoidRate = 0;
        int ActionCount = 0;    // actions in a turn
        int AttackGspDiff = 0;  // what a hero's special attack has more than AttackSp
        Prop<AttributeType> WeakAttributeWithSkill;
        int AttackGsp() const { return AttackSp + AttackGspDiff; }
        void Add(const SpecParam& add);  // the stats alone: neither power, action count nor attribute
    };
    struct SkillParam {
        explicit SkillParam(u64 id = 0, int level = 1, int commonIdx = -1);
        u64 m_ID;  // 0: an empty slot
        int m_Level;
        Skill::Type m_Type;  // a digit of the id
        int m_CommonIdx;     // the slot of a common skill, or -1
    };
    struct SkillLevelParam {
        SkillLevelParam(int uniqueSkillLevel = 1) : m_UniqueSkillLevel(uniqueSkillLevel) {}
        SkillLevelParam(int uniqueSkillLevel, const std::vector<int>& commonSkillLevels);  // missing ones are 1
        int m_UniqueSkillLevel;
        std::array<int, 6> m_CommonSkillLevel{1, 1, 1, 1, 1, 1};
    };
    using SkillList = List<Shared<SkillParam>>;                                   // none: the skills of the master record
    using SkillEffectMap = OrderedMap<u64, std::vector<Row<DB::DBSkillEffect>>>;  // by skill id, in the order of the skills

    CharaData(u64 charaParamId, ::Rarity rarity, int charaLevel, int spAttackLevel, SkillList skills, Shared<CharaParameterBoard> board);
    CharaData(const std::string& charaCode, ::Rarity rarity, int charaLevel, int spAttackLevel, SkillList skills,
              Shared<CharaParameterBoard> board);
    CharaData(u64 charaParamId, ::Rarity rarity, int charaLevel, int spAttackLevel, const SkillLevelParam& skillLevels)
        : CharaData(charaParamId, rarity, charaLevel, spAttackLevel, skillLevels, Shared<CharaParameterBoard>()) {}
    CharaData(u64 charaParamId, ::Rarity rarity, int charaLevel, int spAttackLevel, const std::same_as<SkillLevelParam> auto& skillLevels,
              Shared<CharaParameterBoard> board)  // "auto": so that {} always reads as a list of skills
        : CharaData() {
        InitAtLevels(FindKaiju(charaParamId), rarity, charaLevel, spAttackLevel, skillLevels, board);
    }
    CharaData(const std::string& charaCode, ::Rarity rarity, int charaLevel, int spAttackLevel, const SkillLevelParam& skillLevels);
    explicit CharaData(const webif::common::chara_t& chara);
    CharaData(const QuestChara& chara, u64 popId);
    explicit CharaData(Row<DB::DBCharaParam> charaParam, Shared<CharaParameterBoard> board = {});  // at level 1
    // The same kaiju with other skills, or without its board at another level of the special attack.
    CharaData(const CharaData& source, SkillList skills, Shared<CharaParameterBoard> board = {});
    CharaData(const CharaData& source, std::same_as<int> auto spAttackLevel) : CharaData() {
        InitAs(source, spAttackLevel, source.CopySkills(), {});
    }
    CharaData(const CharaData&) = delete;
    CharaData& operator=(const CharaData&) = delete;
    virtual ~CharaData() = default;  // User::UserCharaData is told apart by its type

    // ---- Identity and levels
    Row<DB::DBCharaParam> BaseParam() const { return m_BaseParam; }                  // the master record
    const Shared<DB::DBCharaParam>& CurrentParam() const { return m_CurrentParam; }  // the unit's copy, its base stats at the unit's level
    Prop<Row<DB::DBCharaParam>> OrgParam;  // the first master record, to which a battle's end returns
    ::Rarity Rarity() const { return m_Rarity; }
    int Level() const { return m_CharaLevel; }
    int SpAttackLevel() const { return m_SpAttackLevel; }
    u64 Exp() const { return m_Exp; }  // gathered since the last level
    const Text& NickName() const { return m_NickName; }
    u64 QuestPopID() const { return m_PopID; }  // 0 unless a quest placed it
    void SetExpAndQeustPopID(u64 exp, u64 popId);
    const Shared<CharaParameterBoard>& CharaBoard() const { return m_CharaBoard; }  // may be none
    bool IsSkillInheritChara() const;                                               // no fighter: only material for inheriting skills
    Prop<bool> IsLeader;

    // ---- Stats (CharaData_Stats.cpp)
    bool InitParam(Row<DB::DBCharaParam> charaParam, ::Rarity rarity, int charaLevel, int spAttackLevel,
                   const Shared<CharaParameterBoard>& board);
    SpecParam& Spec() { return m_Spec; }  // in battle with the effects of skills
    const SpecParam& Spec() const { return m_Spec; }
    const SpecParam& DefaultBattleSpec() const { return m_DefaultBattleSpec; }  // at the start of a battle: with the board's bonus
    const SpecParam& BoardSpec() const { return m_BoardSpec; }                  // that bonus alone
    void GetBattleDefaultSpec(SpecParam& spec) const { spec = m_DefaultBattleSpec; }
    void GetDefaultSpec(SpecParam& spec) const;
    // Between the values at two levels, cut toward the first.
    static constexpr s64 GetRatedValue(int levelMin, int levelMax, int level, s64 valueMin, s64 valueMax) {
        return valueMin + (valueMax - valueMin) * (level - levelMin) / (levelMax - levelMin);
    }
    static void UpdateTotalPower(SpecParam& spec);
    static void AddBoardSpec(SpecParam& spec, const CharaParameterBoard& board);
    static void AddBoardSpec(SpecParam& spec, const DB::DBBoardElement& element);
    static void AddBoardSpec(SpecParam& spec, const DB::DBFreeElement& element);
    static void AddBoardSpec(SpecParam& spec, BoardParameterType type, int value);
    int Attack() const { return AttackOf(m_Spec); }  // of the kind that its normal attack is
    int DefaultBattleAttack() const { return AttackOf(m_DefaultBattleSpec); }

    // ---- Attack ranges. A text names cells from the unit on, "1,0&0,1"; a '/' parts alternatives.
    int NormalAttackRangeMin() const { return m_NormalAttackRangeMin; }
    int NormalAttackRangeMax() const { return m_NormalAttackRangeMax + NormalAttackRangeAdd(); }
    Prop<int> NormalAttackRangeAdd;  // by skills
    std::string NormalAttackRangeText() const;
    static std::vector<GridMap::Point2> CreateAttackRangeParam(const std::string& text);  // empty when it is malformed
    static std::vector<std::vector<GridMap::Point2>> CreateAttackRangeParamList(const std::string& text);

    // ---- Skills (CharaData_Skills.cpp). A slot's skill is the same object as in the list of all skills.
    const std::vector<Shared<SkillParam>>& AllSkillList() const { return m_AllSkills; }
    Prop<Shared<SkillParam>> LeaderSkill, UniqueSkill, SpSkill;
    Prop<Shared<SkillParam>> SpSkillUnlocked;       // the same as SpSkill, or empty while the stars keep it locked
    Shared<SkillParam> CommonSkill(int idx) const;  // none outside the slots, as with the next two
    Shared<SkillParam> SecretSkill(int idx) const;
    Shared<SkillParam> CombinationSkill(int idx) const;
    std::vector<Shared<SkillParam>> GetCommonSkillParamList() const;
    SkillLevelParam GetSkillLevelParam() const;
    bool IsOpenCombinationSkill() const;
    bool IsUnLockCommonSKill6() const { return m_IsUnLockCommonSkill6; }
    static SkillList CreateSkillList(Row<DB::DBCharaParam> charaParam, ::Rarity rarity, int spAttackLevel, const SkillLevelParam& levels);

    // ---- Effects of the skills that the unit can use. Those that change skills also change these lists.
    SkillEffectMap& GetAllSkillEffect() { return m_SkillEffects; }
    std::vector<Row<DB::DBSkillEffect>> GetSkillEffectList(u64 skillId) const;
    std::string GetSkillEffectText(u64 skillId, bool moreTag = false) const;  // moreTag: with the passages in "<more=...>"
    void RemoveSkillEffect(const std::vector<Skill::Effect>& effects);

    // ---- Changes during a battle, and back
    void ChangeParamRef(Row<DB::DBCharaParam> charaParam);
    void ForceAddSkill(u64 id, int level);
    void ForceRemoveSkill(u64 id, int level);
    void ChangeUniqueSkill(SkillList skills);  // the new ones take over the level of the old one
    void ChangeSpAttackSkill(Shared<SkillParam> skill);
    void BattleReset();

private:
    static Row<DB::DBCharaParam> FindKaiju(u64 id);
    static Row<DB::DBCharaParam> FindKaiju(const std::string& code);
    CharaData();
    void Init(Row<DB::DBCharaParam> charaParam, ::Rarity rarity, int charaLevel, int spAttackLevel, const SkillList& skills,
              const Shared<CharaParameterBoard>& board);
    void InitAtLevels(Row<DB::DBCharaParam> charaParam, ::Rarity rarity, int charaLevel, int spAttackLevel,
                      const SkillLevelParam& skillLevels, const Shared<CharaParameterBoard>& board);
    void InitAs(const CharaData& source, int spAttackLevel, const SkillList& skills, const Shared<CharaParameterBoard>& board);
    void InitAttackRange();
    int AttackOf(const SpecParam& spec) const;

    static SkillList CreateSkillList(Row<DB::DBCharaParam> charaParam, const webif::common::chara_t& chara);
    SkillList CopySkills() const;
    void InitSkills(const SkillList& skills);
    void PlaceSkills(const SkillList& skills);
    void PlaceOwnSkills();
    bool CanUse(const SkillParam& skill);
    void AddSkillEffect(const SkillParam& skill);
    void ChangeSkill(Skill::Type type, Prop<Shared<SkillParam>>& current, Shared<SkillParam>& backup, const SkillList& skills);

    Row<DB::DBCharaParam> m_BaseParam;
    Shared<DB::DBCharaParam> m_CurrentParam;
    ::Rarity m_Rarity{};
    int m_CharaLevel = 0, m_SpAttackLevel = 0;
    u64 m_Exp = 0, m_PopID = 0;
    Text m_NickName;
    Shared<CharaParameterBoard> m_CharaBoard;
    SpecParam m_Spec, m_DefaultBattleSpec, m_BoardSpec;
    int m_NormalAttackRangeMin = 100, m_NormalAttackRangeMax = 0;  // until a cell of the range narrows them
    bool m_IsUnLockCommonSkill6 = false;

    std::array<Shared<SkillParam>, 6> m_CommonSkills;
    std::array<Shared<SkillParam>, 4> m_SecretSkills, m_CombinationSkills;
    std::vector<Shared<SkillParam>> m_AllSkills;
    SkillEffectMap m_SkillEffects;
    Shared<SkillParam> m_BackupSpSkill, m_BackupUniqueSkill;
};

// Which skills a unit has, in which slots, and the effects of those that it can use.
#include <set>

#include "core/Global.h"
#include "core/SkillText.h"
#include "engine/TextUtil.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBSkill.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/Skill.h"
#include "net/api/shared.h"
#include "units/CharaData.h"

using DB::DBCharaParam;
using DB::DBSkillEffect;
using SkillParam = CharaData::SkillParam;
using SkillList = CharaData::SkillList;

// The type is the fifth digit of the id from the right: 1234567 / 10000 = 123, and 123 % 10 = 3.
CharaData::SkillParam::SkillParam(u64 id, int level, int commonIdx)
    : m_ID(id), m_Level(level), m_Type(static_cast<Skill::Type>(id / 10000 % 10)), m_CommonIdx(commonIdx) {
    // A digit at or above Num names no type. It is logged and the skill is treated as a common
    // one, so the switches over m_Type still get a declared value.
    if (m_Type < Skill::Type::Num) return;
    Log::Error("Invalid skill id:", id);
    m_Type = Skill::Type::Common;
}

// Levels are copied up to the shorter of the two lengths. {5, 3} gives 5, 3, 1, 1, 1, 1, and a
// seventh level would be ignored.
CharaData::SkillLevelParam::SkillLevelParam(int uniqueSkillLevel, const std::vector<int>& commonSkillLevels)
    : SkillLevelParam(uniqueSkillLevel) {
    if (commonSkillLevels.size() != m_CommonSkillLevel.size())
        Log::Info("<color=yellow>共通スキルスロット数が不正、敵の場合は未対応</color>");
    std::copy_n(commonSkillLevels.begin(), std::min(commonSkillLevels.size(), m_CommonSkillLevel.size()), m_CommonSkillLevel.begin());
}

// The constructors that delegate here start with an empty skill (id 0) in each slot instead of a
// null pointer. Code such as UniqueSkill()->m_Level therefore works even when the kaiju is unknown
// or lacks that skill.
CharaData::CharaData() {
    for (auto* skill : {&LeaderSkill, &UniqueSkill, &SpSkill}) (*skill)(Shared<SkillParam>::Make());
    SpSkillUnlocked(SpSkill());
    for (auto& skill : m_CommonSkills) skill = Shared<SkillParam>::Make();
    for (auto& skill : m_SecretSkills) skill = Shared<SkillParam>::Make();
    for (auto& skill : m_CombinationSkills) skill = Shared<SkillParam>::Make();
}

// ---- Lists of skills from each source

namespace {

// Id 0 adds nothing, so an absent skill takes up no entry in the list.
void Append(SkillList& skills, u64 id, int level = 1) {
    if (id) skills.push_back(Shared<SkillParam>::Make(id, level));
}
// The order matters: PlaceSkills numbers the secret and combination slots by the order in which
// these entries arrive.
void AppendFixed(SkillList& skills, const DBCharaParam& kaiju) {
    for (u64 id : kaiju.m_SecretSkillId) Append(skills, id);
    for (u64 id : kaiju.m_CombinationSkillId) Append(skills, id);
}

}  // namespace

SkillList CharaData::CreateSkillList(Row<DBCharaParam> charaParam, ::Rarity rarity, int spAttackLevel, const SkillLevelParam& levels) {
    // Empty and none differ: InitSkills reads none as "place the kaiju's own skills", while an
    // empty list places nothing.
    auto skills = SkillList::Empty();
    if (!charaParam) return skills;
    // The level of the leader skill is the number of the rarity, so it rises with the stars.
    Append(skills, charaParam->m_LeaderSkillId, Idx(rarity));
    Append(skills, charaParam->m_UniqueSkillId, levels.m_UniqueSkillLevel);
    Append(skills, charaParam->m_SpAtackSkillId, spAttackLevel);
    // Unlike the others, common skills are pushed even with id 0, and each carries its slot index,
    // which PlaceSkills needs to find the slot.
    for (size_t i = 0; i < levels.m_CommonSkillLevel.size(); ++i)
        skills.push_back(Shared<SkillParam>::Make(charaParam->m_CommonSkillId[i], levels.m_CommonSkillLevel[i], static_cast<int>(i)));
    AppendFixed(skills, *charaParam);
    return skills;
}

// The server knows the unique and the common skills; the others follow from the kaiju.
SkillList CharaData::CreateSkillList(Row<DBCharaParam> charaParam, const webif::common::chara_t& chara) {
    auto skills = SkillList::Empty();
    Append(skills, charaParam->m_LeaderSkillId, chara.rarity);
    Append(skills, charaParam->m_SpAtackSkillId, chara.sp_attack_level);

    // The common skills are collected by slot first, because the loop takes them in whatever order
    // the server lists them, and are then appended in slot order below.
    std::array<Shared<SkillParam>, Global::CommonSkillEquipMax> slots;
    for (auto& skill : chara.skill_list) {
        if (skill->variable_id == 0) continue;
        if (skill->skill_type == 2) {
            Append(skills, skill->variable_id, skill->level);
        } else if (skill->skill_type == 1) {
            // Slot numbers start at 1: slot_no 3 becomes index 2. A slot_no of 0 wraps to a huge
            // unsigned value and fails the range check. If two entries name the same slot, the
            // later one wins.
            u64 slot = skill->slot_no - 1;
            if (slot < slots.size()) slots[slot] = Shared<SkillParam>::Make(skill->variable_id, skill->level, static_cast<int>(slot));
        } else {
            Log::Warning("<color=red>想定していないスキルタイプ:", skill->skill_type, "</color>");
        }
    }
    int open = Global::GetCommonSkillUnlockCount(static_cast<::Rarity>(chara.rarity));
    for (int i = 0; i < Global::CommonSkillEquipMax; ++i) {
        auto& slot = slots[static_cast<size_t>(i)];
        // A slot the server did not fill is either open and left empty, or still locked. A locked
        // one shows the kaiju's own skill at level 1, so that there is something to display before
        // it opens.
        if (!slot)
            slot =
                i < open ? Shared<SkillParam>::Make() : Shared<SkillParam>::Make(charaParam->m_CommonSkillId[static_cast<size_t>(i)], 1, i);
        skills.push_back(slot);
    }
    AppendFixed(skills, *charaParam);
    return skills;
}

// Makes new objects, because InitSkills and ChangeSkill write m_Level through the shared pointers.
// With shared entries, building a unit at another special attack level would also change the level
// in the source.
SkillList CharaData::CopySkills() const {
    auto skills = SkillList::Empty();
    for (auto& skill : m_AllSkills) skills.push_back(Shared<SkillParam>::Make(*skill));
    return skills;
}

// ---- Into the slots

void CharaData::InitSkills(const SkillList& skills) {
    if (skills.IsNone()) PlaceOwnSkills();
    else PlaceSkills(skills);
    // Must come after the placing and before the effects: AddSkillEffect looks up rows by m_Level.
    // While the special attack is locked the two properties may hold different objects, so both
    // are set.
    SpSkill()->m_Level = SpSkillUnlocked()->m_Level = m_SpAttackLevel;
    // Runs only once the slots are filled, since CanUse reads the level of the unique skill. The
    // order of m_AllSkills becomes the order of the entries in m_SkillEffects.
    for (auto& skill : m_AllSkills)
        if (skill->m_ID && CanUse(*skill)) AddSkillEffect(*skill);
}

void CharaData::PlaceSkills(const SkillList& skills) {
    // Secret and combination skills carry no slot index, so these counters hand out slots in list
    // order. A fifth of either kind finds no slot.
    size_t secrets = 0, combinations = 0;
    for (auto& skill : skills) {
        // An m_CommonIdx of -1 becomes the largest size_t here and so is rejected by the same test
        // as an index that is too high.
        auto place = [&](auto& slots, size_t slot) { return slot < slots.size() ? (slots[slot] = skill, true) : false; };
        bool isPlaced = true;
        switch (skill->m_Type) {
            case Skill::Type::Common: isPlaced = place(m_CommonSkills, static_cast<size_t>(skill->m_CommonIdx)); break;
            case Skill::Type::Unique: UniqueSkill(skill); break;
            case Skill::Type::Leader: LeaderSkill(skill); break;
            case Skill::Type::SpAttack:
                SpSkill(skill);
                // Below the opening rarity, SpSkillUnlocked keeps the empty skill it got in the
                // constructor, while SpSkill already shows the locked one.
                if (m_Rarity >= Global::SpSkillOpenRarity) SpSkillUnlocked(skill);
                break;
            case Skill::Type::Secret: isPlaced = place(m_SecretSkills, secrets++); break;
            // A field skill has no slot but still counts as placed, so it reaches m_AllSkills and
            // its effects are registered.
            case Skill::Type::Field: break;
            case Skill::Type::Combination: isPlaced = place(m_CombinationSkills, combinations++); break;
            default: isPlaced = false;
        }
        // A skill that found no slot is left out here too, and therefore gets no effects.
        if (isPlaced) m_AllSkills.push_back(skill);
    }
}

// What the kaiju has by itself, all at level 1.
void CharaData::PlaceOwnSkills() {
    // Returns an object even for id 0, so that the slot is not null. Such an empty skill is listed
    // in m_AllSkills only for the common slots, which pass isSlot.
    auto own = [&](u64 id, bool isSlot = false) {
        auto skill = Shared<SkillParam>::Make(id);
        if (id || isSlot) m_AllSkills.push_back(skill);
        return skill;
    };
    LeaderSkill(own(m_BaseParam->m_LeaderSkillId));
    UniqueSkill(own(m_BaseParam->m_UniqueSkillId));
    SpSkill(own(m_BaseParam->m_SpAtackSkillId));
    SpSkillUnlocked(SpSkill());
    for (size_t i = 0; i < m_CommonSkills.size(); ++i) m_CommonSkills[i] = own(m_BaseParam->m_CommonSkillId[i], true);
    // Packs the ids that are not 0 to the front: {0, A, 0, B} puts A in slot 0 and B in slot 1.
    // The remaining slots keep the empty skills from the constructor.
    auto fill = [&](auto& slots, const auto& ids) {
        size_t filled = 0;
        for (u64 id : ids)
            if (id) slots[filled++] = own(id);
    };
    fill(m_SecretSkills, m_BaseParam->m_SecretSkillId);
    fill(m_CombinationSkills, m_BaseParam->m_CombinationSkillId);
}

// ---- Slots

namespace {
template <size_t N>
Shared<SkillParam> At(const std::array<Shared<SkillParam>, N>& slots, int idx) {
    // Null means that the index is outside the slots. An empty slot instead returns a skill with
    // id 0, so callers have to tell the two apart.
    return idx >= 0 && static_cast<size_t>(idx) < N ? slots[static_cast<size_t>(idx)] : nullptr;
}
}  // namespace

Shared<SkillParam> CharaData::CommonSkill(int idx) const { return At(m_CommonSkills, idx); }
Shared<SkillParam> CharaData::SecretSkill(int idx) const { return At(m_SecretSkills, idx); }
Shared<SkillParam> CharaData::CombinationSkill(int idx) const { return At(m_CombinationSkills, idx); }

// Reads m_AllSkills, not the slots, so a common skill added by ForceAddSkill appears here although
// CommonSkill does not return it.
std::vector<Shared<SkillParam>> CharaData::GetCommonSkillParamList() const {
    std::vector<Shared<SkillParam>> skills;
    for (auto& skill : m_AllSkills)
        if (skill->m_Type == Skill::Type::Common) skills.push_back(skill);
    return skills;
}

CharaData::SkillLevelParam CharaData::GetSkillLevelParam() const {
    SkillLevelParam levels(UniqueSkill()->m_Level);
    // A skill without a slot has index -1, which becomes huge as size_t and is skipped. Its slot's
    // level then stays at the default 1.
    for (auto& skill : GetCommonSkillParamList())
        if (auto slot = static_cast<size_t>(skill->m_CommonIdx); slot < levels.m_CommonSkillLevel.size())
            levels.m_CommonSkillLevel[slot] = skill->m_Level;
    return levels;
}

bool CharaData::IsOpenCombinationSkill() const {
    return UniqueSkill()->m_Level >= Global::CombinationSkillOpenLevel &&
           std::any_of(m_CombinationSkills.begin(), m_CombinationSkills.end(), [](auto& skill) { return skill->m_ID != 0; });
}

// ---- Effects

namespace {

// The rows of a skill that fit. They stand together; what comes after a gap belongs to something else.
template <class F>
std::vector<Row<DBSkillEffect>> FirstRun(u64 skillId, F fits) {
    std::vector<Row<DBSkillEffect>> run;
    for (auto row : GameDataMgr::I()->GetDBSkillEffectList().All<&DBSkillEffect::m_RefSkillID>(skillId)) {
        if (!fits(row->m_Level)) continue;
        // Compares addresses: consecutive rows of the table lie next to each other in memory. If
        // rows 10, 11 and 13 fit but 12 has another level, the run is 10 and 11 and ends at 13.
        if (!run.empty() && row.Get() != run.back().Get() + 1) break;
        run.push_back(row);
    }
    return run;
}

std::string WithoutColor(std::string text) {
    text = engine::ReplaceAll(text, "</color>", "");
    // After an erase, the search goes on from the same position, where the following text has
    // moved up. A tag without its closing '>' ends the loop and stays in the text.
    for (size_t at = 0, end; (at = text.find("<color=", at)) != text.npos && (end = text.find('>', at)) != text.npos;)
        text.erase(at, end + 1 - at);
    return text;
}

}  // namespace

bool CharaData::CanUse(const SkillParam& skill) {
    switch (skill.m_Type) {
        case Skill::Type::SpAttack: return m_Rarity >= Global::SpSkillOpenRarity;
        // Depends on the unique skill already being in its slot; before that, the level read is
        // that of the empty skill.
        case Skill::Type::Combination: return UniqueSkill()->m_Level >= Global::CombinationSkillOpenLevel;
        case Skill::Type::Common: {
            Shared<CharaData> self(std::shared_ptr<CharaData>(), this);  // owns nothing: the unit may still be under construction
            // Either way is enough: the rarity opens the first slots by count, and Global may
            // report a further slot as unlocked for this unit.
            return skill.m_CommonIdx < Global::GetCommonSkillUnlockCount(m_Rarity) ||
                   Global::IsCommonSkillUnlocked(self, skill.m_CommonIdx);
        }
        default: return true;
    }
}

void CharaData::AddSkillEffect(const SkillParam& skill) {
    // A unique skill keeps its effects of level 10 when it breaks that limit.
    bool isLimitBroken = skill.m_Type == Skill::Type::Unique && skill.m_Level == Global::UniqueSkillLimitBreakLevel;
    // After the limit break, rows of both levels fit, and FirstRun returns them together only if
    // they are adjacent in the table.
    auto found =
        FirstRun(skill.m_ID, [&](int level) { return level == skill.m_Level || (isLimitBroken && level == Global::UniqueSkillLevelMax); });
    if (found.empty()) Log::Error("スキルID[", skill.m_ID, "] レベル[", skill.m_Level, "] のスキル効果がありません。");
    // The entry is created even when no rows were found, so later lookups of this id succeed with
    // an empty list. Rows are appended, not replaced: a skill in two slots has them twice.
    auto& effects = m_SkillEffects[skill.m_ID];
    effects.insert(effects.end(), found.begin(), found.end());
}

std::vector<Row<DBSkillEffect>> CharaData::GetSkillEffectList(u64 skillId) const {
    if (auto* effects = m_SkillEffects.Find(skillId)) return *effects;
    Log::Error("不正なスキル効果取得：キャラID[", m_BaseParam ? m_BaseParam->m_Id : 0, "] スキルID[", skillId, "]");
    return {};
}

std::string CharaData::GetSkillEffectText(u64 skillId, bool moreTag) const {
    if (skillId == 0) return "";
    auto* registered = m_SkillEffects.Find(skillId);
    // What is still locked has a text too, that of its own level.
    auto own = std::ranges::find(m_AllSkills, skillId, [](auto& skill) { return skill->m_ID; });
    // An id that the unit does not have at all is read at the level of the special attack.
    int ownLevel = own == m_AllSkills.end() ? m_SpAttackLevel : (*own)->m_Level;
    // A registered entry is used even when RemoveSkillEffect has emptied it; the text is then
    // empty and nothing is logged.
    auto effects = registered ? *registered : FirstRun(skillId, [&](int level) { return level == ownLevel; });
    if (!registered && effects.empty())
        Log::Error("不正なスキル効果テキスト取得：キャラID[", m_BaseParam ? m_BaseParam->m_Id : 0, "] スキルID[", skillId, "]");
    std::string text;
    std::set<const DB::DBSkillEffect*> told;  // a skill in two slots has its effects twice
    for (auto& effect : effects)
        if (told.insert(&*effect).second) text += effect->m_Text;
    text = WithoutColor(engine::ReplaceAll(text, "[LF]", "\n"));
    return moreTag ? text : SplitSkillText(text).plain;
}

// Only rows go; the entry of each skill stays, possibly empty. It keeps its place in the order,
// and GetSkillEffectList still finds it.
void CharaData::RemoveSkillEffect(const std::vector<Skill::Effect>& effects) {
    for (auto& [id, list] : m_SkillEffects)
        std::erase_if(list, [&](auto& row) { return std::find(effects.begin(), effects.end(), row->m_Effect) != effects.end(); });
}

// ---- Changes during a battle

void CharaData::ForceAddSkill(u64 id, int level) {
    if (id == 0 || level < 0) return;
    // The skill goes into the list but into no slot, and its effects are added without asking
    // CanUse, so rarity and unlocks do not hold it back.
    m_AllSkills.push_back(Shared<SkillParam>::Make(id, level));
    AddSkillEffect(*m_AllSkills.back());
}

void CharaData::ForceRemoveSkill(u64 id, int level) {
    if (id == 0 || level < 0) return;
    // Id and level must both match, so the same skill at another level stays. The slots are not
    // touched.
    std::erase_if(m_AllSkills, [&](auto& skill) { return skill->m_ID == id && skill->m_Level == level; });
    for (auto& [skillId, list] : m_SkillEffects)
        std::erase_if(list, [&](auto& row) { return row->m_RefSkillID == id && row->m_Level == level; });
}

void CharaData::ChangeUniqueSkill(SkillList skills) { ChangeSkill(Skill::Type::Unique, UniqueSkill, m_BackupUniqueSkill, skills); }
void CharaData::ChangeSpAttackSkill(Shared<SkillParam> skill) { ChangeSkill(Skill::Type::SpAttack, SpSkill, m_BackupSpSkill, {skill}); }

void CharaData::ChangeSkill(Skill::Type type, Prop<Shared<SkillParam>>& current, Shared<SkillParam>& backup, const SkillList& skills) {
    // Only the first change stores a backup. Later changes would otherwise overwrite the original
    // skill with a temporary one.
    if (!backup) backup = current();
    std::erase_if(m_AllSkills, [&](auto& skill) { return skill->m_Type == type; });
    auto old = std::find_if(m_SkillEffects.begin(), m_SkillEffects.end(), [&](auto& entry) { return entry.first == current()->m_ID; });
    auto place = old - m_SkillEffects.begin();
    m_SkillEffects.Remove(current()->m_ID);
    // The number of entries left after the removal is also the index at which the first new entry
    // will land.
    auto kept = static_cast<std::ptrdiff_t>(m_SkillEffects.Count());
    // Read before the loop, because current() is replaced inside it.
    int level = current()->m_Level;
    for (auto& skill : skills) {
        // Writes into the objects the caller passed, before AddSkillEffect looks for rows of that
        // level. With several skills, the last one ends up in the slot.
        skill->m_Level = level;
        if (skill->m_ID) {
            m_AllSkills.push_back(skill);
            AddSkillEffect(*skill);
        }
        current(skill);
    }
    // Skills boot in the order of their effects: the first new one takes the place of the old one.
    std::vector<SkillEffectMap::Entry> entries(m_SkillEffects.begin(), m_SkillEffects.end());
    // Nothing to move if the old entry was the last or missing, or if no new entry was added.
    if (place >= kept || kept == std::ssize(entries)) return;
    // With entries A, U, B and U replaced by N: place is 1, kept is 2, the list is A, B, N, and
    // the rotation gives A, N, B. A second new skill M stays at the end: A, N, B, M.
    std::rotate(entries.begin() + place, entries.begin() + kept, entries.begin() + kept + 1);
    m_SkillEffects.Clear();
    for (auto& [id, effects] : entries) m_SkillEffects.Add(id, std::move(effects));
}

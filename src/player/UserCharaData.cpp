#include "player/UserCharaData.h"

#include "masterdata/enums/Chara.h"

namespace User {
namespace {
constexpr char AnyKaiju[] = "KAIJ_AA_00_AA_000001";
}

UserCharaData::UserCharaData() : CharaData(std::string(AnyKaiju), Rarity::Star_1, 1, 1, {}, {}) {}

UserCharaData::UserCharaData(const webif::common::chara_t& chara)
    : CharaData(chara),
      IsLock(chara.is_lock == 1),
      IsFavorite(chara.is_favorite == 1),
      IsSupport(chara.is_support == 1),
      m_UserCharaId(chara.user_chara_id) {
    for (auto& skill : chara.skill_list) {
        if (skill->skill_type == 2) m_UniqueSkillUserId = skill->user_skill_id;
        else if (skill->skill_type != 1) Log::Warning("<color=red>存在しないスキルタイプ:", skill->skill_type, "</color>");
        else if (skill->slot_no < 1 || skill->slot_no > m_CommonSkillUserId.size()) Log::Error("スキル番号不正:", skill->slot_no);
        else m_CommonSkillUserId[skill->slot_no - 1] = skill->user_skill_id;
    }
}

u64 UserCharaData::CommonSkillUserId(int idx) const {
    if (idx >= 0 && static_cast<size_t>(idx) < m_CommonSkillUserId.size()) return m_CommonSkillUserId[static_cast<size_t>(idx)];
    Log::Error("共通ユーザスキルID参照idx不正:", idx);
    return 0;
}

}  // namespace User

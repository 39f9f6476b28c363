// A unit that the player owns, or that came from the server: with its server id and flags.
#pragma once
#include <array>

#include "core/Global.h"
#include "net/api/shared.h"
#include "units/CharaData.h"

namespace User {

class UserCharaData : public CharaData {
public:
    UserCharaData();  // some kaiju of one star, for those that need any
    explicit UserCharaData(const webif::common::chara_t& chara);
    template <class... A>
        requires(std::is_constructible_v<CharaData, A...> && sizeof...(A) > 0 &&
                 !(std::is_base_of_v<webif::common::chara_t, std::remove_cvref_t<A>> || ...))
    explicit UserCharaData(A&&... a) : CharaData(std::forward<A>(a)...) {}
    static Shared<UserCharaData> Owned(u64 userCharaId, Shared<UserCharaData> unit) {
        unit->m_UserCharaId = userCharaId;
        return unit;
    }

    u64 UserCharaId() const { return m_UserCharaId; }
    // The server's user skill ids, to name a skill in a request; 0 for an empty slot.
    u64 UniqueSkillUserId() const { return m_UniqueSkillUserId; }
    u64 CommonSkillUserId(int idx) const;

    bool IsLock = false, IsFavorite = false, IsSupport = false;
    bool IsBelonging = false;  // a member of one of the teams
    // Neither sold nor given away.
    bool IsProtected() const { return IsLock || IsFavorite || IsSupport || IsBelonging; }

private:
    u64 m_UserCharaId = 0, m_UniqueSkillUserId = 0;
    std::array<u64, Global::CommonSkillEquipMax> m_CommonSkillUserId{};
};

}  // namespace User

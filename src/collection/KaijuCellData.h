// The record behind a cell of the shared kaiju list.
#pragma once
#include <array>

#include "engine/Enum.h"
#include "player/UserCharaData.h"
#include "ui/lists/CellDataBase.h"
#include "ui/search/SearchMgr.h"

namespace OutGame {

ENUM(KaijuCellStatus, NONE = -1, NORMAL, DISABLE, USE, TARGET, SELECT, SELECT_BADGE, REMOVE, BELONGING, BELONGING_ONLY, NUM)

struct KaijuCellData : UICommon::CellDataBase, Search::IFilterCharaData {
    // The marks on a cell.
    MEMBER_ENUM(IconPartsKind, Compatible = 0, Key, Support, Pertner, NewMark, Remove, Num)
    // Why it cannot be chosen.
    MEMBER_ENUM(DISABLE_TYPE, Default = 0, Favorite, TeamMember, Support, Lock, LevelMax, NotCommonSkill, MaxRarity, TeamEditLimit, Num)

    Shared<User::UserCharaData> m_UserCharaData;  // the owned kaiju, or none
    Shared<::CharaData> m_CharaData;              // else the one that is shown
    std::array<bool, 6> m_IconPartsView{true};    // by IconPartsKind
    KaijuCellStatus m_Status = KaijuCellStatus::NORMAL;
    Prop<bool> prop_TempIsStatus;
    DISABLE_TYPE m_DisableType = DISABLE_TYPE::Default;
    bool m_IsArena = false, m_IsFacterDisp = false;

    Shared<::CharaData> CharaData() const override { return m_UserCharaData ? m_UserCharaData : m_CharaData; }
};

}  // namespace OutGame

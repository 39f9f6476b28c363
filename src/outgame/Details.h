// The detail popups that all out-game screens share, each from its opening to its end:
//
//     co_await ShowOwned(m_ref_MainUnitHdl, userCharaId, DisplayType::Normal);
//
// A routine that is dropped takes its popup along.
#pragma once
#include "collection/detail/UIDetailStatus.h"
#include "engine/Routine.h"
#include "masterdata/enums/PlayerSide.h"

namespace OutGame {

class UIOutGameUnitCtrl;
using Unit = std::shared_ptr<UIOutGameUnitCtrl>;
using DisplayType = UIDetail::UIDetailStatus::DisplayType;

engine::Routine ShowOwned(Unit unit, u64 userCharaId, DisplayType type);  // Normal: with its lock, favourite and support
engine::Routine ShowKaiju(Unit unit, Shared<CharaData> kaiju, DisplayType type, bool isFriend, PlayerSide side = PlayerSide::Player);
engine::Routine ShowKaiju(Unit unit, u64 charaParamId, DisplayType type);  // as it is at its highest level
engine::Routine ShowSkill(Unit unit, Shared<CharaData> kaiju, Skill::Type type, int commonSkillIndex);

}  // namespace OutGame

#include "units/BattleObjectBase.h"

#include "assets/SimpleComponent.h"
#include "battle/ui/UIBattleObjectPopup.h"

BattleObjectBase::BattleObjectBase() : m_PopupUI(SimpleComponent<UIBattle::UIBattleObjectPopup>::Make()) {}

#include "battle/ui/UIBattleObjectPopup.h"

namespace UIBattle {

DESCRIBE(UIBattleObjectPopup) {}

void UIBattleObjectPopup::Init(PlayerSide, const engine::Ref<engine::SceneObject>& target, const UIKaijuStatusDispData& data,
                               const engine::Vector3& offset) {
    m_TargetTransform = target;
    m_Data = data;
    m_OffSetPos = offset;
}
void UIBattleObjectPopup::SetHp(float, bool, float) {}
void UIBattleObjectPopup::SetSp(float, bool) {}
void UIBattleObjectPopup::SetDisp(OBJ_KIND kind, bool flag) {
    auto i = static_cast<size_t>(kind);
    if (i < m_ObjectArray.size() && m_ObjectArray[i]) m_ObjectArray[i]->SetActive(flag);
}
void UIBattleObjectPopup::Before_RedrawReserve() {}

}  // namespace UIBattle

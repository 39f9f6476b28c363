// Interface pieces on the script's canvas, among them the tutorial's cursor and the veil that keeps all other touches away.
#pragma once
#include "script/ICommandScriptObjBase.h"
#include "system/TutorialMgr.h"

namespace UIBattle {
class UIBattleOptionCtrl;
}

namespace CommandScript {

class CommandScriptUIObj : public ICommandScriptObjBase {
public:
    void OnUpdate() override;  // nothing moves a piece
    void EnableRaycast(const Param::EnableRaycast& param) override;
    void EnableRectRayCastTarget(const Param::EnableRectRayCastTarget& param) override;
    void SetTutorialBlockerFade(const Param::SetTutorialBlockerFade& param) override;
    void SetTutorialCursorPos(const Param::SetTutorialCursorPos& param) override;
    void SetTutorialCursorPosEx(const Param::SetTutorialCursorPosEx& param) override;
    void SetDummyOptionUI(const Param::SetDummyOptionUI& param) override;

private:
    void PlaceCursor(const TutorialMgr::CursorPos& pos, engine::Vector2 offset);
    engine::Ref<UIBattle::UIBattleOptionCtrl> m_OptionButton;  // a likeness of the battle's bar; it follows the setting
};

}  // namespace CommandScript

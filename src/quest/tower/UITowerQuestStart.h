// The buttons that begin an area, show the missions and reset the exploration.
#pragma once
#include "quest/tower/Slide.h"
#include "ui/base/UIOutGameBase.h"

namespace DB {
struct DBTower;
}
namespace UICommon {
class UIIcon;
}

namespace OutGame {

class UIQuestBtn;

class UITowerQuestStart : public UICommon::UIOutGameBase {
    COMPONENT(UITowerQuestStart, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, START, MISSION, RESET, NUM)
    void LoadMissionChara(const DB::DBTower& tower) const;
    void DispMissionBtn(bool isEnable) const;
    void SetResetData(int resetsLeft, bool isExploring) const;
    void StartBtnIn(int stamina, bool isLocked);
    void StartBtnOut() { m_StartAnim.Out(); }
    void ReturnFriendSelect(bool isIn) { m_StartAnim.Stand(isIn); }  // the screen is uncovered
    void OnCreate() override;
    void OnFrame() override;

    engine::Ref<engine::Animator> ref_StartBtn;
    engine::Ref<engine::Label> ref_StaminaText, ref_ResetKeyText, ref_ResetNumText;
    engine::Ref<UICommon::UIIcon> ref_ImageMissionChara;
    engine::Ref<engine::SceneObject> ref_StartBtnLock, ref_MissionBtnOff, ref_ResetBtnLock;

private:
    void SetLock(BTN_KIND btn, const engine::Ref<engine::SceneObject>& cover, bool isLocked) const;
    Slide m_StartAnim;
    engine::Ref<UIQuestBtn> m_StartBtn;
    int m_Stamina = 0;  // that the area needs
    engine::Color m_StaminaColor;
};

}  // namespace OutGame

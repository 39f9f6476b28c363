// The tower: the player chooses the kaiju that he wants to win, then explores that kaiju's tower, area by area.
#pragma once
#include "outgame/Busy.h"
#include "outgame/StateScreen.h"
#include "quest/tower/UITower.h"
#include "quest/tower/UITowerAreaClearRewardWindow.h"
#include "quest/tower/UITowerMissionWindow.h"
#include "quest/tower/UITowerWindows.h"

namespace OutGame {

ENUM(TowerState, NONE = -1, LOAD, KAIJU_SELECT, LAYER_SELECT, AREA_SELECT, WINDOW, CLOSED)

class TowerMain : public StateScreen<TowerState> {
    COMPONENT(TowerMain, StateScreen<TowerState>)
    TowerMain();

private:
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnUncovered() override;
    void OnLeave() override;
    void ShowHeader();
    engine::Wait<bool> LoadTowers();
    void Begin(u64 areaId);  // 0: none was fought for
    engine::Routine EnterTower(Quest::OpenTower tower);
    engine::Routine ReopenArea(u64 areaId);

    // ---- The kaiju
    void State_KaijuSelect();
    engine::Routine SelectTower(Quest::OpenTower tower);
    engine::Routine ShowRewardKaiju(Row<DB::DBTower> tower);

    // ---- The exploration
    void State_LayerSelect();
    void State_AreaSelect();
    bool OnClickPanel();  // one of the buttons beside layers and areas
    engine::Routine OpenLayer();
    engine::Routine ReturnToLayers();
    engine::Routine ShowGimmick(u64 areaId);
    engine::Routine ShowReward(u64 rewardId, engine::Ref<QuestParamPfb> quest);
    engine::Routine ShowMission();
    void StartArea();

    // ---- Its end
    int ResetsLeft() const;
    engine::Routine ResetTower();
    static bool IsOver(const Quest::OpenTower* tower);
    engine::Routine LimitPiriodWindow();

    SingleTouch m_SingleTouch;
    PartOf<UITower> m_UIMain{this, "UI/Tower/pfb_ui_Tower_Home", LAYER::NORMAL};
    PartOf<UITowerAreaClearRewardWindow> m_UIReward{this, "UI/Tower/pfb_ui_Tower_Reward", LAYER::TOP};
    PartOf<UITowerGimmickWindow> m_UIGimmick{this, "UI/Tower/pfb_ui_Tower_gimmic_detail", LAYER::TOP};
    PartOf<UITowerMissionWindow> m_UIMission{this, "UI/Tower/pfb_ui_Tower_Mission", LAYER::TOP};
    PartOf<UITowerKaijuSelectDialogWindow> m_UIKaijuDialog{this, "UI/Tower/pfb_ui_Tower_Window_SelectCharacter", LAYER::TOP};
    PartOf<UICommon::UIPossessionFullDialog> m_UIPossessionFull{this, "UI/Common/Window/pfb_ui_Window_PossessionFull", LAYER::TOP};
    PartOf<UITowerResetWindow> m_UIReset{this, "UI/Tower/pfb_ui_Tower_Window_Reset", LAYER::TOP};
    PartOf<UICommon::UISimpleDialog> m_UIResetResult{this, "UI/Tower/pfb_ui_Tower_Window_Reset_result", LAYER::TOP};
    std::vector<Quest::OpenTower> m_Towers;
};

}  // namespace OutGame

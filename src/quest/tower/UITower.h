// The exploration of a tower: its layers as tabs, the map of a layer with its areas, and what the chosen area is. Before a tower
// is chosen, the kaiju that can be won take their place.
#pragma once
#include "outgame/OutGameBase.h"
#include "quest/rules/Progress.h"
#include "quest/rules/Tower.h"
#include "quest/tower/Slide.h"
#include "quest/tower/UITowerAreaCell.h"
#include "quest/tower/UITowerKaijuSelect.h"
#include "quest/tower/UITowerLayerCtrl.h"
#include "quest/tower/UITowerOpponent.h"
#include "quest/tower/UITowerQuestStart.h"

class QuestParamPfb;

namespace OutGame {

class UITower : public UICommon::UIOutGameBase {
    COMPONENT(UITower, UICommon::UIOutGameBase)
    MEMBER_ENUM(TIPS_KIND, NONE = -1, PROGRESS, LAYER, AREA, STATUS, COMPLETE, RELEASE, TEXT_DEFAULT, TEXT_CLEAR, NUM)

    // ---- Loading
    engine::Routine LoadTowerUI(engine::Ref<UICommon::CanvasCtrl> canvas);
    engine::Routine LoadKaijuSelect(std::vector<Quest::OpenTower> towers);
    engine::Routine LoadTower(Quest::OpenTower tower, Quest::Progress progress);
    void SetResetData(int resetsLeft) { m_ResetsLeft = resetsLeft; }

    // ---- The steps
    void TowerCloseInit();  // no tower is open
    void StartKaijuSelect();
    engine::Routine SetKaijuSelectEnd();
    void StartLayerSelect();
    engine::Routine Update_SelectTab();         // opens the layer whose tab was tapped
    engine::Routine QuestEnd_Init(u64 areaId);  // back from its battle
    engine::Routine ReturnSelectLayer();
    void SetObjActive(bool isActive);  // the screen is uncovered, or covered
    void UpdateResetKeys() const { m_UIStartBtn->SetResetData(m_ResetsLeft, true); }

    // ---- What was tapped in this frame
    void Update_AreaCell();  // chooses the area, or lets go of it
    bool IsClickLayerBtn() const;
    bool IsClickStartBtn() const;
    bool IsClickMissionBtn() const { return m_UIStartBtn->GetClickBtnIndex() == Idx(UITowerQuestStart::BTN_KIND::MISSION); }
    bool IsClickResetBtn() const { return m_UIStartBtn->GetClickBtnIndex() == Idx(UITowerQuestStart::BTN_KIND::RESET); }
    bool IsDetailBtn() const { return m_UILayer->IsTrigDetailBtn(); }
    Shared<TowerAreaCellData> GetSelectCellData() const;  // none: no area is chosen
    engine::Ref<QuestParamPfb> GetQuestParam() const;     // of that area
    const engine::Ref<UITowerKaijuSelect>& KaijuSelect() const { return m_UIKaijuSelect.Ctrl(); }
    const engine::Ref<UITowerOpponent>& GetUITowerOpponent() const { return m_UIOpponent.Ctrl(); }

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    engine::Ref<UITowerAreaCell> tmpl_AreaCell;
    engine::Ref<engine::Animator> ref_ScrollView;
    engine::Ref<engine::SceneObject> ref_AreaContent;
    List<engine::Ref<engine::SceneObject>> ref_AttachPos;  // the places on the map
    List<engine::Ref<engine::SceneObject>> ref_TipsList;
    engine::Ref<UICommon::UITextCtrl> ref_GuideText;

private:
    engine::Routine OpenLayer(int layer);
    void CloseTower();
    void ShowPanels(bool isExploring) const;
    void CreateDataList();
    void ShowTips() const;
    void PlayBg(const char* state) const;
    void SelectArea(const engine::Ref<UITowerAreaCell>& area);
    void UpdateAreaSelectMove();

    PartOf<UITowerKaijuSelect> m_UIKaijuSelect;
    PartOf<UITowerLayerCtrl> m_UILayer;
    PartOf<engine::SceneObject> m_UIBg, m_UIBgTouchArea;
    PartOf<UITowerOpponent> m_UIOpponent;
    PartOf<UITowerQuestStart> m_UIStartBtn;
    std::vector<Quest::TowerLayer> m_Layers;
    Quest::Progress m_Progress;
    int m_ResetsLeft = 0;
    std::vector<engine::Ref<UITowerAreaCell>> m_AreaCellList;  // by place
    int m_SelectLayer = -1;
    engine::Ref<UITowerAreaCell> m_SelectCell;
    Slide m_AreaAnim;
    // The map moves the chosen area beside its panel.
    float m_TimeAreaSelect = 1, m_TargetAreaPosX = 0, m_PrevContentPos = 0;
};

}  // namespace OutGame

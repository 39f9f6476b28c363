#include "quest/tower/UITower.h"

#include "core/SystemSE.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "masterdata/DBTower.h"
#include "quest/start/QuestParamPfb.h"
#include "quest/tower/UITowerQuestEnemy.h"
#include "ui/base/Show.h"

namespace OutGame {

static constexpr size_t AREA_MAX = 10;
static constexpr float SELECT_AREA_POS_X = -325;  // on the screen, left of the panel

static constexpr char GUIDE_LAYER[] = "レイヤーを選択してください";
static constexpr char GUIDE_KAIJU[] = "報酬となるリビルド怪獣を選択してください";
static constexpr char GUIDE_AREA[] = "エリアを選択してください";

DESCRIBE(UITower) {
    FIELD(ref_GuideText);
    FIELD(ref_TipsList).Entries<TIPS_KIND>().With<UICommon::UITextFraction>({"AREA"}).Hidden();
    FIELD(ref_ScrollView).Hidden();
    FIELD(ref_AreaContent).Inside("ref_ScrollView");
    FIELD(ref_AttachPos).Count(AREA_MAX).Inside("ref_ScrollView/ref_AreaContent");
    FIELD(tmpl_AreaCell);
}

void UITower::OnCreate() {
    UIOutGameBase::OnCreate();
    m_AreaAnim.Attach(ref_ScrollView);
    for (auto& place : ref_AttachPos) Show(m_AreaCellList.emplace_back(Instantiate(tmpl_AreaCell, place)), false);
}
void UITower::OnDestroy() {
    m_UIKaijuSelect.Dispose();
    m_UILayer.Dispose();
    m_UIBg.Dispose();
    m_UIBgTouchArea.Dispose();
    m_UIOpponent.Dispose();
    m_UIStartBtn.Dispose();
}
void UITower::OnFrame() {
    UIPreparedAnim::OnFrame();
    m_AreaAnim.Update();
    UpdateAreaSelectMove();
}

// ---- Loading

engine::Routine UITower::LoadTowerUI(engine::Ref<UICommon::CanvasCtrl> canvas) {
    using enum UICommon::CanvasCtrl::PRIORTY_GROUP;
    co_await m_UIBg.Load("UI/Tower/pfb_ui_Tower_Bg_00", canvas->GetPriorityObj(BOTTOM));
    co_await m_UIBgTouchArea.Load("UI/Tower/pfb_ui_Tower_Touch_Area", canvas->GetPriorityObj(NORMAL));
    co_await m_UIKaijuSelect.Load("UI/Tower/pfb_ui_Tower_SelectCharacter", canvas->GetPriorityObj(NORMAL));
    co_await m_UILayer.Load("UI/Tower/pfb_ui_Tower_AreaButton", canvas->GetPriorityObj(NORMAL));
    co_await m_UIOpponent.Load("UI/Tower/pfb_ui_Tower_Opponent", canvas->GetPriorityObj(NORMAL));
    co_await m_UIStartBtn.Load("UI/Tower/pfb_ui_Tower_StartButton", canvas->GetPriorityObj(TOP));
    if (m_UIStartBtn.Inst()) m_UIStartBtn.Inst()->SetAsFirstSibling();  // the windows of that layer cover it
}
engine::Routine UITower::LoadKaijuSelect(std::vector<Quest::OpenTower> towers) {
    co_await m_UIKaijuSelect->LoadKaijuSelectTop(towers);
    m_UIKaijuSelect->SetRewardKaijuData(towers);
}
engine::Routine UITower::LoadTower(Quest::OpenTower tower, Quest::Progress progress) {
    m_Layers = Quest::TowerLayersOf(tower.m_DBTower->m_Id);
    m_Progress = progress;
    m_UILayer->LockLayer(Quest::LockedLayers(m_Layers, m_Progress));
    m_UIStartBtn->LoadMissionChara(*tower.m_DBTower);
    co_await m_UILayer->LoadTopChara(tower);
}

// ---- The steps

void UITower::ShowPanels(bool isExploring) const {
    m_UIKaijuSelect.SetActive(!isExploring);
    m_UILayer.SetActive(isExploring);
    m_UIBg.SetActive(true);
    m_UIBgTouchArea.SetActive(true);
    m_UIStartBtn.SetActive(true);
    m_UIStartBtn->SetResetData(m_ResetsLeft, isExploring);
    m_UIStartBtn->DispMissionBtn(isExploring);
    Write(ref_GuideText, isExploring ? GUIDE_LAYER : GUIDE_KAIJU);
}
void UITower::CloseTower() {
    SelectArea(nullptr);
    m_SelectLayer = -1;
    m_UILayer->ReturnSelectLayer();
    m_AreaAnim.Stand(false);
    ShowTips();
}
void UITower::TowerCloseInit() {
    CloseTower();
    ShowPanels(true);
    m_UILayer->TowerClose();
    m_UIStartBtn.SetActive(false);
    Show(ref_GuideText, false);
}
void UITower::StartKaijuSelect() {
    CloseTower();
    ShowPanels(false);
    m_UIKaijuSelect->AnimIn();
    PlayBg("Loop");
}
engine::Routine UITower::SetKaijuSelectEnd() {
    m_UIKaijuSelect->AnimOut();
    while (m_UIKaijuSelect->GetAnimState() != UITowerKaijuSelect::ANIM_STATE::END) co_await engine::NextFrame();
}
void UITower::StartLayerSelect() { ShowPanels(true); }

engine::Routine UITower::Update_SelectTab() {
    PlaySE(SYSTEM_SE::SELECT);
    return OpenLayer(m_UILayer->GetClickBtnIndex());
}
engine::Routine UITower::OpenLayer(int layer) {
    bool isFirst = m_SelectLayer < 0;
    SelectArea(nullptr);
    m_SelectLayer = layer;
    PlayBg(isFirst ? "In" : "Loop");
    m_UILayer->SetClickTab(layer);
    m_AreaAnim.In();
    CreateDataList();
    ShowTips();
    auto questIds = List<u64>::Empty();
    for (auto& area : m_Layers.at(static_cast<size_t>(layer)).m_Areas) questIds.push_back(area->m_QuestId);
    co_await m_UIOpponent->GetQuestEnemy()->LoadQuestData(questIds);
    while (m_UILayer->GetAnimState() != UITowerLayerCtrl::ANIM_STATE::WAIT_LOOP) co_await engine::NextFrame();
    Write(ref_GuideText, GUIDE_AREA);
}
engine::Routine UITower::QuestEnd_Init(u64 areaId) {
    for (size_t layer = 0; layer < m_Layers.size(); ++layer)
        for (auto& area : m_Layers[layer].m_Areas) {
            if (area->m_Id != areaId) continue;
            co_await OpenLayer(static_cast<int>(layer));
            for (auto& cell : m_AreaCellList)
                if (cell->Owner().ActiveSelf() && cell->CellData()->m_DBTowerArea == area) co_return SelectArea(cell);
            co_return;
        }
}
engine::Routine UITower::ReturnSelectLayer() {
    PlayBg("Out");
    m_AreaAnim.Out();
    m_UILayer->ReturnSelectLayer();
    SelectArea(nullptr);
    m_SelectLayer = -1;
    ShowTips();
    Write(ref_GuideText, GUIDE_LAYER);
    while (m_UILayer->GetAnimState() != UITowerLayerCtrl::ANIM_STATE::IN_LOOP) co_await engine::NextFrame();
}
void UITower::SetObjActive(bool isActive) {
    m_UIKaijuSelect.SetActive(false);
    for (auto* background : {&m_UIBg, &m_UIBgTouchArea}) background->SetActive(isActive);
    m_UILayer.SetActive(isActive);
    m_UIStartBtn.SetActive(isActive);
    m_UIOpponent.SetActive(false);
    if (!isActive) return;
    PlayBg("Loop");
    m_UILayer->ReturnFriendSelect();
    m_AreaAnim.Stand(true);
    m_UIOpponent->ReturnFriendSelect(bool(m_SelectCell));
    m_UIStartBtn->ReturnFriendSelect(bool(m_SelectCell));
}

void UITower::PlayBg(const char* state) const {
    auto anim = m_UIBg.Inst() ? m_UIBg.Inst()->Get<engine::Animator>() : engine::Ref<engine::Animator>();
    if (anim) UIAnimatorCtrl(anim, 0).Play(Str(state, "_0", m_SelectLayer + 1));  // each layer has its own
}

// ---- The map

void UITower::CreateDataList() {
    for (auto& cell : m_AreaCellList) Show(cell, false);
    for (auto& area : Quest::AreaCells(m_Layers, static_cast<size_t>(m_SelectLayer), m_Progress)) {
        if (area->m_AreaPos >= m_AreaCellList.size()) {
            Log::Error("an area without a place on the map: ", area->m_Title);
            continue;
        }
        auto& cell = m_AreaCellList[area->m_AreaPos];
        Show(cell, true);
        cell->SetUpCell(area);
    }
}
void UITower::ShowTips() const {
    auto tips = m_SelectLayer < 0 ? std::nullopt : Quest::LayerTips(m_Layers, static_cast<size_t>(m_SelectLayer), m_Progress);
    bool isReached = tips && (tips->m_IsNextOpen || tips->m_IsComplete);
    auto show = [&](TIPS_KIND kind, bool isShown) { Show(ref_TipsList[Idx(kind)], tips && isShown); };
    show(TIPS_KIND::PROGRESS, true);
    show(TIPS_KIND::AREA, true);
    show(TIPS_KIND::STATUS, true);
    show(TIPS_KIND::COMPLETE, tips && tips->m_IsComplete);
    show(TIPS_KIND::RELEASE, tips && tips->m_IsNextOpen);
    show(TIPS_KIND::TEXT_DEFAULT, !isReached);
    show(TIPS_KIND::TEXT_CLEAR, isReached);
    if (tips) ref_TipsList[Idx(TIPS_KIND::AREA)]->Get<UICommon::UITextFraction>()->Init(tips->m_ClearNum, tips->m_TargetNum);
}

void UITower::SelectArea(const engine::Ref<UITowerAreaCell>& area) {
    m_SelectCell = area;
    for (auto& cell : m_AreaCellList) cell->SetSelectCell(cell == area);
    if (!area) {
        m_UIOpponent->AreaOpponentOut();
        m_UIStartBtn->StartBtnOut();
        return;
    }
    auto quest = GetQuestParam();
    m_UIOpponent->AreaOpponentIn(*area->CellData()->m_DBTowerArea);
    m_UIStartBtn->StartBtnIn(quest ? quest->GetElem(0).m_NeedAP : 0, area->IsLockArea() || !quest);
    auto& content = ref_AreaContent->Place();
    m_TimeAreaSelect = 0;
    m_PrevContentPos = content.LocalPosition().x;
    m_TargetAreaPosX = SELECT_AREA_POS_X - content.ToLocal(area->Place().Position()).x;
}
void UITower::UpdateAreaSelectMove() {
    if (!m_SelectCell || m_TimeAreaSelect >= 1) return;
    auto& content = ref_AreaContent->Place();
    auto position = content.LocalPosition();
    // The player's own scrolling ends it.
    m_TimeAreaSelect = position.x == m_PrevContentPos ? m_TimeAreaSelect + engine::Time::DeltaTime() : 1;
    if (m_TimeAreaSelect >= 1) return;
    float t = m_TimeAreaSelect;
    position.x += (m_TargetAreaPosX - position.x) * (3 * t * t - 2 * t * t * t);
    content.SetLocalPosition(position);
    m_PrevContentPos = position.x;
}

// ---- What was tapped

void UITower::Update_AreaCell() {
    if (m_UILayer->IsClick()) return;
    for (auto& cell : m_AreaCellList)
        if (cell->IsActiveAndEnabled() && cell->IsClick()) {
            PlaySE(SYSTEM_SE::SELECT);
            return SelectArea(cell == m_SelectCell ? nullptr : cell);
        }
}
bool UITower::IsClickLayerBtn() const { return m_UILayer->IsClick() && m_UILayer->GetClickBtnIndex() != m_SelectLayer; }
bool UITower::IsClickStartBtn() const {
    return m_SelectCell && !m_SelectCell->IsLockArea() && m_UIStartBtn->GetClickBtnIndex() == Idx(UITowerQuestStart::BTN_KIND::START);
}
Shared<TowerAreaCellData> UITower::GetSelectCellData() const { return m_SelectCell ? m_SelectCell->CellData() : nullptr; }
engine::Ref<QuestParamPfb> UITower::GetQuestParam() const {
    auto area = GetSelectCellData();
    return area ? m_UIOpponent->GetQuestEnemy()->GetQuestParam(area->m_AreaId) : nullptr;
}

}  // namespace OutGame

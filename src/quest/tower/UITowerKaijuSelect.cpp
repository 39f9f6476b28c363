#include "quest/tower/UITowerKaijuSelect.h"

#include "core/ByName.h"
#include "core/SystemSE.h"
#include "core/TimeText.h"
#include "engine/AltText.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBTower.h"
#include "masterdata/GameDataMgr.h"
#include "player/UserParam.h"
#include "team/widgets/UITeamSelectBtn.h"
#include "ui/base/Show.h"
#include "ui/lists/ScrollSnapSelector.h"

namespace OutGame {

DESCRIBE(UITowerKaijuParam) { d.Needs<engine::Animator>(); }

DESCRIBE(UITowerKaijuSelect) {
    FIELD(ref_DateText);
    FIELD(ref_ScrollSnapSelector);
    FIELD(ref_NewIcon).Hidden();
    FIELD(ref_DnaText);
    FIELD(ref_SelectText).Hidden();
    FIELD(ref_BtnList).Entries<BTN_KIND>();
    METHOD(OnClickLeft).Button();
    METHOD(OnClickRight).Button();
    FIELD(ref_KaijuSelectBtn).Count(5).Inside("ref_ScrollSnapSelector");
}

void UITowerKaijuSelect::OnCreate() {
    Base::OnCreate();
    SetupButton();
}

void UITowerKaijuSelect::Clear() {
    for (auto& banner : m_Banners) banner->Dispose();
    m_Banners.clear();
    m_TowerIds.clear();
}

engine::Routine UITowerKaijuSelect::LoadKaijuSelectTop(std::vector<Quest::OpenTower> towers) {
    std::vector<u64> ids;
    for (auto& tower : towers) ids.push_back(tower.m_DBTower->m_Id);
    if (ids == m_TowerIds) co_return;
    Clear();
    m_TowerIds = ids;
    LoadObjList loads;
    for (auto& tower : towers)
        loads.AddLoadAsync(m_Banners.emplace_back(SimpleComponent<UITowerKaijuParam>::Make()), tower.m_DBTower->m_TopPfbPath);
    co_await loads.WaitAsync();
    InitKaijuSelect();
}

// One banner to a page.
void UITowerKaijuSelect::InitKaijuSelect() {
    auto& pages = *ref_ScrollSnapSelector;
    auto page = (pages.Viewport ? pages.Viewport->Place() : pages.Place()).Size();
    pages.Content->Place().SetSize({page.x * static_cast<float>(m_TowerIds.size()), page.y});
    for (size_t i = 0; i < m_Banners.size(); ++i) {
        auto& banner = m_Banners[i]->Inst();
        if (!banner) continue;
        banner->SetParent(pages.Content);
        auto& place = banner->Place().Parts();
        place.AnchorMin = place.AnchorMax = {0, 0.5f};
        place.Pivot = {0.5f, 0.5f};
        place.AnchoredPosition = {page.x * (static_cast<float>(i) + 0.5f), 0};
    }
    for (size_t i = 0; i < ref_KaijuSelectBtn.size(); ++i) {
        Show(ref_KaijuSelectBtn[i], i < m_TowerIds.size());
        if (ref_KaijuSelectBtn[i]) ref_KaijuSelectBtn[i]->Index = static_cast<int>(i);
    }
    pages.SetPage(static_cast<int>(m_TowerIds.size()), 1);
    pages.ShowPage(0);
    m_ShownIndex = 0;
}

void UITowerKaijuSelect::SetRewardKaijuData(const std::vector<Quest::OpenTower>& towers) const {
    auto dna = User::UserParam::I()->UserDnaAndPieceList();
    for (size_t i = 0; i < towers.size() && i < m_Banners.size(); ++i) {
        if (!m_Banners[i]->Ctrl()) continue;
        auto& tower = *towers[i].m_DBTower;
        auto& banner = *m_Banners[i]->Ctrl();
        banner.m_CharaParamId = tower.m_ReawerdCharaParamId;
        banner.m_DnaNum = dna.Get(banner.m_CharaParamId);
        banner.m_IsNew = !dna.Contains(banner.m_CharaParamId);
        banner.m_IsSelected = towers[i].IsSelected();
        banner.m_Period = PeriodText(towers[i].m_StartDate, towers[i].m_EndDate) + "まで";
        m_Banners[i]->SetActive(true);
        UIAnimatorCtrl(banner.Get<engine::Animator>(), 0).Play(banner.m_IsSelected ? "Off" : "On");
        auto kaiju = GameDataMgr::I()->GetDBCharaParam(banner.m_CharaParamId);
        engine::AltText::Set(banner.Owner(), kaiju ? tower.m_Name + " " + kaiju->m_Name : tower.m_Name);
    }
    SetKaijuSelectBtn();
    SetDispKaijuSelect();
}

void UITowerKaijuSelect::SetKaijuSelectBtn() const {
    for (auto& btn : ref_KaijuSelectBtn)
        if (btn) btn->ChangeBtnState(static_cast<size_t>(btn->Index) == GetSelectIndex());
}
void UITowerKaijuSelect::SetDispKaijuSelect() const {
    auto shown = Shown();
    engine::AltText::Set(Owner(), shown ? shown->Get<engine::AltText>()->Text : "");  // the one to choose comes first
    Write(ref_DateText, shown ? shown->m_Period : "");
    Write(ref_DnaText, shown ? shown->m_DnaNum : 0);
    Show(ref_NewIcon, shown && shown->m_IsNew);
    Show(ref_SelectText, shown && shown->m_IsSelected);
    if (auto& ok = ref_BtnList[Idx(BTN_KIND::OK)]) ok->Get<UICommon::UIOutGameBtnBase>()->SetEnable(!IsSelectKaiju());
}

size_t UITowerKaijuSelect::GetSelectIndex() const { return static_cast<size_t>(std::max(0, ref_ScrollSnapSelector->hIndex)); }
engine::Ref<UITowerKaijuParam> UITowerKaijuSelect::Shown() const {
    return GetSelectIndex() < m_Banners.size() ? m_Banners[GetSelectIndex()]->Ctrl() : engine::Ref<UITowerKaijuParam>();
}
bool UITowerKaijuSelect::IsSelectKaiju() const {
    auto shown = Shown();
    return !shown || shown->m_IsSelected;
}

void UITowerKaijuSelect::Turn(int step) {
    int count = static_cast<int>(m_Banners.size());
    if (count == 0) return;
    ref_ScrollSnapSelector->hIndex = (static_cast<int>(GetSelectIndex()) + step + count) % count;
    ref_ScrollSnapSelector->forcePositionUpdate = true;
}

void UITowerKaijuSelect::Play(ANIM_STATE state) {
    static constexpr ByName<ANIM_STATE, const char*> Anims = {
        {ANIM_STATE::IN, "In"}, {ANIM_STATE::LOOP, "Loop"}, {ANIM_STATE::OUT, "Out"}, {ANIM_STATE::END, ""}};
    m_AnimState = state;
    if (m_AnimCtrl) m_AnimCtrl->Play(Anims[state]);
}
void UITowerKaijuSelect::OnFrame() {
    Base::OnFrame();
    if (std::exchange(m_ShownIndex, GetSelectIndex()) != GetSelectIndex()) {
        PlaySE(SYSTEM_SE::SELECT);
        SetKaijuSelectBtn();
        SetDispKaijuSelect();
    }
    if (!IsEnd()) return;
    if (m_AnimState == ANIM_STATE::IN) Play(ANIM_STATE::LOOP);
    else if (m_AnimState == ANIM_STATE::OUT) m_AnimState = ANIM_STATE::END;
}

}  // namespace OutGame

#include "quest/tower/UITowerQuestStart.h"

#include "masterdata/DBCharaParam.h"
#include "masterdata/DBTower.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "player/UserParam.h"
#include "quest/widgets/UIQuestBtn.h"
#include "ui/widgets/UIIcon.h"

namespace OutGame {

DESCRIBE(UITowerQuestStart) {
    FIELD(ref_BtnList).Entries<BTN_KIND>().Bare().With<UIQuestBtn>({"START"}).With<UICommon::UIOutGameBtn>({"MISSION", "RESET"});
    FIELD(ref_StartBtn).On("ref_BtnList/0");
    FIELD(ref_StaminaText).Inside("START");
    FIELD(ref_StartBtnLock).Inside("START").Each<engine::Label>().Hidden();
    FIELD(ref_ImageMissionChara).Inside("MISSION");
    FIELD(ref_MissionBtnOff).Inside("MISSION").Each<engine::Label>().Hidden();
    FIELD(ref_ResetKeyText);
    FIELD(ref_ResetNumText);
    FIELD(ref_ResetBtnLock).Inside("RESET").Each<engine::Label>().Hidden();
}

void UITowerQuestStart::OnCreate() {
    Base::OnCreate();
    SetupButton();
    m_StartAnim.Attach(ref_StartBtn);
    m_StartAnim.Stand(false);
    if (ref_StartBtn) m_StartBtn = ref_StartBtn->Get<UIQuestBtn>();
    if (ref_StaminaText) m_StaminaColor = ref_StaminaText->Color;
}

void UITowerQuestStart::LoadMissionChara(const DB::DBTower& tower) const {
    auto kaiju = GameDataMgr::I()->GetDBCharaParam(tower.m_ReawerdCharaParamId);
    if (!kaiju || !ref_ImageMissionChara) return;
    UICommon::UIIcon::IconData icon(kaiju->m_ImagePath_1);
    icon.m_Name = kaiju->m_Name;
    ref_ImageMissionChara->Init(icon);
}

void UITowerQuestStart::SetLock(BTN_KIND btn, const engine::Ref<engine::SceneObject>& cover, bool isLocked) const {
    Show(cover, isLocked);
    if (auto& object = ref_BtnList[Idx(btn)]) object->Get<UICommon::UIOutGameBtnBase>()->SetEnable(!isLocked);
}
void UITowerQuestStart::DispMissionBtn(bool isEnable) const {
    SetLock(BTN_KIND::MISSION, ref_MissionBtnOff, !isEnable);
    Show(ref_ImageMissionChara, isEnable);  // of the tower that he has left
}
void UITowerQuestStart::SetResetData(int resetsLeft, bool isExploring) const {
    u64 keys = User::UserParam::I()->GetItemNum(GameDataMgr::I()->GetDBConstVlaue(ConstCategory::ResetKeyId));
    Write(ref_ResetKeyText, keys);
    Write(ref_ResetNumText, resetsLeft);
    SetLock(BTN_KIND::RESET, ref_ResetBtnLock, !isExploring || keys == 0 || resetsLeft == 0);
}
void UITowerQuestStart::StartBtnIn(int stamina, bool isLocked) {
    m_Stamina = stamina;
    Write(ref_StaminaText, stamina);
    m_StartAnim.In();
    SetLock(BTN_KIND::START, ref_StartBtnLock, isLocked);
}

void UITowerQuestStart::OnFrame() {
    Base::OnFrame();
    m_StartAnim.Update();
    bool isEnough = static_cast<int>(User::UserParam::I()->UserVitality().GetaAssumedRecoveredStamina()) >= m_Stamina;
    if (m_StartBtn) m_StartBtn->SetDimmed(!isEnough);
    if (ref_StaminaText) ref_StaminaText->Color = isEnough ? m_StaminaColor : engine::Color(1, 0, 0, 1);
}

}  // namespace OutGame

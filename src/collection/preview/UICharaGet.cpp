#include "collection/preview/UICharaGet.h"

#include "core/Global.h"
#include "core/SoundMgr.h"
#include "engine/AltText.h"
#include "masterdata/DBCharaParam.h"
#include "system/SystemScreen.h"
#include "ui/base/Show.h"

using engine::Routine;

namespace UICommon {

DESCRIBE(UICharaGet) {
    FIELD(m_Animator);
    FIELD(m_AnotherName);
    FIELD(m_CharaName);
    FIELD(m_SkipObj).Hidden();
    FIELD(m_CloseObj).Hidden();
    FIELD(m_NextText).Hidden();
    METHOD(OnClickSkip).Button("m_SkipObj");
    METHOD(OnClickClose).Button("m_CloseObj");
    d.Blocker();
}

Routine UICharaGet::LoadCharaGet(Shared<CharaData> charaData) {
    DestroyCutScene();
    m_CharaData = charaData;
    m_InWords = charaData->CurrentParam()->m_Name + "が現れた！";
    co_await InitScene("CharaGetParent", BattleCutScene::PreviewType::CharaGet);
    auto shown = charaData->CurrentParam()->GetDispCharaParam();
    co_await LoadActor(PlayerSide::Player, shown);
    static_cast<void>(co_await LoadScenes({shown->m_WinScenePath}));
}
Routine UICharaGet::LoadCharaGet(std::string scenePath, std::string inWords) {
    DestroyCutScene();
    m_CharaData = nullptr;
    m_InWords = std::move(inWords);
    co_await InitScene("CharaGetParent", BattleCutScene::PreviewType::CharaGet);
    static_cast<void>(co_await LoadScenes({scenePath}));
}

void UICharaGet::Play() {
    m_IsClosed = false;
    m_Jingle = -1;
    Run(Present());
}
Routine UICharaGet::Present() {
    ShowButtons(true, false);
    m_State = State::CharaAnim;
    ShowWords(m_InWords);
    if (m_CharaData && m_CharaData->CurrentParam()->m_Race != Race::SkillInherit)
        m_Jingle = Sound::SoundMgr::I()->PlayJingle("jingle_kaiju_kakutoku");
    Begin();
    while (!IsOver()) co_await engine::NextFrame();
    if (m_CharaData) co_await PresentName();
    ShowButtons(false, true);
    m_State = State::Wait;
}
Routine UICharaGet::PresentName() {
    m_State = State::UIAnim;
    auto& param = *m_CharaData->CurrentParam();
    Write(m_AnotherName, param.AnotherName());
    Write(m_CharaName, param.m_Name);
    if (!m_Animator) co_return;
    auto stars = std::to_string(std::clamp(Idx(m_CharaData->Rarity()), 1, 6));
    ShowWords("★" + stars);
    if (!m_NameAnim) m_NameAnim = std::make_unique<UIAnimatorCtrl>(m_Animator, 0);
    m_NameAnim->Play("action_0" + stars);
    while (!m_NameAnim->IsEnd()) co_await engine::NextFrame();
}

void UICharaGet::Stop() {
    Base::Stop();
    ShowButtons(false, false);
    m_State = State::None;
    ShowWords("");
    for (auto& label : {m_AnotherName, m_CharaName}) Write(label, "");
}
// The scene is drawn on the screen, and told in the window that lies over it.
void UICharaGet::ShowWords(const std::string& words) {
    if (m_Animator) engine::AltText::Set(m_Animator->Owner(), words);
}
void UICharaGet::ShowButtons(bool isSkip, bool isClose) {
    Show(m_SkipObj, isSkip);
    Show(m_CloseObj, isClose);
    Show(m_NextText, isClose);
}

void UICharaGet::OnFrame() {
    if (m_State == State::None || !SystemScreen::I()->IsBackKeyWithoutTutorial()) return;
    SystemScreen::UseBackKey();
    if (m_State == State::Wait) OnClickClose();
    else OnClickSkip();
}
void UICharaGet::OnClickSkip() {
    Sound::SoundMgr::I()->StopJingle(0);
    m_IsClosed = true;
}
bool UICharaGet::IsPlayingJingle() const { return IsJingleStart() && Sound::SoundMgr::I()->IsPlayingHandle(m_Jingle); }

}  // namespace UICommon

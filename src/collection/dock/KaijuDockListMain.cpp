#include "collection/dock/KaijuDockListMain.h"

#include "core/SoundMgr.h"
#include "player/Stock.h"
#include "system/TutorialMgr.h"

namespace OutGame {

DESCRIBE(KaijuDockListMain) {}

KaijuDockListMain::KaijuDockListMain() {
    m_ScreenName = "所持キャラクター一覧";
    m_State.Add(KaijuDockListState::LEAVE, [this] { IsHeaderClick(); });
}

engine::Wait<bool> KaijuDockListMain::Prepare() { return Fetch({Stock::Charas}); }

engine::Routine KaijuDockListMain::LookThrough() {
    TutorialMgr::I()->PlayWindowStep(TutorialMgr::WINDOW_STEP::Chara_OwnList);
    if (!TutorialMgr::I()->IsPlaying()) Sound::SoundMgr::I()->PlayVoice("sv_Navi_CharaListTop");
    co_await m_Picker.Browse({.m_Title = m_ScreenName,
                              .m_Scene = SortScene::CharaList,
                              .m_HasGeldaSp = true,
                              .m_DispMode = UIMainUICtrl::DISP_MODE::SORT_ONLY,
                              .m_SecondDispMode = UIMainUICtrl::DISP_MODE::NONE_PARAM});
    ChangeScreen(SCREEN_KIND::RETURN);
}
void KaijuDockListMain::OnLeave() { MainUI()->SetDispMode(UIMainUICtrl::DISP_MODE::NONE_PARAM); }

}  // namespace OutGame

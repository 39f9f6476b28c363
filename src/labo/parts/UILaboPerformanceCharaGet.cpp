#include "labo/parts/UILaboPerformanceCharaGet.h"

#include "collection/preview/UICharaGet.h"
#include "core/SoundMgr.h"
#include "outgame/RewardFlows.h"
#include "ui/base/Show.h"

using engine::Routine;

namespace OutGame {

DESCRIBE(UILaboPerformanceCharaGet) { d.Blocker(); }

UILaboPerformanceCharaGet::UILaboPerformanceCharaGet() : m_CharaGet(SimpleComponent<UICommon::UICharaGet>::Make()) {}
void UILaboPerformanceCharaGet::OnDestroy() { m_CharaGet->Dispose(); }

Routine UILaboPerformanceCharaGet::Perform(engine::Vector3 base, Shared<CharaData> kaiju) {
    struct Ending {
        engine::Ref<UILaboPerformanceCharaGet> self;
        ~Ending() { Show(self, false); }
    } ending{this};
    Show(ending.self, true);
    if (!m_CharaGet->IsLoaded()) co_await m_CharaGet->LoadAsyncWait("UI/Common/CharaGet/pfb_ui_CharaGet", &Owner());
    co_await Play({.m_Base = base}, CAT_STATE::SHINE_FINISH);
    Show(m_BaseEffect, false);
    co_await ShowCharaGet(m_CharaGet, {kaiju});
    Sound::SoundMgr::I()->PlaySE("kyoka_seiko2");
}

}  // namespace OutGame

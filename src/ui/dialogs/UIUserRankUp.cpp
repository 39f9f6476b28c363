#include "ui/dialogs/UIUserRankUp.h"

#include "core/SoundMgr.h"
#include "engine/Clock.h"
#include "masterdata/DBUserRank.h"
#include "masterdata/GameDataMgr.h"
#include "ui/base/Show.h"

using engine::Label;
using engine::Ref;

namespace UICommon {

DESCRIBE(UIUserRankUp) {
    FIELD(m_TextRankOld);
    FIELD(m_TextRankNew);
    FIELD(m_CharaNumRoot);
    FIELD(m_StaminaRoot);
    FIELD(m_FriendRoot);
    FIELD(m_TextCharaNumOld).Inside("m_CharaNumRoot");
    FIELD(m_TextCharaNumNew).Inside("m_CharaNumRoot");
    FIELD(m_TextStaminaOld).Inside("m_StaminaRoot");
    FIELD(m_TextStaminaNew).Inside("m_StaminaRoot");
    FIELD(m_TextFriendOld).Inside("m_FriendRoot");
    FIELD(m_TextFriendNew).Inside("m_FriendRoot");
    METHOD(OnNextButton).Button("NEXT");
}

bool UIUserRankUp::Init(int oldRank, int newRank, bool isAutoEnd) {
    if (!std::exchange(m_IsInit, true)) {
        m_State.Add(STATE::USER_ADD_EXP, [this] { m_State.Set(STATE::USER_RANK_UP); });
        m_State.Add(STATE::USER_RANK_UP, [this] { State_UserRankUp(); });
    }
    m_State.Set(STATE::USER_ADD_EXP);
    m_IsAutoEnd = isAutoEnd;
    auto before = GameDataMgr::I()->GetDBUserRank(static_cast<u32>(oldRank)),
         after = GameDataMgr::I()->GetDBUserRank(static_cast<u32>(newRank));
    if (!before || !after) return true;
    auto show = [](const Ref<Label>& oldText, const Ref<Label>& newText, u64 was, u64 is) {
        Write(oldText, was);
        Write(newText, is);
        return is > was;
    };
    show(m_TextRankOld, m_TextRankNew, before->m_Rank, after->m_Rank);
    Show(m_CharaNumRoot, show(m_TextCharaNumOld, m_TextCharaNumNew, before->m_HoldingFrame, after->m_HoldingFrame));
    Show(m_StaminaRoot, show(m_TextStaminaOld, m_TextStaminaNew, before->m_MaxAP, after->m_MaxAP));
    Show(m_FriendRoot, show(m_TextFriendOld, m_TextFriendNew, before->m_FriendCount, after->m_FriendCount));
    return true;
}

void UIUserRankUp::OnFrame() {
    m_ButtonTrig = std::exchange(m_ButtonRaw, false);
    m_State.Update(engine::Time::DeltaTime());
}

void UIUserRankUp::State_UserRankUp() {
    if (m_State.Is1stUpdate()) {
        Sound::SoundMgr::I()->PlaySE("vco_rankup");
        Sound::SoundMgr::I()->PlayVoice("sv_Navi_BattleResultRankUp");
    }
    if (m_ButtonTrig || (m_IsAutoEnd && m_State.Time() >= 1)) m_State.Set(STATE::FINISHED);
}

}  // namespace UICommon

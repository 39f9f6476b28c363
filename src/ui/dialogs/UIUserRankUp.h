// The player's rank has gone up: the old and the new one, with the limits that grew.
#pragma once
#include "core/TState.h"
#include "engine/Graphics.h"

namespace UICommon {

class UIUserRankUp : public engine::Component {
    COMPONENT(UIUserRankUp, engine::Component)
    MEMBER_ENUM(STATE, USER_ADD_EXP, USER_RANK_UP, FINISHED, NUM)

    bool Init(int oldRank, int newRank, bool isAutoEnd);  // isAutoEnd: after a second it ends by itself
    void OnNextButton() { m_ButtonRaw = true; }
    bool IsNextButton() const { return m_ButtonTrig; }  // pressed in this frame
    bool IsEnd() const { return m_State.Is(STATE::FINISHED); }
    void OnFrame() override;

    engine::Ref<engine::Label> m_TextRankOld, m_TextRankNew, m_TextCharaNumOld, m_TextCharaNumNew, m_TextStaminaOld, m_TextStaminaNew,
        m_TextFriendOld, m_TextFriendNew;
    engine::Ref<engine::SceneObject> m_CharaNumRoot, m_StaminaRoot, m_FriendRoot;

private:
    void State_UserRankUp();
    TState<STATE> m_State;
    bool m_ButtonRaw = false, m_ButtonTrig = false, m_IsInit = false, m_IsAutoEnd = false;
};

}  // namespace UICommon

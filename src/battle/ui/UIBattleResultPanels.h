// Parts of the quest's result: its challenges with their rewards, and the request to become friends with whoever lent a kaiju.
#pragma once
#include "battle/ui/BattleResults.h"
#include "collection/UIKaijuListCell.h"
#include "engine/Graphics.h"
#include "ui/base/ButtonLatch.h"

namespace UICommon {
class UIIconPresetReward;
class UIIconPresetRewardSmall;
}  // namespace UICommon

namespace UIBattle {

class UIBattleResultChallengeUnit : public engine::Component {  // one challenge
    COMPONENT(UIBattleResultChallengeUnit, engine::Component)
    engine::Ref<engine::SceneObject> m_StarOff, m_StarOn, m_ItemPos;
    engine::Ref<engine::Label> m_Text;
};
class UIBattleResultChallengePopup : public engine::Component {  // what it brings
    COMPONENT(UIBattleResultChallengePopup, engine::Component)
    engine::Ref<engine::SceneObject> m_ItemPos;
    engine::Ref<engine::Label> m_Text;
};

class UIBattleResultChallenge : public engine::Component {
    COMPONENT(UIBattleResultChallenge, engine::Component)
    engine::Routine InitAsync(ResultSetup setup);
    bool IsValid() const { return !m_PopupItemList.empty(); }  // a challenge was met for the first time
    bool ShowPopup();                                          // of the next one; false: that was all

    engine::Ref<engine::Label> m_Title;
    List<engine::Ref<UIBattleResultChallengeUnit>> m_ChallengeUnits;
    engine::Ref<UICommon::UIIconPresetRewardSmall> m_RewardSmallIconPreset;
    engine::Ref<UICommon::UIIconPresetReward> m_RewardIconPreset;

private:
    engine::Routine InitUnit(engine::Ref<UIBattleResultChallengeUnit> unit, Shared<WinConditionParam> cond, std::string text);
    std::vector<std::shared_ptr<SimpleComponent<UIBattleResultChallengePopup>>> m_PopupItemList;
    std::shared_ptr<SimpleComponent<UIBattleResultChallengePopup>> m_Shown;
};

class UIBattleResultFriend : public engine::Component {
    COMPONENT(UIBattleResultFriend, engine::Component)
    void Init(const Shared<CharaData>& friendChara, u64 supportUserID);
    engine::Routine Run();
    void OnApplyButton() { m_Buttons.Press(BUTTON::APPLY); }
    void OnDenyButton() { m_Buttons.Press(BUTTON::DENY); }
    void OnDetailButton() { m_Buttons.Press(BUTTON::DETAIL); }

    engine::Ref<OutGame::UIKaijuListCell> m_Icon;
    engine::Ref<engine::Label> m_TextName, m_TextLevel, m_TextClassName, m_TextComment, m_TextAccessTime;

private:
    MEMBER_ENUM(BUTTON, APPLY = 0, DENY, DETAIL, Num)
    engine::Routine FriendApply();
    engine::Routine Seq_DispDetail();
    Shared<CharaData> m_CharaData;
    u64 m_SupportUserID = 0;
    ButtonLatch<BUTTON> m_Buttons;
};

}  // namespace UIBattle

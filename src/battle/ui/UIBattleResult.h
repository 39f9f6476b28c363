// The result of a won quest, step by step: what an event counts, the team's experience, the player's rank, the drops, the
// challenges, a friend request, and whether to play it again or to go on to its skill eggs.
#pragma once
#include "battle/ui/ResultPlan.h"
#include "battle/ui/UIBattleResultNextButton.h"
#include "collection/UIKaijuListCell.h"
#include "outgame/OutGameBase.h"
#include "ui/widgets/UIGauge.h"
#include "units/CharaExpGaugeAnim.h"

namespace OutGame {
class OutGameItemDetailUnit;
class UIEggGeneratingWindow;
class UITowerAreaClearRewardWindow;
class UIRewardIconSmall;
}  // namespace OutGame
namespace UICommon {
class UIBoostRetryDialog;
class UIIconPresetRewardSmall;
class UITextFraction;
class UIUserRankUp;
}  // namespace UICommon

namespace UIBattle {

class UIBattleResultChallenge;
class UIBattleResultFriend;

class UIBattleResultMember : public engine::Component {
    COMPONENT(UIBattleResultMember, engine::Component)
    void Init(const Shared<CharaData>& chara, u64 exp, u64 factors, bool showsFactors);
    void Refresh();  // true level-ups show once
    bool IsLevelUpShown() const { return m_LevelUpPopup && m_LevelUpPopup->ActiveSelf(); }
    CharaExpGaugeAnim m_ExpGaugeAnim;

    engine::Ref<OutGame::UIKaijuListCell> m_Cell;
    engine::Ref<UICommon::UIGauge> m_GaugeExp;
    engine::Ref<engine::Label> m_TextExp, m_FactorTotal, m_FactorGet;
    engine::Ref<engine::SceneObject> m_LevelUpPopup;

private:
    int m_ShownLevel = 0;
};

class UIBattleResult : public engine::Component {
    COMPONENT(UIBattleResult, engine::Component)
    using Label = engine::Ref<engine::Label>;
    using SceneRef = engine::Ref<engine::SceneObject>;
    engine::Routine InitAsync(ResultSetup setup);
    engine::Routine Run();
    SceneRef GetNextButton() const;
    void DropListNextPage();  // its button
    ~UIBattleResult() override;

    Label m_QuestTitle, m_UserTextExp, m_UserTextRank, m_UserTextGoldPlus, m_UserTextGoldTotal;
    engine::Ref<UICommon::UIGauge> m_UserGaugeExp;
    Label m_BonusExp, m_BonusGold, m_BonusDropRate, m_BonusDropValue, m_BoostText, m_BoostRateText;
    engine::Ref<UICommon::UITextFraction> m_UIDropItemBtn;
    List<SceneRef> m_Items;
    List<engine::Ref<UIBattleResultMember>> m_Members;
    engine::Ref<UICommon::UIIconPresetRewardSmall> m_RewardIconPreset;

private:
    bool IsNext() const;
    engine::Routine WaitNext();
    void InitTexts();
    void InitMembers();
    void InitRank();
    void InitDrops();

    engine::Routine Seq_EventResult();
    engine::Routine ShowMembers();
    engine::Routine Seq_MemberLevelUp();
    void RefreshMembers(bool isHurried = false);
    engine::Routine ShowRank();
    engine::Routine Seq_UserRankUp();
    engine::Routine TellRankUp(int rank, bool isLast);
    void ShowRankTexts(const RankStep& step);
    void MoveRankGauge(const RankStep& step);
    engine::Routine OpenDrops();
    bool AreDropsOpen() const;
    engine::Routine Seq_OpenDropItem();
    engine::Routine Seq_ItemDetail();
    engine::Routine ShowItemDetail(RewardType type, u64 id);
    engine::Routine ShowTowerReward();
    engine::Routine ShowChallenges();
    engine::Routine ShowFriend();
    engine::Routine ShowRetry();
    engine::Routine AskRetry();
    engine::Wait<bool> AskEggs();
    engine::Wait<bool> UpdateTeams();
    engine::Routine Seq_ShopPopup();

    ResultSetup m_Setup;
    ResultPlan m_Plan;
    int m_BoostCount = 1;
    std::vector<engine::Ref<OutGame::UIRewardIconSmall>> m_DropItemIconList_All;
    size_t m_OpenDrops = 0, m_DropListIdx = 0;  // boxes of the first page that are open; the page
    bool m_IsActiveDropCellClick = true, m_IsRequestItem = false, m_IsRequestDna = false;
    OutGame::PartOf<UIBattleResultNextButton> m_NextButton;
    OutGame::PartOf<UICommon::UIUserRankUp> m_UIRankUp;
    OutGame::PartOf<UIBattleResultChallenge> m_UIChallenge;
    OutGame::PartOf<OutGame::UITowerAreaClearRewardWindow> m_UITowerAreaClearReward;
    OutGame::PartOf<UIBattleResultFriend> m_UIFriend;
    OutGame::PartOf<UICommon::UIBoostRetryDialog> m_UIRetryDialog;
    OutGame::PartOf<OutGame::UIEggGeneratingWindow> m_UIEggGenerating;
    std::unique_ptr<OutGame::OutGameItemDetailUnit> m_ItemDetail;
};

// A number with a caption that an event adds.
class UIBattleResultEventSimpleCount : public engine::Component {
    COMPONENT(UIBattleResultEventSimpleCount, engine::Component)
    void Init(const EventResult& result);
    engine::Ref<engine::Label> m_ValueNumTextA, m_ValueNumTextB, m_TitleText;
};

class UIBattleResultEventDamageRanking : public engine::Component {  // no event counts this way now
    COMPONENT(UIBattleResultEventDamageRanking, engine::Component)
    void Init(u64 damage);
    engine::Ref<engine::Label> m_DamageNumTextA, m_DamageNumTextB;
};

}  // namespace UIBattle

// What lies over the field: the two teams, popups, the turn, buttons, the attack panel, banners and windows. It shows what it is
// told and never decides; it is asked once a frame what was pressed. Every part may be missing, as in tests.
#pragma once
#include <array>

#include "assets/SimpleComponent.h"
#include "battle/BattleField.h"
#include "battle/rules/Attack.h"

class LoadObjList;
namespace UIDetail {
class UIDetailScreen;
}
namespace UIBattle {
class UIAttackEstimate;
class UIBattleItemBox;
class UIBattleMsgCommon;
class UIBattleMsgPhaseMsgCtrl;
class UIBattleMsgRemainTurn;
class UIBattleOptionCtrl;
class UIBattleSpSelectRadioBtn;
class UIBattleTurnCount;
class UIBattleWaitCmdPopup;
class UIBattleWipeAttackScreen;
class UIContinueCheckUseItemWindow;
class UIContinueCheckWindow;
class UIGiveUpWindow;
class UIMenuWindow;
class UIPreparePhaseSet;
class UIPreparePhaseWindow;
class UIResultWindow;
class UITeamStatus;
class UITurnEndCheckWindow;
}  // namespace UIBattle

class BattleHud {
public:
    template <class T>
    using Holder = std::shared_ptr<SimpleComponent<T>>;
    using SceneRef = engine::Ref<engine::SceneObject>;

    explicit BattleHud(BattleField& field);
    engine::Routine LoadUI(bool hasTurnLimit);

    SceneRef m_Canvas, m_FreeMsg;
    Holder<UIBattle::UIBattleTurnCount> m_UITurnCount;
    Holder<UIBattle::UIBattleMsgRemainTurn> m_UITurnAlert;
    Holder<UIBattle::UIBattleItemBox> m_UIItemBox;
    Holder<UIBattle::UIBattleMsgPhaseMsgCtrl> m_UIPhaseMsg;
    Holder<UIBattle::UIBattleOptionCtrl> m_UIOptions;
    Holder<UIBattle::UITeamStatus> m_UITeamStatus1P, m_UITeamStatus2P;
    Holder<UIBattle::UIBattleSpSelectRadioBtn> m_UIBattleCmd;
    Holder<UIBattle::UIBattleWaitCmdPopup> m_UIWaitCmd;
    Holder<UIBattle::UIAttackEstimate> m_UIAttackPrediction;
    Holder<UIBattle::UIPreparePhaseSet> m_UIPrepareInfo;
    Holder<UIBattle::UIPreparePhaseWindow> m_UIPrepareEnd;
    Holder<UIBattle::UIBattleMsgCommon> m_UIBattleStart, m_UIBattleWinLose;
    Holder<UIBattle::UIBattleWipeAttackScreen> m_UIWipeAttackScreen;
    // Loaded when they are opened
    Holder<UIBattle::UIMenuWindow> m_UIMenuWindow;
    Holder<UIBattle::UIResultWindow> m_UIResult;
    Holder<UIBattle::UIGiveUpWindow> m_UIGiveUp;
    Holder<UIBattle::UIContinueCheckWindow> m_UIContinue1;
    Holder<UIBattle::UIContinueCheckUseItemWindow> m_UIContinue2;
    Holder<UIBattle::UITurnEndCheckWindow> m_UITurnEnd;
    Holder<UIDetail::UIDetailScreen> m_UIDetailScreen;

    // ---- The teams
    const Holder<UIBattle::UITeamStatus>& GetUITeamStatus(PlayerSide side) const;  // of its half
    int AddTeamMemberUIStatusKaiju(const engine::Ref<KaijuModel>& kj);             // its place there
    int AddTeamMemberUIStatusStageObject(const Shared<StageObject>& obj);
    void ChangeTeamMemberUIStatusKaiju(const engine::Ref<KaijuModel>& oldKj, const engine::Ref<KaijuModel>& newKj);
    void SetUITeamStatusIndex(PlayerSide side, int idx, const Shared<StageObject>& stageObj = {});
    void UITeamStatusIN();
    void UITeamStatusOUT();
    engine::Ref<KaijuModel> TappedMember(PlayerSide half) const;  // of this frame

    // ---- Values
    void UpdateUIValue(const engine::Ref<KaijuModel>& kj);  // popup and team
    void UpdateUITeamStatusAll();
    void UpdateGeldaSpUIValue();
    void SetVisibleStatusUI(bool isVisible);
    void SetFreeMsg();
    std::array<int, 2> m_DropItemCount{};
    void AddDropItemCount(ItemBoxIcon iconType, int value);
    void SetAsLastSiblingPopupUI(const SceneRef& obj);

    // ---- Commands
    bool OpenWaitCmd();
    void CloseBattleCmd(bool enableTeamStatus);
    void ResetAttackSelectCommand(const engine::Ref<KaijuModel>& kj);
    bool UpdateAttackSelectCommand(const engine::Ref<KaijuModel>& kj);  // true: another attack was chosen
    void CloseAttackSelectCommand();
    void DecideAttackTarget(const engine::Ref<KaijuModel>& target, bool isSp);  // the mark on its popup

private:
    BattleField& m_Field;
};

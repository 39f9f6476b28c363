// Skills on the battle's canvas: the window in which the player chooses one, and what flashes beside a member of the team.
#pragma once
#include "engine/Graphics.h"
#include "masterdata/DBSkill.h"
#include "ui/base/UIAnimatorCtrl.h"
#include "ui/lists/UIScrollListView.h"
#include "ui/widgets/UITextCtrl.h"

namespace UIBattle {

struct BattleSkillSelectCellData : UICommon::CellDataBase {
    Row<DB::DBSkillEffect> m_DBSkillEffect;
    bool m_Active = false;  // the chosen one
};
class UIBattleSkillSelectCell : public UICommon::UIScrollListCellBase<BattleSkillSelectCellData> {
    COMPONENT(UIBattleSkillSelectCell, UICommon::UIScrollListCellBase<BattleSkillSelectCellData>)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, SELECT, NUM)
    void SetUpCell(const Shared<BattleSkillSelectCellData>& data) override;
    void Update_Disp() override;
    engine::Ref<engine::SceneObject> m_SelectObj;
    engine::Ref<UICommon::UITextCtrl> m_TextName, m_TextEffect;
};
class UIBattleSkillSelectScrollListView : public UICommon::UIScrollListView<BattleSkillSelectCellData> {
    COMPONENT(UIBattleSkillSelectScrollListView, UICommon::UIScrollListView<BattleSkillSelectCellData>)
};

class UIBattleSkillSelectWindow : public engine::Component {
    COMPONENT(UIBattleSkillSelectWindow, engine::Component)
    void Init(const std::vector<Row<DB::DBSkillEffect>>& list);  // the first one is chosen
    bool IsEnd() const { return m_IsEnd; }
    Row<DB::DBSkillEffect> GetSelection() const { return m_SelectSkillEffect; }  // none after a cancel
    void OnDecide();
    void OnCancel();
    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    engine::Ref<UIBattleSkillSelectScrollListView> m_ScrollList;

private:
    void UpdateSelection(int selectIdx);
    static constexpr int s_Stencel = 5;
    List<Shared<BattleSkillSelectCellData>> m_CellDataList;
    Row<DB::DBSkillEffect> m_SelectSkillEffect;
    bool m_IsEnd = false;
};

class UIBattleSkillSet : public engine::Component {
    COMPONENT(UIBattleSkillSet, engine::Component)
    MEMBER_ENUM(AnimeIdx, BootText = 0, TargetEff, Up, Down, Num)
    void PlaySkillBootText() { Play(AnimeIdx::BootText); }
    void PlaySkillEffect(bool isUp);
    void Stop();
    void OnCreate() override;
    List<engine::Ref<engine::Animator>> m_UIObj;

private:
    void Play(AnimeIdx idx);
    std::vector<UIAnimatorCtrl> m_UIAnimatorCtrl;
};

}  // namespace UIBattle

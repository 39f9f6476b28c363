// Skill inheritance: one kaiju hands on a common skill, and is gone.
#pragma once
#include "labo/LaboScreen.h"
#include "labo/inherit/UILaboTakeOverSkill.h"
#include "labo/parts/UILaboPerformance.h"

namespace OutGame {

class LaboTakeOverSkillMain : public LaboScreen {
    COMPONENT(LaboTakeOverSkillMain, LaboScreen)
    LaboTakeOverSkillMain();

private:
    MEMBER_ENUM(TARGET_SLOT, NONE = -1, IMPORT, EXPORT, NUM)
    struct SelectSlotData {
        u64 m_UserCharaId = 0;
        int m_Slot = Labo::NoSlot;
        Shared<User::UserCharaData> Owned() const;  // or none
    };
    using Chart = PartOf<UILaboTakeOverSkillSlot>;
    void OnLoaded() override;
    void ShowChart() override;
    void DispChart(bool isShown) override;
    void Greet() override;
    void TapChart() override;
    engine::Routine Decide() override;
    void ClearGiven() override;
    engine::Routine ChooseKaiju(TARGET_SLOT target);
    bool MightInputReaction(TARGET_SLOT target);  // whether that one was tapped
    RowState ImportRow(const User::UserCharaData& kaiju) const;
    RowState ExportRow(const User::UserCharaData& kaiju) const;
    const Chart& ChartOf(TARGET_SLOT target) const { return target == TARGET_SLOT::IMPORT ? m_ImportChart : m_ExportChart; }
    SelectSlotData& At(TARGET_SLOT target) { return target == TARGET_SLOT::IMPORT ? m_Import : m_Export; }

    SelectSlotData m_Import, m_Export;
    Labo::InheritPlan m_Plan;
    Chart m_ImportChart{this, "UI/Labo/pfb_ui_Labo_TakeOverSkillImport", LAYER::NORMAL};
    Chart m_ExportChart{this, "UI/Labo/pfb_ui_Labo_TakeOverSkillExport", LAYER::NORMAL};
    PartOf<UILaboTakeOverSkillIndicator> m_Indicator{this, "UI/Labo/pfb_ui_Labo_TakeOverSkillArrow", LAYER::NORMAL};
    PartOf<UILaboTakeOverSkillCaution> m_Caution{this, "UI/Labo/pfb_ui_Labo_TakeOverSkillCaution", LAYER::NORMAL, false};
    PartOf<UILaboTakeOverSkillDialog> m_Question{this, "UI/Labo/pfb_ui_Labo_TakeOverSkillDialog", LAYER::TOP};
    PartOf<UILaboPerformance> m_Performance{this, "UI/Labo/pfb_ui_Labo_Performance", LAYER::NORMAL, false};
    PartOf<UILaboTakeOverSkillResult> m_Result{this, "UI/Labo/pfb_ui_Labo_TakeOverSkillResult", LAYER::TOP};
};

}  // namespace OutGame

// DNA generation: a kaiju out of its DNA, or a hero out of his pieces.
#pragma once
#include "collection/UIDnaScrollCell.h"
#include "collection/UIKaijuListCell.h"
#include "collection/preview/UICharaGet.h"
#include "labo/LaboChartScreen.h"
#include "labo/parts/UILaboResultParam.h"
#include "outgame/menu/MenuItemListMain.h"

namespace OutGame {

class UILaboDnaResotreChart : public UICommon::UIOutGameBase {
    COMPONENT(UILaboDnaResotreChart, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, BASE_SELECT, DETAIL, NUM)
    void SetupBaseSlot(const Shared<DnaCellData>& stock, const Labo::Plan& plan);  // none: empty
    void OnStart() override { SetupButton(); }

    engine::Ref<UIDnaScrollCell> tmpl_DnaCell;
    engine::Ref<UIKaijuListCell> tmpl_CharaCell;
    engine::Ref<engine::SceneObject> BASE_POS, RESULT_ICON_POS, BAN_AREA;
    engine::Ref<UICommon::UITextCtrl> KAIJU_NAME, MAST_COUNT;

private:
    engine::Ref<UIDnaScrollCell> m_DnaIcon;
    engine::Ref<UIKaijuListCell> m_ResultIcon;
};

class UILaboDnaRestoreResult : public UILaboResultParam {
    COMPONENT(UILaboDnaRestoreResult, UILaboResultParam)
    void Init(const Shared<CharaData>& kaiju);

    engine::Ref<UIKaijuListCell> tmpl_CharaCell;
    engine::Ref<engine::SceneObject> ref_AttachPos;

private:
    engine::Ref<UIKaijuListCell> m_Icon;
};

class LaboDnaRestoreMain : public LaboChartScreen {
    COMPONENT(LaboDnaRestoreMain, LaboChartScreen)
    LaboDnaRestoreMain();
    void OnFrame() override;

private:
    using Stocks = List<Shared<DnaCellData>>;
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void ShowChart() override;
    void DispChart(bool isShown) override;  // or the list in its place
    void Greet() override;
    void TapChart() override;
    engine::Routine Decide() override;
    engine::Routine ChooseDna();
    engine::Routine Tutorial();  // the first hero

    bool IsPieces() const { return m_UITab->GetSeletTab() == ItemListTab::DNA; }  // the second tab
    SortScene Scene() const { return IsPieces() ? SortScene::LaboDnaRestore_Piece : SortScene::LaboDnaRestore_Dna; }
    static Stocks Rows(SortScene scene);
    void ShowList();

    PartOf<UILaboDnaResotreChart> m_UIChart{this, "UI/Labo/pfb_ui_Labo_DnaResotreChart", LAYER::NORMAL};
    PartOf<UIMenuItemListMain> m_UITab{this, "UI/Menu/pfb_ui_Item_Main", LAYER::NORMAL, false};
    PartOf<UIDnaScrollListView> m_UIList{this, "UI/Common/Item/pfb_ui_Item_DnaScrollView", LAYER::NORMAL, false};
    PartOf<UICommon::UICharaGet> m_CharaGet{this, "UI/Common/CharaGet/pfb_ui_CharaGet", LAYER::TOP};
    PartOf<UILaboDnaRestoreResult> m_Result{this, "UI/Labo/pfb_ui_Labo_DnaResotreResult", LAYER::TOP};
    Shared<DnaCellData> m_Chosen;
    bool m_IsKeepTutorial = false;  // the first hero is shown in full: no back key
};

}  // namespace OutGame

// The picture book: the works, and the kaiju of each.
#pragma once
#include "collection/library/UIKaijuLibraryCharaCell.h"
#include "collection/library/UIKaijuLibraryLogoCell.h"
#include "collection/library/UILibraryDetailDialog.h"
#include "engine/OrderedMap.h"
#include "outgame/StateScreen.h"

namespace OutGame {

ENUM(LibraryListState, NONE = -1, MAIN, CHARA_LIST, DETAIL)

class LibraryListMain : public StateScreen<LibraryListState> {
    COMPONENT(LibraryListMain, StateScreen<LibraryListState>)
    LibraryListMain();

private:
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void PartsDestroy() override;
    void CreateDataList();
    void UpdateBadge();
    void ShowWorks();
    void State_Main();
    void State_CharaList();
    engine::Routine ShowDetail(Shared<CharaCellData> entry);

    PartOf<engine::SceneObject> m_UIBg{this, "UI/Bg/pfb_ui_Bg_00", LAYER::BOTTOM};
    PartOf<UIKaijuLibraryLogoScrollView> m_UILogoList{this, "UI/KaijuDock/pfb_ui_KaijuDock_LibraryLogoList", LAYER::NORMAL};
    PartOf<UIKaijuLibraryCharaScrollView> m_UICharaList{this, "UI/KaijuDock/pfb_ui_KaijuDock_LibraryCharaList", LAYER::NORMAL, false};
    PartOf<UILibraryDetailDialog> m_UIDetail{this, "UI/KaijuDock/pfb_ui_KaijuDock_LibraryDetailDialog", LAYER::TOP};
    OrderedMap<WorkKind, List<Shared<CharaCellData>>> m_CharaList;
    List<Shared<LogoCellData>> m_LogoList;
    WorkKind m_WorkKind = WorkKind::None;  // whose kaiju are shown
};

}  // namespace OutGame

// The present box: what the player was given and has not taken yet.
#pragma once
#include "shop/receipt/ReceiptMain.h"
#include "shop/receipt/UIPresentBox.h"

namespace OutGame {

class PresentBoxMain : public ReceiptMain {
    COMPONENT(PresentBoxMain, ReceiptMain)
    PresentBoxMain();

private:
    engine::Wait<bool> RequestList() override;
    bool CreateDataList() override;
    void OnLoaded() override;
    void ShowList() override;
    void TapList() override;
    Deal DealOf(List<u64> ids) const override;

    PartOf<UIPresentBox> m_UIMain{this, "UI/Present/pfb_ui_Present_Box", LAYER::NORMAL};
    PartOf<UIPresentBoxScrollListView> m_UIList{this, "UI/Present/pfb_ui_Present_BoxScrollView", LAYER::NORMAL};
    List<Shared<PresentCellData>> m_DataTable;
};

}  // namespace OutGame

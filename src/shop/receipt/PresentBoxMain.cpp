#include "shop/receipt/PresentBoxMain.h"

#include "core/SoundMgr.h"
#include "net/GameNetworkMgr.h"
#include "net/api/PresentApi.h"
#include "net/api/present.h"
#include "player/TakeOver.h"

namespace OutGame {

DESCRIBE(PresentBoxMain) {}

PresentBoxMain::PresentBoxMain()
    : ReceiptMain({.m_DispType = UICommon::UIItemReceiveWindow::DispType::Present,
                   .m_Outdated = "受取期限が過ぎています。",
                   .m_ConfirmVoice = "",
                   .m_OneVoice = "sv_Navi_PresentBoxReceipt",
                   .m_ManyVoice = "sv_Navi_PresentBoxResult"}) {
    m_ScreenName = "プレゼントボックス";
}

engine::Wait<bool> PresentBoxMain::RequestList() {
    auto* net = GameNetworkMgr::I();
    auto line = co_await net->HoldLine();
    net->Present()->RequestPresentList();
    co_return co_await net->WaitReply();
}
bool PresentBoxMain::CreateDataList() {
    bool hasDiorama = false;
    m_DataTable = List<Shared<PresentCellData>>::Empty();
    for (auto& entry : GameNetworkMgr::I()->Present()->ResPresentList()->result->present_list) {
        auto present = Shared<PresentCellData>::Make();
        present->Index(static_cast<int>(m_DataTable.size()));
        present->m_PresentId = entry->present_id;
        present->m_RewardType = static_cast<RewardType>(entry->reward_type);
        present->m_VariableId = entry->variable_id;
        present->m_Rarity = static_cast<::Rarity>(entry->rarity);
        present->m_Level = entry->level;
        present->m_RewardNum = entry->reward_num;
        if (entry->receipt_date) GameNetworkMgr::TryParseDateTime(*entry->receipt_date, present->m_DeadLine.emplace());
        present->m_CommentType = entry->comment_type;
        present->m_CommentReplace = entry->comment_replace;
        hasDiorama |= present->m_RewardType == RewardType::DioramaItem || present->m_RewardType == RewardType::DioramaProduct;
        m_DataTable.push_back(present);
    }
    return hasDiorama;
}
void PresentBoxMain::OnLoaded() {
    Sound::SoundMgr::I()->PlayVoice("sv_Navi_PresentBoxTop");
    Base::OnLoaded();
}
void PresentBoxMain::ShowList() {
    m_UIMain->SetPresentNum(m_DataTable.size());
    m_UIList->RefillItemDataList(m_DataTable);
}
void PresentBoxMain::TapList() {
    Receipts receipts;
    if (m_UIMain->ClickBtn<UIPresentBox::BTN_KIND>() == UIPresentBox::BTN_KIND::ALL_ACQUIRE) {
        for (auto& present : m_DataTable)
            if (!receipts.IsFull()) receipts.Add(present->m_PresentId, *present);
    } else if (auto present = m_UIList->GetSelectItem()) {
        receipts.Add(present->m_PresentId, *present);
    } else {
        return;
    }
    Receive(receipts);
}
Deal PresentBoxMain::DealOf(List<u64> ids) const {
    return {.m_Send = [ids] { GameNetworkMgr::I()->Present()->RequestGetPresent(ids); },
            .m_Take = [] { TakeCollected(GameNetworkMgr::I()->Present()->ResGetPresent()); }};
}

}  // namespace OutGame

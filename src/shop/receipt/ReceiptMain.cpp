#include "shop/receipt/ReceiptMain.h"

#include <algorithm>

#include "collection/preview/UICharaGet.h"
#include "core/SoundMgr.h"
#include "core/SystemSE.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "net/Server.h"
#include "outgame/Busy.h"
#include "outgame/RewardFlows.h"
#include "outgame/UIMainUICtrl.h"
#include "ui/dialogs/Ask.h"
#include "units/CharaData.h"

namespace OutGame {

void Receipts::Add(u64 id, const UICommon::IPresetBaseData& reward) {
    m_Ids.push_back(id);
    auto record = Shared<UICommon::RewardRecord>::Make();
    record->m_RewardType = reward.RewardType();
    record->m_VariableId = reward.VariableId();
    record->m_Rarity = reward.Rarity();
    record->m_Level = reward.Level();
    record->m_RewardNum = reward.Value();
    m_Rewards.push_back(record);
}

// Unknown ones are left out, and so is what only serves to inherit its skill.
List<Shared<CharaData>> KaijusToShow(const List<Shared<UICommon::RewardRecord>>& rewards) {
    List<Shared<CharaData>> kaijus;
    for (auto& reward : rewards) {
        if (reward->m_RewardType != RewardType::Character) continue;
        auto param = GameDataMgr::I()->GetDBCharaParam(reward->m_VariableId);
        if (!param) Log::Error("キャラクターが存在しない:", reward->m_VariableId);
        if (!param || param->m_Race == Race::SkillInherit) continue;
        auto rarity = reward->m_Rarity == Rarity::None ? param->m_Rarity : reward->m_Rarity;
        int level = std::max(1, static_cast<int>(reward->m_Level));
        kaijus.push_back(Shared<CharaData>::Make(param->m_Id, rarity, level, 1, CharaData::SkillLevelParam(1)));
    }
    return kaijus;
}

DESCRIBE(ReceiptMain) {}

ReceiptMain::ReceiptMain(const Kind& kind) : m_Kind(kind) {
    m_State.Add(ReceiptState::LIST, [this] { State_List(); });
}
void ReceiptMain::OnLoaded() {
    MainUI()->DispParamUpdate(UIMainUICtrl::DISP_MODE::DEFAULT, false);
    m_State.Set(ReceiptState::LIST);
}
engine::Wait<bool> ReceiptMain::Reload() {
    auto* db = GameDataMgr::I();
    if (Server::IsOffline()) co_await db->InitAsync_Diorama();
    if (!co_await RequestList()) co_return false;
    if (CreateDataList()) co_await db->InitAsync_Diorama();
    co_return true;
}

void ReceiptMain::State_List() {
    if (!m_State.Is1stUpdate()) {
        if (!IsHeaderClick()) TapList();
        return;
    }
    if (m_State.GetPrevState() == ReceiptState::DETAIL) return;
    MainUI()->SetActiveNoneAnim(true);
    ShowList();
    if (MainUI()->RankUpExist()) Run(ReceiptState::ACT, CelebrateRank(), ReceiptState::LIST);
    else Greet();
}
engine::Routine ReceiptMain::CelebrateRank() {
    Busy busy(*this);
    while (!MainUI()->IsRankUpEnd()) {
        MainUI()->RankUpPlayIfNeeded();
        if (MainUI()->IsRankUpPlaying()) busy.End();
        co_await engine::NextFrame();
    }
}

// ---- Receiving
void ReceiptMain::Receive(Receipts receipts) {
    PlaySE(SYSTEM_SE::SELECT);
    if (receipts.m_Ids.empty()) Log::Warning("選択アイテム数不正:", receipts.m_Ids.size());
    else Run(ReceiptState::ACT, Receiving(receipts), ReceiptState::LIST);
}
engine::Routine ReceiptMain::Receiving(Receipts receipts) {
    if (receipts.m_Ids.size() > 1 && !co_await Confirm(receipts)) co_return;
    if (co_await Place(receipts)) co_await Tell(receipts);
}
engine::Wait<bool> ReceiptMain::Confirm(Receipts receipts) {
    auto data = Shared<UICommon::UIItemScrollWindow::DispData>::Make();
    data->m_DispType = static_cast<UICommon::UIItemScrollWindow::DispType>(m_Kind.m_DispType);
    data->m_DispCellList = receipts.m_Rewards;
    m_ConfirmWindow.SetActive(true);
    m_ConfirmWindow->SetDispData(data);
    if (*m_Kind.m_ConfirmVoice) Sound::SoundMgr::I()->PlayVoice(m_Kind.m_ConfirmVoice);
    bool isYes = co_await m_ConfirmWindow.Ask() == UICommon::UIItemScrollWindow::BTN_KIND::YES;
    PlaySE(isYes ? SYSTEM_SE::SELECT : SYSTEM_SE::CANCEL);
    co_return isYes;
}
engine::Wait<bool> ReceiptMain::Place(Receipts receipts) {
    Busy placing(*this);
    auto end = co_await PlaceDeal(DealOf(receipts.m_Ids));
    if (end == DealEnd::Failed || !co_await Reload()) co_return false;  // a new day may begin with a new log-in
    MainUI()->DispParamUpdate(false);
    if (end == DealEnd::Done) co_return true;
    placing.End();
    co_await UICommon::Tell(CanvasCtrl(), m_Kind.m_Outdated);
    co_return false;
}
void ReceiptMain::OpenOne(const UICommon::RewardRecord& reward) {
    auto data = Shared<UICommon::UIItemReceiveWindow::DispData>::Make();
    static_cast<UICommon::RewardRecord&>(*data) = reward;
    data->m_DispType = m_Kind.m_DispType;
    m_ReceiveWindow.SetActive(true);
    m_ReceiveWindow->SetDispData(data);
}
engine::Routine ReceiptMain::Tell(Receipts receipts) {
    bool isOne = receipts.m_Ids.size() == 1;
    Sound::SoundMgr::I()->PlayVoice(isOne ? m_Kind.m_OneVoice : m_Kind.m_ManyVoice);
    if (isOne) {
        OpenOne(*receipts.m_Rewards[0]);
        co_await m_ReceiveWindow.Show();
        PlaySE(SYSTEM_SE::SELECT);
    } else {
        co_await UICommon::Tell(CanvasCtrl(), Str(receipts.m_Ids.size(), "件受け取りました。"), {}, SYSTEM_SE::SELECT);
    }
    co_await ShowKaijus(KaijusToShow(receipts.m_Rewards));
}
engine::Routine ReceiptMain::ShowKaijus(List<Shared<CharaData>> kaijus) {
    if (kaijus.empty()) co_return;
    struct Stage {  // the screen gives way to them
        ReceiptMain& screen;
        explicit Stage(ReceiptMain& s) : screen(s) {
            screen.ShowParts(false);
            screen.MainUI()->SetActive(false);
        }
        ~Stage() { screen.ShowParts(true); }
    } stage(*this);
    co_await ShowCharaGet(m_CharaGet, kaijus);
}

}  // namespace OutGame

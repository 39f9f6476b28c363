#include "outgame/RewardFlows.h"

#include "masterdata/DBReward.h"
#include "outgame/OutGameDetailUnits.h"
#include "outgame/UIOutGameUnitCtrl.h"
#include "system/SystemSE.h"
#include "ui/dialogs/Dialogs.h"

using engine::NextFrame;
using engine::Routine;

namespace OutGame {
namespace {

// The open popup, and the kaiju of the DNA in it.
Routine UntilClosed(Unit unit, u64 dnaKaiju, DisplayType type) {
    auto detail = unit->ItemDatail();
    struct Closing {
        OutGameItemDetailUnit& detail;
        ~Closing() { detail.CloseDetail(); }
    } closing{*detail};
    for (co_await NextFrame(); !detail->IsCloseBtn(); co_await NextFrame()) {
        if (!detail->IsDetailBtn() || dnaKaiju == 0) continue;
        PlaySE(SYSTEM_SE::SELECT);
        co_await ShowKaiju(unit, dnaKaiju, type);
    }
}
u64 DnaKaiju(RewardType kind, u64 id) { return kind == RewardType::Dna ? id : 0; }

}  // namespace

Routine ShowDetail(Unit unit, RewardType kind, u64 id, DisplayType type) {
    if (kind == RewardType::Character) co_return co_await ShowKaiju(unit, id, type);
    unit->ItemDatail()->OpenDetail(kind, id, true);
    co_await UntilClosed(unit, DnaKaiju(kind, id), type);
}
Routine ShowDetail(Unit unit, const UICommon::IPresetBaseData& reward, DisplayType type) {
    return ShowDetail(std::move(unit), reward.RewardType(), reward.VariableId(), type);
}
Routine ShowDetail(Unit unit, Row<DB::DBRewardDetail> reward, DisplayType type) {
    if (reward->m_RewardType == RewardType::Character) co_return co_await ShowKaiju(unit, reward->m_VariableId, type);
    unit->ItemDatail()->OpenDetail(reward, false);
    co_await UntilClosed(unit, DnaKaiju(reward->m_RewardType, reward->m_VariableId), type);
}

Routine ShowLegal(OutGameBase::Holder<UICommon::UISimpleDialog> notice) {
    PlaySE(SYSTEM_SE::SELECT);
    notice->SetActive(true);
    notice->Ctrl()->InWindow();
    do co_await NextFrame();
    while (!notice->Ctrl()->IsClick());
    PlaySE(SYSTEM_SE::CANCEL);
    notice->SetActive(false);
}

}  // namespace OutGame

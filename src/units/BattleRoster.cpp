#include "units/BattleRoster.h"

#include "engine/Convert.h"
#include "engine/World.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "units/CharaData.h"

BattleRoster& BattleRoster::Current() {
    static BattleRoster roster;
    static const engine::ResetHook reset([] { roster = {}; });
    return roster;
}

BattleRoster::BattleRoster() {
    for (int slot = 0; slot < Size; ++slot)
        SelectedKaiju[static_cast<size_t>(slot)] = slot == GeldaSpSlot ? "NONE" : "KAIJ_AA_00_AA_" + PadLeft(slot + 1, 6);
}

Shared<CharaData> BattleRoster::Get(int slot) {
    auto& code = SelectedKaiju.at(static_cast<size_t>(slot));
    auto& unit = m_CharaData[static_cast<size_t>(slot)];
    if (code == "NONE") return {};
    if (!unit)
        if (auto param = GameDataMgr::I()->GetDBCharaParam(code)) unit = Shared<CharaData>::Make(param->m_Id, Rarity::Star_6, 1, 1, 1);
    return unit;
}
void BattleRoster::Set(int slot, const Shared<CharaData>& unit) {
    SelectedKaiju.at(static_cast<size_t>(slot)) = unit && unit->CurrentParam() ? unit->CurrentParam()->m_Code : "NONE";
    m_CharaData[static_cast<size_t>(slot)] = unit;
}
void BattleRoster::ResetUnits() {
    for (auto& unit : m_CharaData)
        if (unit) unit->BattleReset();
}

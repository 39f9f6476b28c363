#include "labo/LaboScreen.h"

#include "net/Server.h"
#include "player/UserParam.h"

using engine::Wait;
using User::UserCharaData;
using User::UserParam;

namespace OutGame {

DESCRIBE(LaboScreen) {}

LaboScreen::LaboScreen(bool hasItems) : m_Picker(this, hasItems) {}
Wait<bool> LaboScreen::Prepare() { return Fetch({Stock::Charas, Stock::Items}); }

Shared<UserCharaData> LaboScreen::BaseKaiju() const { return m_BaseId ? UserParam::I()->GetUserCharaData(m_BaseId) : nullptr; }
Shared<CharaData> LaboScreen::After(const Plan& plan) const {
    if (Server::IsOffline()) return plan.after;  // nobody has changed it
    return BaseKaiju();
}

Wait<std::optional<Chosen>> LaboScreen::Choose(KaijuPicker::Choice choice) {
    DispChart(false);
    MainUI()->prop_UIBtm()->DispMode(UIMainBottomParts::DISP_MODE::DEFAULT);
    return m_Picker.Choose(std::move(choice));
}
Wait<bool> LaboScreen::ChooseBase(KaijuPicker::Choice choice) {
    auto chosen = co_await Choose(std::move(choice));
    if (chosen) m_BaseId = chosen->Kaiju();
    else if (m_Picker.HasSearched()) m_BaseId = 0;
    co_return chosen.has_value();
}

}  // namespace OutGame

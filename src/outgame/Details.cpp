#include "outgame/Details.h"

#include "outgame/OutGameDetailUnits.h"
#include "outgame/UIOutGameUnitCtrl.h"
#include "player/UserCharaData.h"
#include "player/UserParam.h"

using engine::Routine;

namespace OutGame {
namespace {

template <class Popup>
Routine UntilClosed(std::shared_ptr<Popup> popup) {
    struct Closing {
        Popup& popup;
        ~Closing() { popup.CloseCharaDetail(); }
    } closing{*popup};
    do {
        co_await engine::NextFrame();
        if constexpr (requires { popup->Update(); }) popup->Update();
    } while (!popup->IsCloseBtn());
}

}  // namespace

Routine ShowOwned(Unit unit, u64 userCharaId, DisplayType type) {
    auto kaiju = User::UserParam::I()->GetUserCharaData(userCharaId);
    if (!kaiju) co_return Log::Error("a kaiju that the player doesn't own: ", userCharaId);
    unit->CharaDatail()->OpenCharaDetail(kaiju, type, false);
    co_await UntilClosed(unit->CharaDatail());
}
Routine ShowKaiju(Unit unit, Shared<CharaData> kaiju, DisplayType type, bool isFriend, PlayerSide side) {
    unit->CharaDatail()->OpenCharaDetail(kaiju, type, side, isFriend);
    co_await UntilClosed(unit->CharaDatail());
}
Routine ShowKaiju(Unit unit, u64 charaParamId, DisplayType type) {
    unit->CharaDatail()->OpenCharaDetailLevelMax(charaParamId, type);
    co_await UntilClosed(unit->CharaDatail());
}
Routine ShowSkill(Unit unit, Shared<CharaData> kaiju, Skill::Type type, int commonSkillIndex) {
    unit->SkillDatail()->OpenSkillDetail(kaiju, type, commonSkillIndex);
    co_await UntilClosed(unit->SkillDatail());
}

}  // namespace OutGame

// Sells what has run short, over any out-game screen: stamina, attempts at the DNA quests, factors.
#pragma once
#include "core/TState.h"
#include "engine/Describe.h"

namespace OutGame {

class UIOutGameUnitCtrl;

ENUM(ShopPopupType, None = 0, Stamina, DnaQuest, Facter)

class ShopPopupCtrl : public engine::Component {
    COMPONENT(ShopPopupCtrl, engine::Component)
    engine::Routine Init(engine::Ref<engine::SceneObject> parent, std::shared_ptr<UIOutGameUnitCtrl> holder);
    engine::Routine OpenWindow(ShopPopupType popupType);
    bool IsClosed() const { return m_IsClosed; }
    void SetAsLastSibling();

private:
    engine::Ref<engine::SceneObject> m_Parent;
    bool m_IsClosed = true;
};

}  // namespace OutGame

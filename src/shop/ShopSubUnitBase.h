// One kind of shop: a tab of the shop screen, or what a popup shows. Its host asks once a frame what the player does, and
// runs the answer to its end.
#pragma once
#include <functional>

#include "engine/Routine.h"
#include "engine/SceneObject.h"

namespace OutGame {

class ShopWindows;
class UIOutGameUnitCtrl;

struct ShopHost {
    std::shared_ptr<UIOutGameUnitCtrl> m_Unit;  // none: without header and details
    engine::Ref<engine::SceneObject> m_Parent;  // of the list
    std::shared_ptr<ShopWindows> m_Windows;
    std::function<void()> m_OnList;  // shows what a new list of products changes outside it; may be none
};

class ShopSubUnitBase : public engine::Object {
public:
    virtual engine::Routine Init(ShopHost host) = 0;  // loads
    virtual engine::Routine ExecUnit() = 0;           // shows itself anew
    virtual void Stop() = 0;                          // hides
    virtual void Dispose() = 0;
    virtual engine::Routine Update() = 0;  // what the player asked for in this frame, or none
    virtual engine::Routine UpdateLineup() { return {}; }
    virtual bool IsUniquReturn() const { return false; }  // the return button leads back inside it

protected:
    ShopHost m_Host;
};

}  // namespace OutGame

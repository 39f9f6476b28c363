// The base of all UI controllers and screens.
#pragma once
#include "engine/Describe.h"
#include "system/SystemSE.h"

class UIBase : public engine::Component {
    COMPONENT(UIBase, engine::Component)
    virtual bool IsEnd() { return true; }  // its presentation
    virtual void Stop() {}
};

// A button's number as its name; -1 when the kind doesn't have it.
template <class E>
E ToBtn(int index) {
    int count;
    if constexpr (requires { E::NUM; }) count = Idx(E::NUM);
    else count = Idx(E::Num);
    return static_cast<E>(index >= 0 && index < count ? index : -1);
}

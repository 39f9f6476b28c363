// The base of all UI controllers and screens.
#pragma once
#include "core/SystemSE.h"
#include "engine/Describe.h"
#include "ui/base/Show.h"

class UIBase : public engine::Component {
    COMPONENT(UIBase, engine::Component)
    virtual bool IsEnd() { return true; }  // its presentation
    virtual void Stop() {}
};

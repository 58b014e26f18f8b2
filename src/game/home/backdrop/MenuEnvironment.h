#pragma once
#include "engine/Scene.h"

class IFurnishingMode;

// One layer of the home page's backdrop, behind or in front of the mascot.  A layer that only shows pictures needs no
// class of its own.
class MenuEnvironment : public Component {
public:
    virtual void Init() {}  // once, when it has been loaded
    virtual void RegisterButtons(IFurnishingMode&) {}
};

#pragma once
#include "base/Base.h"

// The home screen's change of theme behind the curtains.
struct IThemeChanges : Tracked {
    Event<> OnThemeChangingStarted, OnThemeChanged;
};

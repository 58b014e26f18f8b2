#pragma once
#include "base/Base.h"

class SceneObject;

// The place in the home page's backdrop where the mascot is served the daily event's dish.  The event finds the one
// that is shown with `home.Page().GetInChildren<IDishCeremony>()`, and hears back through IDailyDish.
class IDishCeremony {
public:
    virtual ~IDishCeremony() = default;
    virtual SceneObject& DailyDishParent() const = 0;  // below the cloche
    virtual void StartDailyEventDish(bool didComplete) = 0;
    virtual void SkipDish() = 0;  // waits for the next moment at which the clip allows it
};

#pragma once
#include "base/Base.h"

class AbstractPopupController;

// The giveaway in which the player takes part, as the step that reminds of it each day sees it.
class IGiveawayReminder : public Tracked {
public:
    virtual bool CanShowReminderPopup() const = 0;
    virtual void SetNextReminderTime() = 0;
    virtual Ref<AbstractPopupController> CreateDailyPopup() = 0;  // set up, but not launched
};

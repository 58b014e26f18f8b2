#pragma once
#include "base/Base.h"

// Features that the server switches on or off.  They are fetched during the start-up and never change in a run.
class IFeatureFlags : public Tracked {
public:
    virtual bool PlayOnOffersEnabled() const = 0;
    virtual bool ContextualPlayOnMessagesEnabled() const = 0;
    virtual bool WelcomeBackGiftEnabled() const = 0;
};

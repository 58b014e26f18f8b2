#pragma once
#include "base/Base.h"

class AbstractPopupController;

ENUM(PlayerLivesMode, Empty, BelowMax, AtSoftMax, AboveSoftMax, Infinite, Uninitialised);

// The player's lives, or those of the side map.
class IPlayerLivesController : public Tracked {
public:
    virtual PlayerLivesMode GetLivesState() const = 0;
    virtual Duration InfiniteLivesTimeRemaining() const { return {}; }
    virtual std::int64_t GetTimeOfNextLifeAward() const { return 0; }  // on the game's clock
    Event<> OnInfiniteLivesTriggeredEvent;
    virtual bool HasGiftedLife() const { return false; }  // waiting in the inbox

    virtual void TrySetLifeDeductionPromise() = 0;  // a life is at stake until one of these:
    virtual void ResetLifeDeductionPromises() = 0;
    virtual void ApplyLifeDeductionPromises() = 0;  // it is lost; once

    // Where there are more to get: set up, but not launched.  Empty: there is no such place.
    virtual Ref<AbstractPopupController> CreateLivesPopup() { return nullptr; }
};

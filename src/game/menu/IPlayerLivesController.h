#pragma once
#include "base/Base.h"

class AbstractPopupController;

ENUM(PlayerLivesMode, Empty, BelowMax, AtSoftMax, AboveSoftMax, Infinite, Uninitialised);

constexpr bool IsFull(PlayerLivesMode mode) {
    using enum PlayerLivesMode;
    return mode == AtSoftMax || mode == AboveSoftMax || mode == Infinite;
}

// The player's lives, or those of the side map.
class IPlayerLivesController : public Tracked {
public:
    virtual PlayerLivesMode GetLivesState() const = 0;
    virtual Duration InfiniteLivesTimeRemaining() const { return {}; }
    virtual std::int64_t GetTimeOfNextLifeAward() const { return 0; }  // on the game's clock
    Event<> OnInfiniteLivesTriggeredEvent;

    virtual void TrySetLifeDeductionPromise() = 0;  // reserves a life until one of these is called:
    virtual void ResetLifeDeductionPromises() = 0;
    virtual void ApplyLifeDeductionPromises() = 0;  // the life is lost, at most once

    // The popup that offers more lives, set up but not launched.  Empty when there is none.
    virtual Ref<AbstractPopupController> CreateLivesPopup() { return nullptr; }
};

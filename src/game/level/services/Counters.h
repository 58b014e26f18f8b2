#pragma once
// What the counters of the top menu ask of the rest of the game.  Each of them may be missing.  Popups come set up, but
// not launched.
#include "base/Base.h"

class AbstractPopupController;

class IHomeScreen : public Tracked {
public:
    virtual bool IsBusyExcludingRecipeBook() const = 0;  // its tabs are
    virtual bool BootFlowCompleted() const = 0;
};

class IGiftInbox : public Tracked {
public:
    Event<> OnGiftsUpdatedEvent;
    virtual int GiftCount() const = 0;
    virtual Ref<AbstractPopupController> CreateLivesInboxPopup() = 0;
};

class IKitchenCash : public Tracked {
public:
    Event<int> OnCashUpdated;  // the total
    virtual int GetCurrentCash() const = 0;
    virtual int GetCollectedQuantityPreviousLevel() const = 0;  // the part of it that has yet to fly to the counter
    virtual Ref<AbstractPopupController> CreateEarnCurrencyPopup() = 0;
};

ENUM(SideMapLivesState, Empty, BelowSoftMax, AtSoftMax, AboveSoftMax, Unknown = 255);

class ISideMapTickets : public Tracked {
public:
    virtual bool HasEvent() const = 0;
    virtual bool SideMapUiLock() const = 0;
    virtual bool IsEventComplete() const = 0;
    virtual SideMapLivesState GetSideMapLivesState() const = 0;
    virtual int GetSideMapLives() const = 0;
    virtual Duration GetTimeUntilSideMapLifeRegeneration() const = 0;
    virtual std::string SideMapTicketsViewImageRel() const = 0;  // "": the event has no picture of its own
    virtual Ref<AbstractPopupController> CreateShopPopup() = 0;
};

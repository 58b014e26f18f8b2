/*
 * The side map's event, lives and shop popup, as questions for a counter that does not know the
 * feature behind them.
 */
#pragma once
#include "base/Base.h"

class AbstractPopupController;

// Unknown stands at 255, apart from the 0 to 3 of the others, so these values cannot serve as
// indices.
ENUM(SideMapLivesState, Empty, BelowSoftMax, AtSoftMax, AboveSoftMax, Unknown = 255);

class ISideMapTickets : public Tracked {
public:
    virtual bool HasEvent() const = 0;
    virtual bool IsActive() const = 0;
    virtual bool IsPlayingSideMap() const = 0;
    virtual bool SideMapUiLock() const = 0;
    virtual bool IsEventComplete() const = 0;
    virtual SideMapLivesState GetSideMapLivesState() const = 0;
    virtual int GetSideMapLives() const = 0;
    virtual Duration GetTimeUntilSideMapLifeRegeneration() const = 0;
    virtual std::string SideMapTicketsViewImageRel() const = 0;  // "": the event has no picture of its own
    virtual Ref<AbstractPopupController> CreateShopPopup() = 0;
};

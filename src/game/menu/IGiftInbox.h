#pragma once
#include "base/Base.h"

class AbstractPopupController;

// The gifts that wait for the player, as counters and popups see them.
class IGiftInbox : public Tracked {
public:
    Event<> OnGiftsUpdatedEvent;
    virtual int GiftCount() const = 0;
    virtual bool HasGiftedLife() const = 0;
    virtual Ref<AbstractPopupController> CreateLivesInboxPopup() = 0;
};

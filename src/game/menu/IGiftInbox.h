#pragma once
#include "base/Base.h"

class AbstractPopupController;

class IGiftInbox : public Tracked {
public:
    Event<> OnGiftsUpdatedEvent;
    virtual int GiftCount() const = 0;
    virtual Ref<AbstractPopupController> CreateLivesInboxPopup() = 0;
};

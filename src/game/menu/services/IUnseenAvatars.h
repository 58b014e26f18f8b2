#pragma once
#include "base/Base.h"

// The avatars that the player has unlocked and not looked at yet.
class IUnseenAvatars : public Tracked {
public:
    virtual int GetNumberOfUnseenAvatars() const = 0;
    Event<> OnUnseenAvatarsChanged;
};

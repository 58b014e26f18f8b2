#pragma once
#include "base/Base.h"

// The avatars that the player has unlocked and not looked at yet.
class IUnseenAvatars {
public:
    virtual ~IUnseenAvatars() = default;
    virtual int GetNumberOfUnseenAvatars() const = 0;
    Event<> OnUnseenAvatarsChanged;
};

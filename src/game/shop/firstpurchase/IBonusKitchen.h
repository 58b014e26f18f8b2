#pragma once
#include "base/Base.h"

// The kitchen, as the bonus for the first purchase sees it: its options by their ids.
class IBonusKitchen : public Tracked {
public:
    virtual std::string NameOf(const std::string& option) const = 0;  // a text key; empty for an unknown one
    virtual bool IsLocked(const std::string& option) const = 0;
    virtual void UnlockOption(const std::string& option) = 0;
    virtual void OpenAt(const std::string& option) = 0;  // takes the player there, and back to the waiting popups
};

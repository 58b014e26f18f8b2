#pragma once
#include "base/Base.h"

// What the mascot hears of, to talk about it when the player comes home.
class IDialogueConditions : public Tracked {
public:
    // One of the variables that a feature has declared.
    virtual void Set(const std::string& name, std::int64_t value) = 0;
    virtual void OnLevelSelectPopupOpened() = 0;
    virtual void OnLevelSelectPopupClosed() = 0;
    virtual void OnZorbelsGiftClaimed() = 0;
    virtual void OnPlayerLevelUp(bool hasUnlockedAvatar) = 0;
};

#pragma once
#include "AutobotSlots.h"

// Gets the bot through the launcher.  A forced update ends the game, with an error.
class AutobotBootFlowController {
public:
    explicit AutobotBootFlowController(const AutobotSlots& slots) : slots(slots) {}

    bool IsBooting() const;
    void TryResolveBootFlow();

private:
    const AutobotSlots& slots;
};

#pragma once
#include "AutobotSlots.h"

class AutobotService;

// Moves the bot between the home screen and the level.  Each call takes one step at most, and is repeated until the
// scene is reached.
class AutobotTransitionController {
public:
    AutobotTransitionController(const AutobotService& autobotService, const AutobotSlots& slots)
        : autobotService(autobotService),
          slots(slots) {}

    bool TryMoveToMainMenuScene();  // true once it is shown
    void TryProgressToGameScene();
    void LeaveForMainMenuScene();  // whatever covers the screen

private:
    const AutobotService& autobotService;
    const AutobotSlots& slots;
};

#pragma once
#include "MatchGameController.h"

// Plays a level by itself: taps a special or some group, as the board's own random numbers decide.
class AutoPlayController {
public:
    explicit AutoPlayController(MatchGameController& controller)
        : controller(controller),
          settings(controller.level.content->settings.autoPlayControllerSettings) {}

    void Update(float seconds);  // every frame
    bool PerformMove();          // false: nothing could be tapped, or the tap was refused

private:
    MatchGameController& controller;
    const MatchGameSettings::AutoPlaySettings& settings;
    float timer = 0;  // seconds since the last move
};

#pragma once
// What the player's hands do in one frame.  The window fills it; tests and bots write it by hand.
#include "Geometry.h"

#include <string>
#include <vector>

ENUM(TouchPhase, Began, Moved, Stationary, Ended, Canceled);

struct Touch {
    static constexpr int mouse = -1;  // its left button; -2 is the right one, -3 the middle
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vec2 position;  // pixels of the screen, from its lower left corner
};

ENUM(Key, None, Back, Enter, Delete, Left, Right, Home, End);

struct Input {
    std::vector<Touch> touches;
    Vec2 mouse;
    float wheel = 0;        // up is positive
    std::vector<Key> keys;  // pressed in this frame; Back is the escape key, too
    std::string typed;      // text entered in this frame
    std::string composed;   // letters that are still being put together, as in Chinese, Japanese and Korean
    std::string shortcuts;  // the letters pressed with Ctrl or Cmd in this frame, in lower case: "v" pastes
    bool isShiftHeld = false;
    Vec2 screen = {1080, 1920};
    Rect safeArea = {0, 0, 1, 1};  // the part of the screen that no notch or round corner covers
    float dpi = 400;
    bool isFocused = true, isPaused = false, quits = false;
};

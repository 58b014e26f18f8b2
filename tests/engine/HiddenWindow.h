#pragma once
// A window on no screen: what it draws can be photographed.
#include "engine/Window.h"

#include <cstdlib>

inline std::unique_ptr<Window> OpenHidden(int width, int height) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    return Window::Open("test", width, height);
}

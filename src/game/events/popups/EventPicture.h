#pragma once
#include "engine/Widgets.h"

// Gives an image what came with an event.  Where the event has nothing, the screen keeps its own picture, and an image
// without one is switched off: it would be a white box.
inline void ShowEventPicture(Image& image, const std::string& picture) {
    if (!picture.empty()) image.picture = picture;
    image.SetEnabled(!image.picture.empty() || image.sprite);
}

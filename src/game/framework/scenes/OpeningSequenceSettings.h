#pragma once
#include "base/Base.h"

// The timing of the camera's tour of the kitchen that a new player sees.
struct OpeningSequenceSettings {
    struct Durations {  // in seconds
        float startZoomOut = 0.73f;
        float pauseBeforeShelfAnim = 0.77f;
        float shelfAnim = 0.33f;
        float pauseBeforePanToEnd = 1;
        float panToEnd = 0.23f;
        float pauseBeforeCupboardDoor = 0.5f;
        float cupboardDoorAnim = 1.75f;
        float screenShake = 0.26f;
        float pauseBeforePanToCenter = 0.67f;
        float panToCenter = 0.2f;
        float pauseBeforeZoomIn = 1;
        float zoomIn = 1.5f;
        float pauseBeforeWallpaperAnim = 0.42f;
        float wallpaperAnim = 2.5f;
        float zorbelFrustratedOutAnim = 1;
        float finalZoomOut = 1;
        void Describe(Fields& fields);
    } Time;

    void Describe(Fields& fields) { fields("Time", Time); }
};

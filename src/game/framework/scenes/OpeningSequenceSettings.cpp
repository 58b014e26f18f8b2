/*
 * Binds the sixteen durations of the opening tour to field names, in the order of their
 * declaration. The names are separate strings, so renaming a member leaves its field name as it
 * was, and a new duration needs its own line here to be reached from data.
 */
#include "OpeningSequenceSettings.h"

void OpeningSequenceSettings::Durations::Describe(Fields& fields) {
    fields("startZoomOut", startZoomOut);
    fields("pauseBeforeShelfAnim", pauseBeforeShelfAnim);
    fields("shelfAnim", shelfAnim);
    fields("pauseBeforePanToEnd", pauseBeforePanToEnd);
    fields("panToEnd", panToEnd);
    fields("pauseBeforeCupboardDoor", pauseBeforeCupboardDoor);
    fields("cupboardDoorAnim", cupboardDoorAnim);
    fields("screenShake", screenShake);
    fields("pauseBeforePanToCenter", pauseBeforePanToCenter);
    fields("panToCenter", panToCenter);
    fields("pauseBeforeZoomIn", pauseBeforeZoomIn);
    fields("zoomIn", zoomIn);
    fields("pauseBeforeWallpaperAnim", pauseBeforeWallpaperAnim);
    fields("wallpaperAnim", wallpaperAnim);
    fields("zorbelFrustratedOutAnim", zorbelFrustratedOutAnim);
    fields("finalZoomOut", finalZoomOut);
}

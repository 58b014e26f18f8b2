/*
 * Opening this page only adds the shared event monitor to it.
 */
#include "game/debug/cheats/EventMonitor.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class EventMonitorPage : public DebugMenuPage {
    void OnPageOpened() override { AddEventMonitor(*this); }
};
DEBUG_PAGE(EventMonitorPage);

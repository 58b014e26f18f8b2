/*
 * A plain page that AddDownloads fills anew whenever it opens.
 */
#include "game/debug/cheats/DownloadCheats.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class DLCServiceDebugMenuPage : public DebugMenuPage {
    void OnPageOpened() override { AddDownloads(*this); }
};
DEBUG_PAGE(DLCServiceDebugMenuPage);

/*
 * A page without logic of its own; the content catalog monitor fills it whenever it opens.
 */
#include "game/debug/cheats/ContentCatalogMonitor.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class ContentEnginePage : public DebugMenuPage {
    void OnPageOpened() override { AddContentCatalogMonitor(*this); }
};
DEBUG_PAGE(ContentEnginePage);

/*
 * Fills a page on opening and empties it on closing, with the page's own hooks run inside Guard.
 * The links to sub pages come last, because their callback checks whether the page is still empty.
 */
#include "DebugMenuPage.h"

#include "DebugMenuService.h"

void DebugMenuPage::Open() {
    Object().SetActive(true);
    Guard("opening a debug page", [this] { OnPageOpened(); });
    addSubPageButtons();
}

void DebugMenuPage::Close() {
    Guard("closing a debug page", [this] { OnPageClosed(); });
    Object().SetActive(false);
    ClearRows();
}

void DebugMenuPage::Refresh() {
    if (!Object().IsActiveSelf()) return;  // a late answer must not fill a closed page
    Guard("closing a debug page", [this] { OnPageClosed(); });
    ClearRows();
    Open();
}

void DebugMenuPage::CloseDebugMenu() { ServiceManager::Get<DebugMenuService>()->CloseDebugMenu(); }

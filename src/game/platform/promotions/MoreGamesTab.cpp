/*
 * Keeps one promotion page in a tab, filled on creation and again on each leaving, so that the
 * next visit finds another game where there is one.
 */
#include "MoreGamesTab.h"

#include "CrossPromoController.h"
#include "game/menu/HomeServices.h"

void MoreGamesTab::Created() {
    crossPromoPage = crossPromoPagePrefab.Create(*pageRoot);
    ShowNext();
}

void MoreGamesTab::ShowNext() {
    if (auto* games = dynamic_cast<CrossPromoController*>(HomeServices::Current().promotedGames.Get()))
        games->ShowNextOn(*crossPromoPage, "Tab");
}

void MoreGamesTab::Enable() {
    // A repeated Enable without a Disable between them reports the view only once.
    if (!std::exchange(isEnabled, true)) crossPromoPage->CrossPromoShown();
}

// So that it is there when the player comes again.
void MoreGamesTab::Disable() {
    isEnabled = false;
    ShowNext();
}

void MoreGamesTab::Describe(Fields& fields) {
    Tab::Describe(fields);
    fields("crossPromoPagePrefab", crossPromoPagePrefab).Required();
    fields("pageRoot", pageRoot).Required();
}

/*
 * Shows what the player stands to lose, in one of three states. Setup picks the state from the
 * offer and the items at stake, and LayOutItems deals the items out over the rows of the panel.
 * QuitLevel looks at the same offer again: with a paid entry it takes the base class's way of
 * declining, otherwise it raises OnQuitLevelCallback and closes.
 */
#include "YouWillLosePopupView.h"

#include "RewardRow.h"
#include "engine/Widgets.h"

void YouWillLosePopupState::Describe(Fields& fields) {
    fields("titleTextLocKey", titleTextLocKey);
    fields("objectsToTurnOn", objectsToTurnOn);
    fields("objectsToTurnOff", objectsToTurnOff);
}

void YouWillLosePopupView::Setup(const Offer& newOffer, bool costsLife) {
    SetOffer(newOffer);
    quitLevelButtonText->text = costsLife ? quitLevelButtonRegularLoc : quitLevelButtonInfiniteLivesLoc;
    bool hasItemsToLose = LevelServices::Current().metaGame && LevelServices::Current().metaGame->HasItemsToLose();
    // A paid entry comes first, even when items are at stake; the message below goes by the items
    // alone.
    auto state = offer.playOnEntry ? runOutOfMovesState : hasItemsToLose ? youWillLosePopupState : areYouSurePopupState;
    titleText->text = state->titleTextLocKey;
    // Turning on comes before turning off, so an object in both lists ends up off.
    for (auto& object : state->objectsToTurnOn) object->SetActive(true);
    for (auto& object : state->objectsToTurnOff) object->SetActive(false);
    messageText->text = hasItemsToLose ? "Info[PlayOn_ItemsToLose]" : "Info[PlayOn_NearlyWon]";
    LayOutItems(ItemsToLose());
}

void YouWillLosePopupView::LayOutItems(const WinLoseItems& items) {
    std::vector<int> rows = RowsFor(items.size()).value_or(std::vector<int>());
    auto filled = std::ranges::count_if(rows, [](int count) { return count > 0; });
    // Only rows that hold something count: {3, 2, 0} has two and gives 0.85.
    float scale = filled > 2 ? 0.7f : filled == 2 ? 0.85f : 1;
    // Cut or padded with zeros to the number of row widgets, so that each gets a Show and those
    // without items are emptied and hidden.
    rows.resize(bigPanelItemToLoseGroupRoots.size());
    auto next = items.begin();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        auto first = next;
        // Stops at the last item if the layout has room for more: five items in rows of {3, 3}
        // give three and two.
        std::ranges::advance(next, rows[i], items.end());
        bigPanelItemToLoseGroupRoots[i]->Show({first, next});
        for (auto& view : bigPanelItemToLoseGroupRoots[i]->Views()) view->scale = scale;
    }
    // Without a layout every row is 0 and next has not moved, so the whole panel is hidden.
    itemsToLose->SetActive(next != items.begin());
}

// After the last move there is nothing to quit: it declines the offer.
void YouWillLosePopupView::QuitLevel() {
    if (offer.playOnEntry) return CloseButtonCallback();
    if (IsClosing()) return;
    OnQuitLevelCallback.Raise();
    OnCloseButtonPressed();
}

void YouWillLosePopupView::InitWithSpoofData() {
    Setup({PlayOnEntry{.cost = 900, .extraMoves = 5}}, true);
    // Setup has filled in the message and items from the meta game, so the samples must come after
    // it.
    messageText->text = "Info[PlayOn_ItemsToLose]";
    LayOutItems({{"fire", 3}, {"cupcake", 12}, {"pig", 40}, {"trophy", 5}, {"cash", 1}});
}

void YouWillLosePopupView::Describe(Fields& fields) {
    PlayOnPopup::Describe(fields);
    fields("titleText", titleText).Required();
    fields("messageText", messageText).Required();
    fields("quitLevelButtonText", quitLevelButtonText).Required();
    fields("quitLevelButtonRegularLoc", quitLevelButtonRegularLoc);
    fields("quitLevelButtonInfiniteLivesLoc", quitLevelButtonInfiniteLivesLoc);
    fields("youWillLosePopupState", youWillLosePopupState).Required();
    fields("areYouSurePopupState", areYouSurePopupState).Required();
    fields("runOutOfMovesState", runOutOfMovesState).Required();
    fields("itemsToLose", itemsToLose).Required();
    fields("bigPanelItemToLoseGroupRoots", bigPanelItemToLoseGroupRoots).Required();
    fields.Operation("QuitLevel", &YouWillLosePopupView::QuitLevel).Required();
}

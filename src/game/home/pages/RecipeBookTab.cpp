/*
 * Plays the reveal of updated recipes when the page gains the focus or its content changes while
 * focused. CheckForNewUnlocks starts the routine, which locks input and goes through the dishes in
 * turn. Its own end and StopShowingNewUnlocks both lead to EndReveal, which unlocks the input and
 * marks the updates as shown.
 */
#include "RecipeBookTab.h"

#include "game/framework/Refs.h"
#include "game/kitchen/recipes/book/RecipeBook.h"
#include "game/level/LevelServices.h"

bool RecipeBookTab::LockTabMenuScrolling() const {
    Ref<IRecipeBook> book = Content<IRecipeBook>();
    return UnlockableTab::LockTabMenuScrolling() || (book && book->IsOpeningPopup());
}

void RecipeBookTab::Focused(FocusState state) {
    UnlockableTab::Focused(state);
    if (!IsFocused()) return;
    Player& player = *Project().Player;
    player.TryFireFTUEAnalytic("RecipeBookOpened", player.ReachedLevel());
    CheckForNewUnlocks();
}

void RecipeBookTab::Disable() {
    // Comes before the rebuild, so that no reveal runs on panels that are being replaced.
    StopShowingNewUnlocks();
    RebuildPanels();  // in a new order, for the next visit
}

void RecipeBookTab::OnContentChanged() {
    RebuildPanels();
    if (IsFocused()) CheckForNewUnlocks();
}

void RecipeBookTab::ShowRecipe(const std::string& dishId) {
    if (Ref<IRecipeBook> book = UnlockedContent<IRecipeBook>()) book->ShowRecipe(dishId);
}

void RecipeBookTab::CheckForNewUnlocks() {
    Ref<IRecipeBook> book = UnlockedContent<IRecipeBook>();
    if (!book || book->IsShowingRecipe() || !RecipeBook::IsIntroduced()) return;
    std::vector<std::string> dishIds = book->DishIdsWithUpdates();
    if (dishIds.empty()) return StopShowingNewUnlocks();
    // Stops without EndReveal, since the new routine takes over the lock and marks the updates
    // when it ends.
    reveal.Stop();
    reveal = StartRoutine(ShowRecipeUpdates(book, std::move(dishIds)));
}

void RecipeBookTab::StopShowingNewUnlocks() {
    // A reveal that ran to its end has already called EndReveal.
    if (reveal.IsEnded()) return;
    reveal.Stop();
    EndReveal();
}

Routine RecipeBookTab::ShowRecipeUpdates(Ref<IRecipeBook> book, std::vector<std::string> dishIds) {
    inputLocker->SetActive(true);
    try {
        // With the default times this waits 1 second. Each dish then takes 3.1 seconds after its
        // scroll, and 1.25 more if its medallion is upgraded.
        co_await Seconds(2 * waitOnAnimationTime);
        for (const std::string& dishId : dishIds) {
            co_await book->ScrollToPanel(dishId);
            book->PlayUnlockAnimations(dishId);
            co_await Seconds(unlockAnimationTime);
            book->ChangeMastery(dishId);
            co_await Seconds(waitOnAnimationTime);
            if (!book->ShouldPlayMedallionUpgrade(dishId)) continue;
            co_await Seconds(timeBetweenSubAndPanelPlaying);
            book->PlayMedallionUpgrade(dishId);
            co_await Seconds(waitOnAnimationTime);
        }
    } catch (const std::exception&) { LogError(std::current_exception(), "the reveal of new recipes"); }
    // Stands after the catch, so that a failed reveal gives the input back too.
    EndReveal();
}

void RecipeBookTab::EndReveal() {
    inputLocker->SetActive(false);
    if (Ref<IRecipeBook> book = Content<IRecipeBook>()) book->MarkAllRecipesForUpdatedMasteryShown();
}

void RecipeBookTab::Describe(Fields& fields) {
    UnlockableTab::Describe(fields);
    fields("inputLocker", inputLocker).Required();
    fields("waitOnAnimationTime", waitOnAnimationTime);
    fields("timeBetweenSubAndPanelPlaying", timeBetweenSubAndPanelPlaying);
    fields("unlockAnimationTime", unlockAnimationTime);
}

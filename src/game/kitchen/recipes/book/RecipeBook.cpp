/*
 * Keeps the list of recipe pairs and the page of a single recipe in the same place, with one of
 * the two active at a time. Events from the recipes, the featured dish and the pictures raise
 * OnRefresh, while RebuildPanels does the refilling when it is called: it orders the pairs, fits
 * the number of rented rows to them and hands each side its recipe. Presses on a panel lead to the
 * recipe's page, the store or a popup. The reveal methods take a dish id, look up the shown pair
 * that holds it and pass the work on to that pair.
 */
#include "RecipeBook.h"

#include "engine/Engine.h"
#include "game/framework/TutorialIdentifiers.h"
#include "game/framework/layout/UIUtils.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/KitchenSignals.h"
#include "game/framework/time/TimeUtils.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"
#include "game/kitchen/recipes/popups/RecipePopups.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/StorePage.h"
#include "game/menu/pages/IMenuPager.h"
#include "game/save/models/events/RecipeEventProgressModel.h"

static RecipeController& Recipes() { return *Project().RecipeController; }

// Not the opposite of IsIntroduced: before the tutorial starts both are false, and without a
// tutorial service the book counts as introduced.
static bool IsBeingIntroduced() {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    return tutorials && tutorials->PlayingTutorial() == TutorialIdentifiers::RecipeBookIntroduction2;
}

bool RecipeBook::IsIntroduced() {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    return !tutorials || tutorials->IsTutorialCompleted(TutorialIdentifiers::RecipeBookIntroduction2);
}

// The handlers for changed content only pass the news on through OnRefresh, so several of them in
// a row cost no rebuilding here. The lambda is there to drop the arguments of OnRecipeUnlocked,
// which OnContentChanged does not take.
void RecipeBook::Created() {
    Recipes().OnRecipeUnlocked.Add(this, [this](const Recipe&, int) { OnContentChanged(); });
    Recipes().OnRecipesLoaded.Add(this, &RecipeBook::OnContentChanged);
    MainMenu().FeaturedDishController->OnFeaturedDishUpdated.Add(this, &RecipeBook::OnContentChanged);
    Engine::Current().pictures.changed.Add(this, &RecipeBook::OnContentChanged);
    featuredPanel->Pressed.Add(this, &RecipeBook::OnFeaturedPressed);
    methodView->GoBack.Add(this, &RecipeBook::ShowRecipeBook);
    // IsShowingRecipe reads this active flag, so the page must start hidden or the back key would
    // be claimed with no recipe open.
    methodView->Object().SetActive(false);
    // Whoever opens the book soon wants its pictures before all else that is downloaded.
    if (Project().ContentSystem)
        pictures.emplace(*Project().ContentSystem, "RecipeBook", std::set{RecipeKind::RecipeBook});
}

static bool IsRecipeBookOpen() {
    Ref<IHomeScreenContext> home = HomeServices::Current().screen;
    return home && home->Pager().CurrentTabType() == TabIconType::RecipeBook;
}

// On the home page, the serving of a dish has this place among the actions.
void RecipeBook::Update(float) {
    // Decided anew at each update, because the open tab can change without a call to this class.
    // Disabled removes the action as well, for the time when no update comes.
    EscapeSystem& backKey = EscapeSystem::Instance();
    CanExecute() ? backKey.Register(this) : backKey.Remove(this);
}

int RecipeBook::UnlockLevel() const { return Recipes().bookUnlockLevel; }
bool RecipeBook::HasReachedUnlockLevel() const { return Project().Player->ReachedLevel() >= UnlockLevel(); }

// ---- The list ----

RecipeContextTransformationData RecipeBook::PlaceOf(const Recipe* recipe, int flags) const {
    // A dish without an entry of its own gets a default-constructed place, so dishTransformations
    // need only name the dishes that differ from it.
    auto dish = std::ranges::find(dishTransformations, recipe ? recipe->dishID : "", &DishTransformations::DishId);
    return dish != dishTransformations.end() ? FindPlace(dish->ContextTransformationData, flags)
                                             : RecipeContextTransformationData();
}

RecipeBookPairController::Side RecipeBook::SideOf(int recipeNumber) const {
    // The recipe may be null when this version does not know the number. The panel then shows
    // itself as coming soon, and its own number becomes 0.
    const Recipe* recipe = Recipes().GetDishByRecipeNumber(recipeNumber);
    return {recipe, PlaceOf(recipe, RecipeContextFlags::RecipeBookPanel)};
}

// Behind all others while it is not shown.
std::size_t RecipeBook::PlaceInList(const RecipePair& pair) const {
    auto firstRecipe = [](auto& shown) { return shown.Item()->Panel(0).RecipeNumber(); };
    return std::ranges::find(pairs, pair.RecipeId1, firstRecipe) - pairs.begin();
}

// The featured dish's pair comes first, then those of which the player has more.  A new player sees the first recipe's.
// While the book is open nothing changes places, so that the reader finds his recipe again.
std::vector<RecipePair> RecipeBook::OrderedPairs() const {
    // A copy, so sorting and erasing below leave the controller's own list as it is.
    std::vector<RecipePair> ordered = Recipes().RecipePairs();
    const bool hasRecipe = Recipes().AllUnlockedRecipesCount() > 0;
    const Recipe* featured = MainMenu().FeaturedDishController->CurrentRecipe();
    // Lower ranks come first. A pair with both recipes unlocked gets -2, with one -1, with none 0;
    // the featured pair's -3 beats them all, and -4 puts the first recipe ahead even of that until
    // the tutorial is completed.
    auto rank = [&](const RecipePair& pair) {
        if (!IsIntroduced() && pair.RecipeId1 == RecipeController::InitialDishNumber) return -4;
        if (featured && (pair.RecipeId1 == featured->recipeNumber || pair.RecipeId2 == featured->recipeNumber))
            return -3;
        return -int(Recipes().HasUnlockedRecipe(pair.RecipeId1)) - int(Recipes().HasUnlockedRecipe(pair.RecipeId2));
    };
    // Has to be stable, so that pairs of equal rank keep the order in which RecipePairs gave them.
    std::ranges::stable_sort(ordered, {}, rank);
    // A second stable sort over the first: shown pairs return to their present places, and those
    // not yet shown all get pairs.size() and so follow in order of rank. With three rows shown, a
    // fourth pair gets place 3 and lands at the end.
    if (IsRecipeBookOpen()) std::ranges::stable_sort(ordered, {}, [this](auto& pair) { return PlaceInList(pair); });
    if (!hasRecipe)
        std::erase_if(ordered, [](auto& pair) { return pair.RecipeId1 != RecipeController::InitialDishNumber; });
    return ordered;
}

// Run by pairPool when it needs another row. The presses are hooked up here and not in
// RebuildPanels, which refills the same rows again and again and would add the handlers each time.
Ref<RecipeBookPairController> RecipeBook::MakePair() {
    Ref<RecipeBookPairController> pair = pairTemplate.Create(*pairRows);
    for (int side : {0, 1}) pair->Panel(side).Pressed.Add(this, &RecipeBook::OnPanelPressed);
    return pair;
}

void RecipeBook::RebuildPanels() {
    const Recipe* featured = MainMenu().FeaturedDishController->CurrentRecipe();
    featuredPanel->Setup(featured, PlaceOf(featured, RecipeContextFlags::RecipeBookFeatured));
    // Must come before the rows are added or removed, as PlaceInList reads the present order from
    // them.
    const std::vector<RecipePair> ordered = OrderedPairs();
    while (pairs.size() > ordered.size()) pairs.pop_back();
    // Rows stay where they are and are given new contents below, so a changed order moves recipes
    // between rows, not the rows themselves.
    while (pairs.size() < ordered.size()) {
        pairs.push_back(pairPool.Rent());
        pairs.back().Item()->Object().SetSiblingIndex(int(pairs.size()) - 1);  // what else the list holds stays below
    }
    for (std::size_t i = 0; i < pairs.size(); ++i)
        pairs[i].Item()->SetupPanels(ordered[i].RecipeNameKey, SideOf(ordered[i].RecipeId1),
                                     SideOf(ordered[i].RecipeId2));
    sponsorPanel->Setup();
    // A rebuild also ends the block on presses that ExplainLock sets.
    isOpeningPopup = false;
    // The list holds still while the introduction plays; the next rebuild after it lets the reader
    // scroll again.
    SetCanScroll(!IsBeingIntroduced());
}

void RecipeBook::SetCanScroll(bool canScroll) { pairScroll->isVertical = canScroll; }

// ---- The page of a recipe ----

void RecipeBook::ShowRecipe(const std::string& dishId) {
    const Recipe* recipe = Recipes().GetRecipeForDishId(dishId);
    if (!recipe) return;
    // Must come before currentRecipeMethodShown is set below, since it empties that field. It also
    // hides the page, so the new recipe is written before the page is shown again.
    ShowRecipeBook();  // reports the one that was open
    methodView->BuildRecipe(*recipe, PlaceOf(recipe, RecipeContextFlags::RecipeBookMethod));
    methodView->Object().SetActive(true);
    panelsView->SetActive(false);
    Engine::Current().sounds.Play("ui/recipeBook_page");
    currentRecipeMethodShown = dishId;
    // The start of the reading time that ShowRecipeBook reports.
    timeRecipeMethodViewGotActivated = TimeUtils::GetUtcMillisNow();
}

void RecipeBook::ShowRecipeBook() {
    methodView->Object().SetActive(false);
    panelsView->SetActive(true);
    // Taking the id out and clearing it in one step makes each visit count once: a second call
    // finds it empty and merely shows the list.
    const std::string dishId = std::exchange(currentRecipeMethodShown, "");
    if (dishId.empty()) return;
    // Subtracted as whole milliseconds and only then turned into a float, which could not hold a
    // full timestamp exactly. 12500 ms become 12.5 seconds.
    const float seconds = float(TimeUtils::GetUtcMillisNow() - timeRecipeMethodViewGotActivated) / 1000;
    Fire(RecipeViewedSignal{
        {.EventName = "recipe_viewed", .Properties = {{"recipe_name", dishId}, {"time_spent", seconds}}}});
    Recipes().AddRecipeViewTime(seconds);
    Player& player = *Project().Player;
    player.TryFireFTUEAnalytic("TutorialRecipeViewed", player.ReachedLevel());
    OnContentChanged();  // its page is no longer new, and what was won meanwhile is revealed
}

// The tab matters too: a recipe's page stays active when the player turns to another tab, and the
// back key must not act on it there.
bool RecipeBook::CanExecute() const { return IsShowingRecipe() && IsRecipeBookOpen(); }

// ---- Presses ----

void RecipeBook::OnPanelPressed(RecipePanelController& panel) {
    // Set while a padlock still shakes, so a second press cannot open a second popup or turn the
    // page beneath the first.
    if (isOpeningPopup) return;
    if (panel.RecipeNumber() == 0)
        OpenStorePage();  // a newer version of the game knows the recipe
    else if (panel.IsLocked())
        StartRoutine(ExplainLock(&panel));
    else
        ShowRecipe(panel.DishId());
}

void RecipeBook::OnFeaturedPressed(RecipePanelController& panel) {
    if (isOpeningPopup) return;
    if (panel.IsLocked())
        OpenChallenge();
    else
        ShowRecipe(panel.DishId());
}

// Holds the panel by Ref, as the routine goes on after the press that started it has returned.
Routine RecipeBook::ExplainLock(Ref<RecipePanelController> panel) {
    isOpeningPopup = true;
    try {
        co_await panel->ShakePadlock();
        // The popup waits for the shake to end. OnPanelPressed has already sorted out panels with
        // the number 0, so this looks up a recipe that was known when the panel was pressed.
        CurrentScene().PopupManager->OpenAbove<RecipeEventUnlockPopup>(
            *Recipes().GetDishByRecipeNumber(panel->RecipeNumber()));
    } catch (const std::exception&) { LogError(std::current_exception(), "the popup of a locked recipe"); }
    // Reached after a failure as well, since the exception is caught above; otherwise the panels
    // would stay deaf to presses until the next rebuild.
    isOpeningPopup = false;
}

void RecipeBook::OpenChallenge() {
    if (IsIntroduced()) Project().Player->Model<RecipeEventProgressModel>()->SetTutorialComplete(true);
    // Both an unset createChallengePopup and one that returns null lead to the inactive popup, so
    // there is a popup to open in either case.
    const auto& createPopup = Project().RecipeController->createChallengePopup;
    Ref<AbstractPopupController> popup = createPopup ? createPopup() : nullptr;
    if (!popup) popup = LoadScreen<RecipeEventInactivePopup>(RecipeEventInactivePopup::PopupPath);
    CurrentScene().PopupManager->Open(popup);
}

void RecipeBook::OpenRecipeInfoPopup() { CurrentScene().PopupManager->OpenInPlaceOfCurrent<RecipeInfoPopup>(); }

// ---- The reveal of new medals ----

Ref<RecipeBookPairController> RecipeBook::FindPair(const std::string& dishId) const {
    // Searches the rows on show, not all recipes, and so gives null for a dish whose pair was left
    // out of the list.
    auto found = std::ranges::find_if(pairs, [&](auto& pair) { return pair.Item()->FindPanel(dishId) != nullptr; });
    return found == pairs.end() ? nullptr : found->Item();
}

std::vector<std::string> RecipeBook::DishIdsWithUpdates() const {
    std::vector<std::string> dishIds = Recipes().GetDishIdsForRecipesWithUpdates();
    // Dishes without a row are dropped, as there would be nothing to scroll to or to animate.
    std::erase_if(dishIds, [this](const std::string& dishId) { return !FindPair(dishId); });
    return dishIds;
}

// Takes the id by value, because a reference could dangle once the routine is suspended.
Routine RecipeBook::ScrollToPanel(std::string dishId) {
    if (auto pair = FindPair(dishId))
        co_await pairScroll->VerticalScrollToAsync(
            UIUtils::GetNormalizedVerticalPositionInScrollRect(*pairScroll, pair->Object(), 0.5f), scrollTime);
}

void RecipeBook::PlayUnlockAnimations(const std::string& dishId) {
    if (auto pair = FindPair(dishId)) pair->CheckBothRecipesForUnlockAnimations();
}

void RecipeBook::ChangeMastery(const std::string& dishId) {
    // FindPanel cannot return null here: FindPair chose this pair because it has a panel for the
    // same dish.
    if (auto pair = FindPair(dishId)) pair->FindPanel(dishId)->ChangeMastery();
}

bool RecipeBook::ShouldPlayMedallionUpgrade(const std::string& dishId) const {
    Ref<RecipeBookPairController> pair = FindPair(dishId);
    return pair && pair->ShouldPlayMedallionUpgrade();
}

void RecipeBook::PlayMedallionUpgrade(const std::string& dishId) {
    if (auto pair = FindPair(dishId)) pair->PlayMedallionUpgrade();
}

void RecipeBook::MarkAllRecipesForUpdatedMasteryShown() { Recipes().MarkAllRecipesForUpdatedMasteryShown(); }

void RecipeBook::Describe(Fields& fields) {
    fields("panelsView", panelsView).Required();
    fields("pairRows", pairRows).Required();
    fields("featuredPanel", featuredPanel).Required();
    fields("methodView", methodView).Required();
    fields("pairScroll", pairScroll).Required();
    fields("sponsorPanel", sponsorPanel).Required();
    fields("pairTemplate", pairTemplate).Required();
    // This and scrollTime are not marked as required: PlaceOf copes with an empty list, and
    // scrollTime starts at 0.6.
    fields("dishTransformations", dishTransformations);
    fields("scrollTime", scrollTime);
    fields.Operation("OpenRecipeInfoPopup", &RecipeBook::OpenRecipeInfoPopup).Required();
}

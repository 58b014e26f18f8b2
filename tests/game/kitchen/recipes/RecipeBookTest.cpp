/*
 * Follows recipes from the win to the page on which they are read. The wins go through the recipe
 * controller, the book is opened on the home screen, and the results are read from its panels,
 * pictures and texts. A second thread is the featured dish, which depends on the clock, the
 * player's level and the wins. Whether a win comes before or after the book is opened matters: an
 * earlier one is revealed on opening, a later one does not disturb the list on the screen.
 */
#include "game/kitchen/recipes/book/RecipeBook.h"

#include "game/framework/time/TimeUtils.h"
#include "game/home/HomeBench.h"
#include "game/home/pages/RecipeBookTab.h"
#include "game/kitchen/recipes/featured/FeaturedDishController.h"
#include "packages/Localisation/LocalisationManager.h"

namespace {
struct RecipeBookBench : HomeBench {
    RecipeController& recipes = *Project().RecipeController;
    // The id has to be that of a listed recipe, as the result of the search is used unchecked. The
    // reference points into the controller's own list, which lets the tests compare addresses.
    const Recipe& Dish(const std::string& id) { return *std::ranges::find(recipes.RecipeList(), id, &Recipe::dishID); }
    // The first win unlocks a recipe at level 0 and each further one adds a level, so two wins of
    // pizza end at level 1.
    void Win(const std::string& dishId, int times = 1) {
        while (times-- > 0) recipes.UnlockOrIncreaseMasteryLevelForRecipe(Dish(dishId));
    }
    // The level is set before the home opens. A failed ASSERT leaves just this function, which has
    // to return void for it, and the calling test goes on.
    void OpenBook() {
        Project().Player->SetLevelToPlay(6);
        OpenIdleHome();
        Press("RecipeTabButton");
        ASSERT_EQ(PageAtRest(), 4);
    }
    // Writes each pair as "left+right" with a space behind it, for example "wellington+pie ", so
    // that the order can be compared as text.
    std::string Panels() {  // the dishes of the list, from its top
        std::string names;
        for (auto& pair : game.engine.Root().GetAll<RecipeBookPairController>())
            names += pair->Panel(0).DishId() + "+" + pair->Panel(1).DishId() + " ";
        return names;
    }
};
}

TEST_F(RecipeBookBench, EachWinEarnsTheNextMedal) {
    std::vector<std::string> heard;
    recipes.OnRecipeUnlocked.Add(
        &recipes, [&](const Recipe& recipe, int level) { heard.push_back(recipe.dishID + fmt::format("{}", level)); });
    EXPECT_EQ(recipes.GetRecipeForDishId("pizza"), &Dish("wellington")) << "without a recipe there is only the first";
    Win("pizza");
    EXPECT_EQ(recipes.GetRecipeForDishId("pizza"), &Dish("pizza"));
    // A dish that does not exist yields null, unlike the known but unwon pizza above, which
    // yielded the first recipe.
    EXPECT_EQ(recipes.GetRecipeForDishId("gruel"), nullptr);
    // One win is level 0: the recipe is there, but bronze is still to be earned.
    EXPECT_EQ(recipes.GetCurrentMedallionImage("pizza"), "");
    EXPECT_EQ(recipes.GetNextMedallionImage("pizza"), "recipe-medal-bronze");
    Win("pizza", 5);
    // Heard as level 3 and not as 0, because the player owns this recipe before any win.
    Win("wellington");
    EXPECT_EQ(heard,
              (std::vector<std::string>{"pizza0", "pizza1", "pizza2", "pizza3", "pizza4", "pizza5", "wellington3"}));
    EXPECT_EQ(recipes.GetCurrentMedallionImage("pizza"), "recipe-medal-platinum");
    EXPECT_EQ(recipes.GetDishIdsForRecipesWithUpdates(), std::vector<std::string>{"pizza"}) << "the first is a gift";
}

TEST_F(RecipeBookBench, TheDishOnTheWorktopComesWithItsChallengeAndFollowsTheClock) {
    Project().Player->SetLevelToPlay(5);
    OpenHome();
    Wait(1);
    EXPECT_FALSE(Find("seasonalFeaturedDish dishPicture"));
    Project().Player->SetLevelToPlay(6);
    OpenHome();
    FeaturedDishController& featured = *MainMenu().FeaturedDishController;
    EXPECT_EQ(featured.CurrentlyShownFeaturedDishId(), "wellington");
    EXPECT_TRUE(WaitFor([&] { return Find("seasonalFeaturedDish dishPicture"); }));
    // A fortnight is 14 days. Comparing with 13 leaves room for the time that has passed since the
    // dish was shown.
    EXPECT_GT(featured.GetTimeUntilNextDish(), 13 * 86400) << "the first dish waits for a fortnight of its own";
    clock.skipped += std::chrono::hours(24 * 15);
    Step();
    EXPECT_GT(featured.GetTimeUntilNextDish(), 13 * 86400) << "and for another, until it is won";
    Win("wellington");
    Step();
    const std::string before = featured.CurrentlyShownFeaturedDishId();
    // Jumps to 5 seconds before the change. One second later the dish must be the same, and after
    // 6 more, 7 in all, it must be another.
    clock.skipped += std::chrono::seconds(featured.GetTimeUntilNextDish() - 5);
    Wait(1);
    EXPECT_EQ(featured.CurrentlyShownFeaturedDishId(), before);
    Wait(6);
    EXPECT_NE(featured.CurrentlyShownFeaturedDishId(), before);
    clock.skipped += std::chrono::hours(24 * 365 * 10);
    Step();
    EXPECT_EQ(featured.CurrentlyShownFeaturedDishId(), "");
    Step();
    EXPECT_FALSE(Find("seasonalFeaturedDish dishPicture"));
    // The whole log is compared, so the complaint may come just once although two steps pass
    // without a dish.
    EXPECT_EQ(logged.Take(), "No dish found\n");

    // A controller of its own whose schedule starts in 60 seconds. Until then the default dish is
    // shown, and the time left counts to the start, not in steps of RepeatTime.
    FeaturedDishController early({.Start = TimeUtils::GetUtcNow() + 60, .RepeatTime = 10, .DefaultDish = "pizza"},
                                 recipes, *Project().Player);
    early.UpdateInMenu();
    EXPECT_EQ(early.CurrentlyShownFeaturedDishId(), "pizza") << "before the schedule begins";
    EXPECT_EQ(early.GetTimeUntilNextDish(), 60);
}

TEST_F(RecipeBookBench, ListsThePairsOfWhichThePlayerHasMoreFirst) {
    OpenBook();
    EXPECT_EQ(Panels(), "wellington+pie ") << "a new player sees the first recipe's pair";
    Win("curry");
    Win("pizza");
    Win("spaghetti");
    EXPECT_TRUE(Panels().starts_with("wellington+pie ")) << "nothing moves below the eyes of a reader";
    Press("HomeTabButton");
    ASSERT_EQ(PageAtRest(), 2);
    const std::string featured = MainMenu().FeaturedDishController->CurrentlyShownFeaturedDishId();
    const std::string panels = Panels();
    // Coming back to the home page has sorted the list. The pair of the featured dish leads, then
    // pizza and spaghetti with two recipes won stand before curry and salad with one.
    EXPECT_TRUE(Split(panels, " ")[0].contains(featured)) << panels;
    EXPECT_LT(panels.find("pizza+spaghetti"), panels.find("curry+salad")) << panels;
}

TEST_F(RecipeBookBench, AWonRecipeIsRevealedAndItsPairGetsTheLowerMedal) {
    // Two wins make level 1 and three make level 2. The pair shows the medal of the lower one, so
    // its medallion is bronze like that of the pizza.
    Win("pizza", 2);
    Win("spaghetti", 3);
    OpenBook();
    Ref<RecipePanelController> pizza = ObjectIdentifier::Find("BaseRecipe_pizza")->Get<RecipePanelController>();
    Ref<SceneObject> padlock = pizza->Object().Find("padlock");
    EXPECT_TRUE(padlock->IsActive());
    // The padlock is still there when the book opens and goes during the reveal. The input locker
    // must be gone as well, or the player could not press anything afterwards.
    EXPECT_TRUE(WaitFor([&] { return !Find("inputLocker")->IsActive() && !padlock->IsActive(); }));
    EXPECT_EQ(pizza->Object().Find("medal")->Get<Image>()->picture, "recipe-medal-bronze");
    EXPECT_EQ(pizza->Object().Parent()->Find("medallion")->Get<Image>()->picture, "recipe-medal-bronze");
    EXPECT_TRUE(recipes.GetDishIdsForRecipesWithUpdates().empty());
}

TEST_F(RecipeBookBench, ALockedRecipeExplainsItselfAndTheBookStaysAlive) {
    OpenBook();
    Ref<RecipeBook> book = game.engine.Root().GetInChildren<RecipeBook>();
    Press("BaseRecipe_pie");
    // True from the press until the popup is there. It has to fall back to false, as the featured
    // recipe is to open another popup later in this test.
    EXPECT_TRUE(book->IsOpeningPopup());
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    EXPECT_EQ(TextOf("RecipeEventUnlockPopup title"), "Chicken Pie");
    EXPECT_FALSE(book->IsOpeningPopup());
    Press("RecipeLockedOkButton");
    EXPECT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    Press("FeaturedRecipeButton");
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    EXPECT_EQ(TextOf("RecipeEventPopup description"), "Collect 5 stars to win this recipe.");
}

TEST_F(RecipeBookBench, APlaceForANewerRecipeLeadsToTheStoreThatHasIt) {
    std::string opened;
    game.engine.addressOpened.Add(&game.engine, [&](const std::string& address) { opened = address; });
    OpenBook();
    Ref<RecipeBookPairController> pair = game.engine.Root().GetInChildren<RecipeBookPairController>();
    // The second place is set up without a recipe, and its press is raised by hand. Some address
    // must then be opened, whichever it is, instead of the popup of a locked recipe.
    pair->SetupPanels("", {&Dish("wellington"), {}}, {nullptr, {}});
    pair->Panel(1).Pressed.Raise(pair->Panel(1));
    EXPECT_NE(opened, "");
    EXPECT_FALSE(CurrentPopup());
}

TEST_F(RecipeBookBench, ARecipeIsReadInGramsOrCups) {
    Win("pizza");
    // With the win marked as shown there is nothing to reveal when the book opens. The recipe
    // still counts as new until it has been read.
    recipes.MarkAllRecipesForUpdatedMasteryShown();
    OpenBook();
    EXPECT_EQ(recipes.GetNumberOfNewRecipes(), 1);
    Press("BaseRecipe_pizza");
    auto line = [&](const char* column, std::size_t index) {
        return Find(column)->Children()[index]->Get<Label>()->Words();
    };
    EXPECT_EQ(line("imperialColumn", 0), "Makes 2 pizzas");
    EXPECT_EQ(line("imperialColumn", 2), "3 cups bread flour");
    EXPECT_EQ(line("metricColumn", 2), "375 g bread flour");
    Wait(0.5f);
    EXPECT_TRUE(Find("imperialColumn")->IsActive() && !Find("metricColumn")->IsActive());
    // Counting starts after the book and the recipe are open, so just two saves are expected: one
    // for the unit and one for leaving the recipe.
    int saves = 0;
    Project().Player->OnStartUpdatingLocalSaveData.Add(&recipes, [&] { ++saves; });
    Press("GramsButton");
    EXPECT_EQ(saves, 1) << "the choice outlives the game";
    EXPECT_TRUE(Find("imperialColumn")->IsActive()) << "it fades out first";
    Wait(0.5f);
    EXPECT_TRUE(!Find("imperialColumn")->IsActive() && Find("metricColumn")->IsActive());
    EXPECT_EQ(Project().Player->Model<PlayerBehaviour>()->PreferredUnit, IngredientUnit::Metric);

    PressBack();
    EXPECT_EQ(saves, 2);
    EXPECT_FALSE(game.engine.Root().GetInChildren<RecipeBook>()->IsShowingRecipe());
    EXPECT_EQ(PageAtRest(), 4) << "the back key leads to the list, not home";
    EXPECT_EQ(recipes.GetNumberOfNewRecipes(), 0);
    // The two waits of half a second make about 1 second of reading, which is added up by the time
    // the recipe is closed.
    EXPECT_GT(Project().Player->Model<RecipeModel>()->TotalTimeSpentViewingRecipes, 0.9f);
}

TEST_F(RecipeBookBench, ShowsTheRecipesOfASaveThatArrivesWhileItIsOpen) {
    OpenBook();
    EXPECT_EQ(Panels(), "wellington+pie ");
    // Written into the model and not won, as a loaded save would do it. FinishSettingNewDataModels
    // then makes the open list show the new pair at once, whereas a win leaves the list as it is.
    Project().Player->Model<RecipeModel>()->UnlockRecipeAtMastery(Dish("pizza").recipeNumber, 1);
    Project().Player->Models.FinishSettingNewDataModels();
    EXPECT_TRUE(Panels().contains("pizza+spaghetti")) << Panels();
}

TEST_F(RecipeBookBench, ArabicStepsBeginOnTheRight) {
    Win("pizza");
    recipes.MarkAllRecipesForUpdatedMasteryShown();
    OpenBook();
    // Changed before the recipe is pressed, so its steps are laid out in Arabic. The number then
    // has the greater x, to the right of the text.
    ServiceManager::Get<LocalisationManager>()->SetCurrentLanguage("ar");
    Press("BaseRecipe_pizza");
    Wait(0.5f);
    SceneObject& step = game.engine.Root().GetInChildren<RecipeStepView>()->Object();
    EXPECT_GT(step.Find("stepNumber")->Position().x, step.Find("stepText")->Position().x);
}

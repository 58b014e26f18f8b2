/*
 * Plays the recipe event on a running game: stars fill the served dish, a full dish is won as a
 * medal, and a missed one can be bought for coins. The fixture wins one recipe and then has the
 * menu choose the dish that the tests ask for through Served(). Some tests talk straight to the
 * event controller, while others press the buttons of its popups and wait for the views to follow.
 * Time passes only as far as a test skips the clock and steps the game, so a change of dish needs
 * both before the menu is updated.
 */
#include "game/progression/recipechallenge/RecipeEventPopup.h"

#include "game/events/EventBench.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/kitchen/recipes/RecipeModel.h"
#include "game/progression/recipechallenge/RecipeEventHUD.h"
#include "game/save/PlayerInventory.h"

namespace {
// A player who has the first recipe.  The kitchen serves another dish, of which they know.
struct RecipeEvent : EventBench {
    // The win comes before the menu update because the choice of dish depends on the recipes the
    // player has: with an empty RecipeModel another dish is served.
    RecipeEvent() {
        Win("wellington");
        MainMenu().FeaturedDishController->UpdateInMenu();
        event.MarkDishAsSeen();
    }
    // The id must be in RecipeList, since the result of the search is dereferenced without a
    // check.
    const Recipe& Dish(const std::string& id) { return *std::ranges::find(recipes.RecipeList(), id, &Recipe::dishID); }
    void Win(const std::string& dishId) { event.WinRecipe(Dish(dishId)); }
    // Gives -1 for a recipe that isn't won yet and 0 for its first medal.
    int Medal(const std::string& dishId) { return recipes.GetMasteryLevelForRecipe(&Dish(dishId)); }
    std::string Served() const { return MainMenu().FeaturedDishController->CurrentlyShownFeaturedDishId(); }
    // The extra second carries the clock past the moment of change instead of right up to it. Step
    // lets the game notice the new time before the menu picks its dish.
    void ServeNextDish() {
        clock.skipped += std::chrono::seconds(MainMenu().FeaturedDishController->GetTimeUntilNextDish() + 1);
        Step();
        MainMenu().FeaturedDishController->UpdateInMenu();
    }
    // Works from any number of stars, as what exceeds the need is cut off.
    void Fill(const std::string& dish) { event.GiveStars(dish, event.GetStarsMaxCountForDish(dish)); }
    // Empties the purse first, so that the balance is exactly the given number whatever the player
    // had before.
    void SetCoins(int coins) {
        IPlayerInventory& inventory = Project().Player->Inventory;
        inventory.TryTake("Coin", inventory.GetQuantity("Coin"));
        inventory.Add("Coin", coins);
    }
    static RecipeEventProgressModel& Progress() { return *Project().Player->Model<RecipeEventProgressModel>(); }

    // Both references are bound before the constructor's body runs, which already uses them
    // through Win.
    RecipeController& recipes = *Project().RecipeController;
    RecipeEventController& event = Made<RecipeEventController>();
};
}

TEST_F(RecipeEvent, EachMedalNeedsMoreStarsThanTheOneBefore) {
    const std::string dish = Served();
    std::vector<int> needed;
    for (int medal = 0; medal < 5; ++medal) {
        needed.push_back(event.GetStarsMaxCountForDish(dish));
        // One star short is the highest count that must not be ready. The three stars that follow
        // are two too many, so they also test the upper limit.
        event.GiveStars(dish, needed.back() - 1);
        EXPECT_FALSE(event.IsReady(dish));
        event.GiveStars(dish, 3);
        EXPECT_EQ(event.GetStarsForDish(dish), needed.back()) << "levels give no more than it needs";
        EXPECT_TRUE(event.IsReady(dish));
        Win(dish);
        event.GiveStars(dish, 3);
        EXPECT_EQ(event.GetStarsForDish(dish), 0) << "it is won for these weeks";
        // Only after this time does the dish take stars again, now for its next medal.
        clock.skipped += std::chrono::hours(24 * 30);
        Step();
    }
    // Looks for a neighbour that isn't larger than the one before: 10, 12, 12 would stop at the
    // first 12. Reaching the end means that the needs rise strictly.
    EXPECT_EQ(std::ranges::adjacent_find(needed, std::greater_equal()), needed.end());
}

TEST_F(RecipeEvent, AFirstRecipeFromAnotherDeviceBringsTheNextDishAtOnce) {
    const std::string next = Served();
    // Takes the recipes out and leaves an empty model behind, so the menu treats the player as one
    // who has won nothing and serves another dish.
    const RecipeModel won = std::exchange(*Project().Player->Model<RecipeModel>(), {});
    MainMenu().FeaturedDishController->UpdateInMenu();
    ASSERT_NE(Served(), next);
    *Project().Player->Model<RecipeModel>() = won;
    // The menu isn't updated by hand here: the arrival of the new models has to change the dish by
    // itself.
    Project().Player->Models.FinishSettingNewDataModels();
    EXPECT_EQ(Served(), next);
}

TEST_F(RecipeEvent, SavesOfOlderVersionsAreConvertedOnce) {
    // Pizza carries a StampCount and salad has none, so only pizza's stars are to be worked out
    // anew.
    Progress().RecipeEventProgressData = {{.DishId = "pizza", .StarsCount = 1, .StampCount = 4},
                                          {.DishId = "salad", .StarsCount = 1}};
    Project().Player->Models.FinishSettingNewDataModels();
    const int needed = event.GetStarsMaxCountForDish("pizza");
    // Four stamps count as four tenths of the need, rounded down: with a need of 25 they become 25
    // * 4 / 10 = 10 stars. The stored single star doesn't add to that.
    EXPECT_EQ(event.GetStarsForDish("pizza"), needed * 4 / 10);
    Win("pizza");
    // A second pass over the same save must not turn the stamps into stars again, which would
    // refill a dish that was just won.
    Project().Player->Models.FinishSettingNewDataModels();
    EXPECT_EQ(event.GetStarsForDish("pizza"), 0);
    event.GiveStars("salad", 2);
    EXPECT_EQ(event.GetStarsForDish("salad"), 3) << "no need was stored";
}

TEST_F(RecipeEvent, StarsOfALevelFlyToTheMedallionWhichThenOpensTheCeremony) {
    const std::string dish = Served();
    // Leaves one star open, so that the win of a single level completes the dish.
    event.GiveStars(dish, event.GetStarsMaxCountForDish(dish) - 1);
    OpenLevel("27");
    Scene().ForceLevelWin(0, true);
    Press("ContinueButton");
    Press("RecipeEventServeButton");
    Press("LiftClocheButton");
    EXPECT_EQ(Medal(dish), -1) << "until the player leaves the ceremony";
    Ref<Button> great;
    ASSERT_TRUE(WaitFor([&] {
        // Searches anew at each poll, as the button may not exist yet, and waits until it can be
        // pressed.
        great = ObjectIdentifier::Find("RecipeGreatButton") ? ObjectIdentifier::Find("RecipeGreatButton")->Get<Button>()
                                                            : nullptr;
        return great && great->Object().IsInteractable();
    }));
    Press("RecipeGreatButton");
    // This is a second way out of the same ceremony. Were it to award the recipe again, the medal
    // would be 1.
    CurrentPopup()->Escape();
    EXPECT_EQ(Medal(dish), 0) << "once, also if the back key is pressed after the button";
    EXPECT_TRUE(WaitFor([] { return !CurrentPopup(); }));
}

TEST_F(RecipeEvent, AnAdvertAddsStarsAndMayFinishTheDish) {
    const std::string dish = Served();
    OpenIdleHome();
    event.GiveStars(dish, event.GetStarsMaxCountForDish(dish) - 1);
    // An advert that isn't watched to its end must give nothing. With one star missing, even a
    // single star given by mistake would make the dish ready.
    watchesAds = false;
    RecipeEventPopup::Open("Test");  // its medallion waits for a download
    Press("RecipeEventAdButton");
    EXPECT_FALSE(event.IsReady(dish));
    watchesAds = true;
    Press("RecipeEventAdButton");
    EXPECT_EQ(event.GetStarsForDish(dish), event.GetStarsMaxCountForDish(dish) - 1 + event.StarsPerAd());
    EXPECT_TRUE(WaitFor([&] { return Find("wonView") && Find("wonView")->IsActive(); }));
    EXPECT_FALSE(Find("RecipeEventPopup closeButton")->IsActive()) << "nobody loses the dish by closing";
}

TEST_F(RecipeEvent, AMissedDishIsOfferedForFewerCoinsTheNearerItWasDone) {
    const std::string dish = Served();
    const int needed = event.GetStarsMaxCountForDish(dish);
    for (auto [quarter, price] : {std::pair{0, 400}, {1, 300}, {2, 200}, {3, 100}}) {
        // Rounds the quarter up and gives only what is missing to it. With a need of 10 the dish
        // stands at 0, 3, 5 and 8 stars in turn, and each quarter takes 100 coins off the full
        // 400.
        event.GiveStars(dish, (needed * quarter + 3) / 4 - event.GetStarsForDish(dish));
        EXPECT_EQ(event.GetCoinsCostForPastDish(Dish(dish)), price) << quarter;
    }
    OpenIdleHome();
    ServeNextDish();
    ASSERT_TRUE(OpensByItself("RecipeEventPopup"));
    // The loop left the dish at three quarters, so it costs 100. One coin less has to lead to the
    // shop and leave the recipe unsold.
    SetCoins(99);
    Press("RecipeEventBuyButton");
    ASSERT_TRUE(OpensByItself("ShopPopup"));
    EXPECT_EQ(Medal(dish), -1);
}

TEST_F(RecipeEvent, ABoughtRecipeIsPaidForOnce) {
    const std::string dish = Served();
    SetCoins(400);
    ASSERT_TRUE(event.BuyRecipe(Dish(dish)));
    EXPECT_EQ(Coins(), 0);
    // Removes the recipe but leaves the coins spent. The next purchase must then succeed with an
    // empty purse, because it is already paid for.
    Project().Player->Model<RecipeModel>()->UnlockedRecipeNumbers.pop_back();  // that save was lost
    ASSERT_TRUE(event.BuyRecipe(Dish(dish)));
    EXPECT_EQ(Medal(dish), 0);
    EXPECT_FALSE(event.BuyRecipe(Dish(dish))) << "the next medal has its own price";
}

TEST_F(RecipeEvent, AfterAMissedDishThePlayerLearnsOfTheNextWhichBeginsWithoutStars) {
    const std::string missed = Served();
    event.GiveStars(missed, 2);
    // Which dish comes next isn't known here, so each other recipe gets seven leftover stars.
    for (const Recipe& recipe : recipes.RecipeList())
        if (recipe.dishID != missed)
            Progress().RecipeEventProgressData.push_back({.DishId = recipe.dishID, .StarsCount = 7});
    OpenIdleHome();
    ServeNextDish();
    const std::string next = Served();
    ASSERT_TRUE(OpensByItself("RecipeEventPopup"));
    EXPECT_TRUE(Find("lostView")->IsActive());
    // Closing the view of the lost dish leads on to the running one, and only the second press
    // below ends the popup.
    Press("CloseButton");
    ASSERT_TRUE(WaitFor([&] { return Find("runningView") && Find("runningView")->IsActive(); }));
    EXPECT_EQ(event.DishToCook(), next);
    EXPECT_EQ(event.GetStarsForDish(next), 0) << "those were from another time";
    Press("CloseButton");
    ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    Wait(1);
    EXPECT_FALSE(CurrentPopup()) << "it tells of each dish once";
}

TEST_F(RecipeEvent, ADishThatIsWonAlreadyIsNotAnnounced) {
    Win(Served());
    ServeNextDish();
    Win(Served());
    OpenIdleHome();
    Wait(1);
    EXPECT_FALSE(CurrentPopup());
    // Opened on request, the popup still has to answer, so an inactive one takes its place.
    RecipeEventPopup::Open("Deeplink");
    EXPECT_TRUE(WaitFor([] { return CurrentPopup() && CurrentPopup()->Object().name == "RecipeEventInactivePopup"; }));
}

TEST_F(RecipeEvent, AFullDishWaitsAlsoWhenTheNextOneIsServed) {
    const std::string dish = Served();
    Fill(dish);
    ServeNextDish();
    OpenIdleHome();
    ASSERT_TRUE(OpensByItself("RecipeEventPopup"));
    EXPECT_TRUE(Find("wonView")->IsActive());
    // The full dish stays the one to cook until its recipe is won, although the menu already
    // serves another.
    EXPECT_EQ(event.DishToCook(), dish) << "a game that is killed now opens it again";
    Press("RecipeEventServeButton");
    Press("LiftClocheButton");
    Press("RecipeGreatButton");
    EXPECT_EQ(Medal(dish), 0);
    ASSERT_TRUE(WaitFor([&] { return Find("runningView") && Find("runningView")->IsActive(); }));
    EXPECT_EQ(event.GetLastDishId(), Served());
    std::string openedFrom;
    // Keeps the Context of the latest signal, which tells what opened the popup after the press
    // below.
    Project().SignalBus->Subscribe<EventInteractionSignal>(
        &event, [&](const EventInteractionSignal& signal) { openedFrom = signal.Context; });
    Press("CloseButton");
    EXPECT_TRUE(WaitFor([&] { return openedFrom == "AutoOpenedAfterStarVFXCompletion"; })) << openedFrom;
}

TEST_F(RecipeEvent, ALevelCooksTheNextDishAlsoBeforeItsPopupWasSeen) {
    // With the first dish won, nothing of it is left to cook, and the level's stars can go to the
    // new one.
    Win(Served());
    ServeNextDish();
    OpenLevel("27");
    Scene().ForceLevelWin(0, true);
    EXPECT_TRUE(WaitFor([&] { return event.GetStarsForDish(Served()) > 0; }));
}

TEST_F(RecipeEvent, ALockedRecipeTellsOnWhichDayItIsWon) {
    // Covers the dish of today, one of a later day, and one that the fixture has won, which needs
    // no text.
    auto textOf = [&](const std::string& dish) { return recipes.tellDayOfRecipe(Dish(dish)); };
    EXPECT_TRUE(WaitFor([&] { return textOf("pancakes") == "Serve today's dish to win this recipe!"; })) << "on Monday";
    EXPECT_EQ(textOf("pizza"), "On Wednesday, serve the dish of the day to win this recipe!");
    EXPECT_EQ(textOf("wellington"), "");
}

/*
 * Tries the scenery behind the home page: how its layers follow a swipe between pages, how
 * decorations are drawn by chance and kept for a time, and how the ceremony of the daily dish ends
 * when it is skipped. The tests open the home screen through the shared bench, act on it by touch
 * or by direct calls, let time pass and read the state of named objects.
 */
#include "HomeBench.h"
#include "engine/Screen.h"
#include "game/home/backdrop/EnvironmentDishController.h"
#include "game/home/backdrop/RandomItemEnabler.h"
#include "game/menu/seasons/SeasonManager.h"

using HomeBackdrop = HomeBench;

TEST_F(HomeBackdrop, SlidesInDepthAndShowsThroughThePageThatComes) {
    OpenIdleHome();
    auto placeOf = [&](const char* name) { return Find(name)->Position().x; };
    float window = placeOf("kitchenBack window"), zorbel = placeOf("zorbel"), dish = placeOf("dishTray");
    // The finger stays down, so the checks see the page halfway. The window moves as far as the
    // tray, the zorbel only nine tenths of that, and the coming page is partly transparent until
    // it rests.
    Drag({900, 1000}, {-400, 0});
    float moved = placeOf("dishTray") - dish;
    EXPECT_LT(moved, -200);
    EXPECT_NEAR(placeOf("kitchenBack window") - window, moved, 0.5f);
    EXPECT_NEAR(placeOf("zorbel") - zorbel, moved * 0.9f, 0.5f);
    EXPECT_LT(Find("teamPage background")->alpha, 1);
    Finger(TouchPhase::Ended, {500, 1000});
    PageAtRest();
    EXPECT_EQ(Find("teamPage background")->alpha, 1);
    Press("HomeTabButton");
    PageAtRest();
    EXPECT_NEAR(placeOf("kitchenBack window"), window, 0.01f);
}

TEST_F(HomeBackdrop, KeepsItsGroupOfDecorationsForItsTime) {
    SeasonManager seasons(game.engine.resources);
    RandomNumberProvider random(7);
    // Builds a new layer on each visit, so a choice that lasts can't come from the component
    // itself. Chances of 0 and 1 make the outcome independent of the random numbers.
    auto visit = [&](float sunChance, std::int64_t now) {
        SceneObject& layer = SceneObject::Create("layer");
        for (auto name : {"never", "always", "sun", "rain"}) SceneObject::Create(name, &layer, false);
        // Begins switched on, to show that an item with no chance is actively switched off.
        layer.Find("never")->SetActive(true);
        auto& items = layer.Add<RandomItemEnabler>();
        items.randomItemList = {{"never", 0}, {"always", 1}};
        items.randomItemGroupList = {{{"sun"}, sunChance, 100, 100}, {{"rain"}, 1 - sunChance, 100, 100}};
        items.SelectItems(random, seasons, now);
        std::string shown;
        for (SceneObject* item : layer.Children()) shown += item->IsActive() ? item->name + " " : "";
        return shown;
    };
    EXPECT_EQ(visit(1, 1000), "always sun ");
    // The sun was drawn at 1000 and holds for 100, so it is still there at 1099 although its
    // chance is now 0. At 1100 its time is over and the rain is drawn.
    EXPECT_EQ(visit(0, 1099), "always sun ");
    EXPECT_EQ(visit(0, 1100), "always rain ");
}

TEST_F(HomeBackdrop, DrawsTheDecorationsOfWhatComesLaterToo) {
    OpenIdleHome();
    SceneObject& dressing = SceneObject::Create("dressing", &HomePage().Object());
    SceneObject::Create("snow", &dressing, false);
    dressing.Add<RandomItemEnabler>().randomItemList = {{"snow", 1}};
    // Nothing here asks for a selection: the step alone must draw for a component that was added
    // after the page had opened.
    Step();
    EXPECT_TRUE(Find("snow")->IsActive());
}

TEST_F(HomeBackdrop, PaysForACompletedDishOnceAndEndsItsCeremonyOnceWheneverItIsSkipped) {
    struct DailyDish : IDailyDish {
        bool IsEventEndCeremonyInProgress() const override { return false; }
        std::string GetJudgementDialogueIdToPlay() const override { return ""; }
        std::string GetDialogueIdToPlay(bool) const override { return ""; }
        void AwardReward() override { heard += "paid "; }
        void OnEventEndCeremonyComplete() override { heard += "ended"; }
        std::string heard;
    } event;
    OpenIdleHome();
    home.dailyDish = &event;
    // The event has to be set on the home before the dish starts, as it receives the payment and
    // the end.
    auto dish = HomePage().Find<EnvironmentDishController>();
    // The times fall at various points of the ceremony, so a skip may come before or after the
    // payment. The last case wasn't completed and must end without being paid.
    for (auto [didComplete, skipAfter] :
         {std::pair(true, 0.0f), {true, 2.0f}, {true, 4.5f}, {true, 5.2f}, {false, 1.0f}}) {
        dish->StartDailyEventDish(didComplete);
        Wait(skipAfter);
        if (skipAfter > 0) {
            EXPECT_EQ(Find("tapToSkip")->alpha, 1);
            PressBack();
        } else
            dish->SkipDish();
        Wait(1.2f);
        EXPECT_FALSE(CurrentPopup());
        EXPECT_EQ(Find("tapToSkip")->alpha, 0);
        // Each word appears once, so skipping neither repeats nor loses a step. Emptying the text
        // readies the event for the next round.
        EXPECT_EQ(std::exchange(event.heard, ""), didComplete ? "paid ended" : "ended") << skipAfter;
        EXPECT_EQ(Find("playMover")->scale, 1);
        EXPECT_FALSE(Find("dishSkipButton")->IsActive());
    }
}

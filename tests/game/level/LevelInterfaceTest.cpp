// What the player sees and presses before a level and in it, with the features around it played by fakes.
#include "LevelNeighbours.h"
#include "engine/Screen.h"
#include "game/RunningGame.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/Match3UIController.h"
#include "game/level/boosts/PreGameBoostButton.h"
#include "game/level/hud/MatchGameEnvironmentProviders.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/level/timeattack/TimeAttackStartPopup.h"
#include "game/menu/topmenu/TopMenuView.h"

namespace {
using ButtonState = BoostButton::ButtonState;
// Tests that start a level directly pass this text on, while those that go through the home screen
// turn it into a number with std::atoi, so it has to stay a plain number.
constexpr auto levelWithAllBoosts = "34";  // and without a lesson

// Notes an opening as "context prefix;" and lays a fake popup over the current one. The popup that
// asked for the shop therefore stays open beneath and can be checked once the fake is gone.
struct Shop : IShop {
    std::string opened;
    void OpenWithContext(const std::string& context, const std::string& prefix) override {
        opened += context + " " + prefix + ";";
        CurrentScene().PopupManager->OpenAbove(AnyPopup());
    }
};

// An empty stage means that the event gives no level number, so the usual title stays. Both fields
// may be changed while a popup is open, to see it react.
struct Events : ILiveEvents {
    std::optional<int> stage;
    bool isFirstTryRunning = true;
    std::optional<int> GetLevelNumber(bool) const override { return stage; }
    bool IsFirstTryCompletionRunning() const override { return isFirstTryRunning; }
};

// Runs the game with a recorder for sounds. A test puts its fakes into the services before it
// opens the level or popup that asks for them.
struct LevelInterface : RunningGame {
    LevelInterface() {
        // The address of shop is the key under which the listener is kept. The members declared
        // further down are already built when this body runs, so the handler may use sounds.
        game.engine.sounds.played.Add(&shop, [this](std::string sound) { sounds.push_back(sound); });
    }
    // Setup comes before the popup is shown. Popups opened earlier are not closed, so several may
    // lie on top of each other within one test.
    Ref<LevelSelectPopup> OpenLevelSelect(LevelSelectPopup::Options options,
                                          const char* path = LevelSelectPopup::PopupPath) {
        auto popup = LoadScreen<LevelSelectPopup>(path);
        popup->Setup(options);
        CurrentScene().PopupManager->OpenAbove(popup);
        return popup;
    }

    // Takes the name of the scene object, such as "boostHammer", and not the name that Press uses,
    // such as "InGameBoostHammer".
    ButtonState StateOf(const std::string& name) { return Find(name)->Get<BoostButton>()->State(); }
    long TimesHeard(const std::string& sound) { return std::ranges::count(sounds, sound); }

    std::vector<std::string> sounds;
    Diary diary;
    Shop shop;
    // Bound once, when the fixture is built. A test that changes the shop in the same services
    // still works on this inventory.
    IPlayerInventory& inventory = *MenuServices::Current().inventory;
};
}

// ---- In a level ----

TEST_F(LevelInterface, DimsAllButTheChosenBoostAndComesBackHoweverFastItIsPressed) {
    OpenLevel(levelWithAllBoosts);
    auto hammer = Find("boostHammer")->Get<InGameBoostButton>();
    // Remembered before anything is darkened, since the board has to return to this very order at
    // the end.
    auto order = Find("match3UI")->order;
    Press("InGameBoostHammer");
    Press("InGameBoostKnife");  // not while another one is chosen
    EXPECT_EQ(Match().selectedInGameBoost, "InGameBoostDamageCell");
    // The dark layer lies between the two: the board is below it and the chosen button above it,
    // so that button alone is compared as standing out.
    EXPECT_LT(Find("match3UI")->order, Find("boostDarkenLayer")->order);
    EXPECT_GT(hammer->Object().order, Find("boostDarkenLayer")->order);

    // The first call puts the hammer away and the second comes with no frame in between. If it
    // counted, the hammer would be chosen again and its state would not be Normal.
    hammer->OnPressed();
    hammer->OnPressed();  // nor while it still sinks back
    EXPECT_EQ(hammer->State(), ButtonState::Normal);
    // The knife is chosen while the hammer's darkness still fades. The end of that older fade must
    // not switch off the darkness that now belongs to the knife, which is what the second of
    // waiting would reveal.
    Press("InGameBoostKnife");  // while the darkness still goes
    Wait(1);
    EXPECT_TRUE(Find("boostDark")->IsActive());
    EXPECT_EQ(TextOf("descriptionPanel titleText"), "Knife");

    ASSERT_TRUE(Tap());
    Wait(1);
    EXPECT_EQ(StateOf("boostKnife"), ButtonState::Normal);
    EXPECT_FALSE(Find("boostDark")->IsActive() || Find("boostDescriptionBg")->IsActive());
    EXPECT_EQ(Find("match3UI")->order, order);
    // One loop for the hammer and one for the knife. The refused press on the knife and the extra
    // one on the hammer must add none.
    EXPECT_EQ(TimesHeard("gameplay/boostButton_shineLoop"), 2);
}

TEST_F(LevelInterface, TakesNoBoostBeforeTheGameHasStartedAndPutsOneAwayForTheBackKey) {
    game.StartLevel(levelWithAllBoosts);
    // The button is polled for because it need not exist yet right after StartLevel.
    ASSERT_TRUE(WaitFor([] { return bool(ObjectIdentifier::Find("InGameBoostHammer")); }));
    auto hammer = ObjectIdentifier::Find("InGameBoostHammer")->Get<Button>();
    // The press follows at the first moment when the scene reports that it is playing, and even
    // then it must choose nothing.
    ASSERT_TRUE(WaitFor([&] { return Scene().IsPlaying(); }));
    hammer->Press();
    EXPECT_EQ(Match().selectedInGameBoost, "");

    Press("InGameBoostHammer");
    EXPECT_EQ(StateOf("boostHammer"), ButtonState::Selected);
    // The first back key is used up by the chosen boost, so no popup may appear. With nothing left
    // to put away, the second one leads to the popup that has the continue button.
    PressBack();
    EXPECT_EQ(StateOf("boostHammer"), ButtonState::Normal);
    EXPECT_EQ(Match().selectedInGameBoost, "");
    EXPECT_FALSE(CurrentPopup());
    PressBack();
    Press("ContinueLevelButton");
}

TEST_F(LevelInterface, LetsRewardsFlyToTheBoostButtons) {
    OpenLevel(levelWithAllBoosts);
    // Pairs the inventory's name of a boost with the object of its button: damage to a column is
    // the peeler, damage to a row the knife. The first pair spells out its type because the braces
    // after it take theirs from it.
    for (auto [item, button] : {std::pair{"InGameBoostDamageCell", "boostHammer"},
                                {"InGameBoostDamageColumn", "boostPeeler"},
                                {"InGameBoostDamageRow", "boostKnife"},
                                {"InGameBoostShuffle", "boostWhisk"}}) {
        auto counter = TopMenuController::GetTopMenu().FindView(item);
        ASSERT_TRUE(counter) << item;
        // Effects for the item's counter in the top menu have to end at the button in the level,
        // so both positions must be equal.
        EXPECT_EQ(counter->VfxTarget(), Find(button)->Position());
    }
}

TEST_F(LevelInterface, GivesBoostsThatTheLevelHasWithoutLimit) {
    OpenLevel(levelWithAllBoosts);
    // Three peelers are taken away before the unlimited mode is set, and the boost can still be
    // chosen afterwards. The knife, for which the mode says nothing, must show no sign of being
    // unlimited.
    inventory.TryTake("InGameBoostDamageColumn", 3);
    Scene().Interface().SetUnlimitedBoosts({.mode = {.hasUnlimitedPeelers = true}});
    EXPECT_TRUE(Find("boostPeeler unlimitedImage")->IsActive());
    EXPECT_FALSE(Find("boostKnife unlimitedImage")->IsActive());
    Press("InGameBoostPeeler");
    EXPECT_EQ(Match().selectedInGameBoost, "InGameBoostDamageColumn");
}

TEST_F(LevelInterface, RunsTheClockFromTheFirstPlateAlsoBehindAPopup) {
    OpenLevel("23");
    // A reference to the condition of the running level, so later readings show the time as it
    // then is.
    LossCondition& clock = Match().level.lossCondition;
    EXPECT_EQ(clock.TimeRemaining(), clock.StartingTime);
    EXPECT_TRUE(Find("environment pineapple"));
    Wait(1);
    Press("OptionsButton");
    Duration left = clock.TimeRemaining();
    EXPECT_LT(left, clock.StartingTime);
    Wait(1);
    EXPECT_LT(clock.TimeRemaining(), left);
    Press("CloseButton");

    // The call takes a difference, so what is left minus 10.5 s sets the clock to 10.5 s. Two more
    // seconds bring it to about 8.5 s, and on that way the urgent sound may be heard once, not
    // once a second.
    clock.DecrementRemainingTime(clock.TimeRemaining() - 10500ms);
    Wait(2);
    EXPECT_EQ(TimesHeard("gameplay/time_remaining_urgent"), 1);
    Scene().Interface().HaltGameCountdown();
    for (auto [time, shown] : {std::pair{3000ms, "4"}, {2200ms, "3"}, {2000ms, "2"}}) {
        // Again a difference: with 3000 ms left, a wanted 2200 ms means taking off 800 ms. The
        // step afterwards lets the text follow.
        clock.DecrementRemainingTime(clock.TimeRemaining() - time);
        Step();
        EXPECT_EQ(TextOf("secondsRemainingText"), shown);
    }
}

TEST_F(LevelInterface, IsDressedByTheSideMap) {
    FakeSideMap sideMap(diary, ReadLevelFile("data/Match/Data/Levels/Salad.json"));
    // One picture is named and the other fields keep their defaults. That is why the bottom panel
    // changes below while the objective window still shows "hud".
    sideMap.proxy = {.LevelBottomPanelImageRel = "alps-bottom"};
    sideMap.environment = "Alps";
    LevelServices::Current().sideMap = &sideMap;
    FakeHub hub(diary);
    // The hub has to report the side map as the current progression, besides the side map itself
    // being in the services. All of this is in place before the level opens.
    hub.progression = GameProgressionMode::SideMap;
    LevelServices::Current().metaGame = &hub.handler;
    game.engine.Mount("tests/game/level/data");
    OpenLevel("30");  // a very hard one, were it played
    EXPECT_TRUE(Find("environment alps"));
    EXPECT_TRUE(Find("sideMapSign")->IsActive());
    EXPECT_EQ(Find("boostWindow")->Get<Image>()->picture, "alps-bottom");
    EXPECT_EQ(Find("objectiveWindowBg")->Get<Image>()->picture, "hud");

    // A name with a path in it must yield no environment, although plain "Alps" worked above.
    sideMap.environment = "../SideMap/Alps";
    EXPECT_FALSE(SideMapEnvironmentProvider(&sideMap).LoadEnvironment());
}

// ---- Before a level ----

TEST_F(LevelInterface, NamesTheLevelByTheWayInWhichItIsPlayed) {
    OpenHome();
    // Searches within the given popup. Those opened before it are still there and have titles too,
    // so a search of the whole scene might find the wrong one.
    auto titleOf = [](Ref<LevelSelectPopup> popup) { return popup->Object().Find("title")->Get<Label>()->Words(); };
    // An early level and a later hard one: with 2 there is no sign-in panel and the plain
    // background, with 15 there is the panel and the hard background.
    for (int level : {2, 15}) {
        LevelServices::Current().levels.SetLevelIndex(level);
        auto popup = OpenLevelSelect({});
        EXPECT_EQ(titleOf(popup), fmt::format("Level {}", level));
        EXPECT_EQ(popup->Object().Find("signInPanel")->IsActive(), level == 15);
        EXPECT_EQ(popup->Object().Find("Background")->Get<Image>()->picture, level == 15 ? "panel-hard" : "panel");
    }
    // The index is still 15 from the loop, but without the localised name the title is the name of
    // the level's data.
    EXPECT_EQ(titleOf(OpenLevelSelect({.getLocalisedName = false})), "Match/Data/Levels/Hourglass");
    Events events;
    events.stage = 41;
    LevelServices::Current().events = &events;
    EXPECT_EQ(titleOf(OpenLevelSelect({})), "Stage 41");
    // The event with stage 41 stays in the services, yet the side map decides the title. Its index
    // is 6 and counts from zero, hence "Stage 7".
    FakeSideMap sideMap(diary, ReadLevelFile("data/Match/Data/Levels/Picnic.json"));
    LevelServices::Current().sideMap = &sideMap;
    EXPECT_EQ(titleOf(OpenLevelSelect({}, LevelSelectPopup::SideMapPopupPath)), "Stage 7");
}

TEST_F(LevelInterface, LeavesNoButtonBelowABarAtTheBottom) {
    OpenHome();
    struct {
        const char *popup, *button, *bar;
        std::vector<std::string> rows;  // that are not always there
    } cases[] = {
        {"LevelCompletePopup", "continueButton", "signInCard", {}},
        {"LevelCompletePopup", "continueButton", "giveawayProgressBarView", {}},
        {"LevelLostPopup", "retryButton", "signInCard", {"attemptPanelContainer"}},
        {"LevelSelectPopup", "playButton", "signInCard", {"attemptPanelContainer", "giveawayProgressBarView"}},
    };
    for (const auto& [path, button, bar, rows] : cases) {
        // Loaded as a bare object and not through the popup manager, so it is destroyed by hand
        // before the next case.
        Ref<SceneObject> popup = LoadObject(std::string("Prefabs/UI/Popups/") + path);
        // The optional rows are switched on to make the popup as full as it can get, which is when
        // the button is pushed furthest down.
        for (const std::string& row : rows) popup->Find(row)->SetActive(true);
        popup->Find("DecorationReference")->Children().back()->SetActive(true);
        Wait(1);  // offline there is nothing to sign in to, so the card has gone
        // Switched on after the wait, because a card shown earlier would have hidden itself again.
        // The step then lets the layout settle before the bounds are read.
        popup->Find(bar)->SetActive(true);
        Step();
        const Rect above = popup->Find(button)->Bounds(), below = popup->Find(bar)->Bounds();
        // No shared area is allowed, though edges may touch.
        EXPECT_EQ(above.Intersection(below).Area(), 0) << path << ", " << bar;
        popup->Destroy();
    }
}

TEST_F(LevelInterface, LetsNewPlayersOnlyGoOnAndDropsAnEventThatEnds) {
    OpenHome();
    Events events;
    LevelServices::Current().events = &events;
    auto popup = OpenLevelSelect({.showCloseButton = false});
    // Without a close button the back key must not close the popup either. The assertion after the
    // wait also guards the checks below, which need it to be alive.
    popup->Escape();
    Wait(1.1f);
    ASSERT_TRUE(popup);
    EXPECT_TRUE(Find("attemptPanelContainer")->IsActive());
    // The event ends while the popup is open. A little over a second must be enough for the popup
    // to notice and hide the row without being opened again.
    events.isFirstTryRunning = false;
    Wait(1.1f);
    EXPECT_FALSE(Find("attemptPanelContainer")->IsActive());
}

TEST_F(LevelInterface, ChoosesABoostWithoutLimitForAsLongAsItLasts) {
    Project().Player->SetLevelToPlay(std::atoi(levelWithAllBoosts));
    OpenHome();
    LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    // The quantity of an infinite boost is the time in UTC seconds at which it ends, here 600
    // seconds from now, and not a number of pieces.
    inventory.Add("InfinitePreGameColorBomb", int(TimeUtils::GetUtcNow()) + 600);
    // The area bomb was chosen as an infinite boost but the inventory holds no time for it, so it
    // must drop out of both sets. The line bomb is an ordinary choice and has to stay.
    levels.SelectedPreGameBoosts = {"PreGameBoostLineBomb", "PreGameBoostAreaBomb"};
    levels.ActiveInfinitePreGameBoosts = {"PreGameBoostAreaBomb"};  // has run out since
    Press("PlayButton");
    Press("PreGameBoostChilli");
    EXPECT_EQ(StateOf("boostChilli"), ButtonState::InfiniteSelected);
    EXPECT_TRUE(Find("boostChilli infiniteBoostTooltip")->IsActive());
    EXPECT_EQ(levels.SelectedPreGameBoosts, (std::set<std::string>{"PreGameBoostLineBomb", "PreGameBoostColorBomb"}));
    EXPECT_EQ(levels.ActiveInfinitePreGameBoosts, std::set<std::string>{"PreGameBoostColorBomb"});

    // One second past the end. The popup must drop the colour bomb by itself and leave the line
    // bomb chosen.
    TimeUtils::SetDebugTimeOffset(601);
    Wait(1.1f);
    EXPECT_EQ(StateOf("boostChilli"), ButtonState::Normal);
    EXPECT_EQ(levels.SelectedPreGameBoosts, std::set<std::string>{"PreGameBoostLineBomb"});
    EXPECT_TRUE(levels.ActiveInfinitePreGameBoosts.empty());

    // Adds to the old end, which makes it 1200 seconds from the start. With the clock moved on by
    // 601, about 599 are left, and the boost must be chosen again at once, without a press or a
    // wait.
    inventory.Add("InfinitePreGameColorBomb", 600);  // bought in the shop above the popup
    EXPECT_EQ(StateOf("boostChilli"), ButtonState::InfiniteSelected);
    EXPECT_TRUE(levels.SelectedPreGameBoosts.contains("PreGameBoostColorBomb"));
}

TEST_F(LevelInterface, SendsThoseWithTooFewCoinsToTheShopAndChoosesWhatTheyBringBack) {
    Project().Player->SetLevelToPlay(std::atoi(levelWithAllBoosts));
    OpenHome();
    MenuServices::Current().shop = &shop;
    // Takes all but 1198 coins, which has to be too few for the purchase below.
    inventory.TryTake("Coin", inventory.GetQuantity("Coin") - 1198);
    inventory.TryTake("PreGameBoostColorBomb", 3);
    Press("PlayButton");
    Press("PreGameBoostChilli");
    // A second press straight on the button must not bring up another popup, so the count stays at
    // one.
    Find("boostChilli")->Get<PreGameBoostButton>()->OnPressed();
    EXPECT_EQ(CurrentScene().PopupManager->CurrentPopupQueueCount(), 1);
    Press("CoinsButton");  // of the home screen, above the popups
    Press("RetryButton");  // leaves the fake shop
    Press("BuyBoostButton");
    // Both ways into the shop, the coins button and the failed purchase, must give the same
    // context. The failed purchase costs nothing.
    EXPECT_EQ(shop.opened, "buy_boosts_out_of_coins Boosts;buy_boosts_out_of_coins Boosts;");
    EXPECT_EQ(inventory.GetQuantity("Coin"), 1198);

    shop.OnItemPurchased.Raise();  // something else
    EXPECT_TRUE(Find("buyButton"));
    // The boost is put into the inventory before the signal, because the popup looks there to tell
    // this purchase from the earlier, unrelated one. It then closes and the boost is chosen.
    inventory.Add("PreGameBoostColorBomb", 1);
    shop.OnItemPurchased.Raise();
    EXPECT_FALSE(Find("buyButton"));
    EXPECT_EQ(StateOf("boostChilli"), ButtonState::Selected);
    // The coins were lifted above the popups while these were open and must be back at order zero.
    EXPECT_FALSE(Find("coins")->order);
}

TEST_F(LevelInterface, InvitesToAMiniGameWithItsBestPrize) {
    OpenHome();
    struct Case {
        ObjectiveType goal;
        RewardPayout prize;
        const char *label, *shown, *amount, *button, *heard;
    };
    // The goal decides the label and the prize decides the field: 7200 seconds of lives appear as
    // "2h" in the time text, 250 coins as "x250" in the quantity text.
    for (auto& each : {
             Case{ObjectiveType::TimeAttackScore,
                  {"InfiniteLives", 7200},
                  "Top prize",
                  "timeText",
                  "2h",
                  "MinigameStartButton",
                  "start grill"},
             Case{ObjectiveType::RemoveEntities,
                  {"Coin", 250},
                  "Reward",
                  "quantityText",
                  "x250",
                  "MinigameSkipButton",
                  "skip grill"},
         }) {
        std::string heard;
        auto popup = LoadScreen<TimeAttackStartPopup>(TimeAttackStartPopup::PopupPath);
        // The heart comes first and must not be shown, since the popup presents the last reward.
        // Both callbacks write to heard, which lives until the end of this pass.
        popup->Setup(
            {.LevelId = "grill",
             .Rewards = {{"Heart", 1}, each.prize},
             .StartPopupHeraldPrefab = "Prefabs/UI/MiniGame_TimeAttack/BurgerHerald"},
            {.objectives = {{.type = each.goal}}}, [&](auto&, auto& game) { heard = "start " + game.LevelId; },
            [&](auto&, auto& game) { heard = "skip " + game.LevelId; });
        CurrentScene().PopupManager->Open(popup);
        Press(each.button);
        EXPECT_EQ(heard, each.heard);
        EXPECT_EQ(TextOf("rewardLabelText"), each.label);
        EXPECT_TRUE(Find(each.shown)->IsActive());
        EXPECT_EQ(TextOf(each.shown), each.amount);
        // Pressing a button leaves the popup open, so its texts could still be read. It is closed
        // here to keep the next pass from finding them.
        popup->Close(true);
    }
}

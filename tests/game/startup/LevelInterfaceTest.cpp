// What the player sees and presses before a level and in it, with the features round it played by fakes.
#include "engine/Screen.h"
#include "game/Bot.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/Match3UIController.h"
#include "game/level/boosts/PreGameBoostButton.h"
#include "game/level/hud/MatchGameEnvironmentProviders.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/level/timeattack/TimeAttackSkipConfirmationPopup.h"
#include "game/level/timeattack/TimeAttackStartPopup.h"
#include "game/menu/IGiftInbox.h"
#include "game/menu/IHomeScreen.h"
#include "game/menu/IKitchenCash.h"
#include "game/menu/topmenu/TopMenuView.h"

#include <gtest/gtest.h>

namespace {
using ButtonState = BoostButton::ButtonState;

// Stands for any popup that a fake has to open or return. MinigameSkipCancelButton leaves it
// again.
Ref<AbstractPopupController> AnyPopup() {
    return LoadScreen<TimeAttackSkipConfirmationPopup>(TimeAttackSkipConfirmationPopup::PopupPath);
}

// Writes each opening down as "context prefix;", so one string shows how often and from where the
// shop was opened, and puts a popup on the screen in its place.
struct Shop : IShop {
    std::string opened;
    void OpenWithContext(const std::string& context, const std::string& prefix) override {
        opened += context + " " + prefix + ";";
        CurrentScene().PopupManager->LaunchPopup(AnyPopup(), true);
    }
};

struct OnSideMap : IMetaGame {
    GameProgressionMode CurrentProgression() const override { return GameProgressionMode::SideMap; }
};

// Only the level and the dress are its own: Lives() hands out the ordinary lives. Its index of 6
// counts from zero and is shown as 7.
struct SideMap : ISideMapEvent {
    RawLevelData level = ReadLevelFile("data/Match/Data/Levels/Picnic.json");
    SideMapEventComponentProxy proxy = {.LevelBottomPanelImageRel = "alps-bottom"};
    std::string environment = "Alps";

    bool IsActive() const override { return true; }
    bool IsPlayingSideMap() const override { return true; }
    int CurrentLevelIndex() const override { return 6; }
    int LevelCount() const override { return 10; }
    const RawLevelData& LevelData() const override { return level; }
    void UpdateLevelConfigurationData() override {}
    IPlayerLivesController& Lives() override { return *LevelServices::Current().lives; }
    const SideMapEventComponentProxy* ComponentProxy() const override { return &proxy; }
    std::optional<std::string> TryGetEnvironmentForCurrentLevel() const override { return environment; }
};

struct Events : ILiveEvents {
    std::optional<int> stage;
    bool isFirstTryRunning = true;
    std::optional<int> GetLevelNumber(bool) const override { return stage; }
    bool IsFirstTryCompletionRunning() const override { return isFirstTryRunning; }
};

struct Home : IHomeScreen {
    bool isReady = false;
    bool IsBusyExcludingRecipeBook() const override { return false; }
    bool BootFlowCompleted() const override { return isReady; }
};

struct Gifts : IGiftInbox {
    int count = 0;
    int GiftCount() const override { return count; }
    Ref<AbstractPopupController> CreateLivesInboxPopup() override { return AnyPopup(); }
};

struct Kitchen : IKitchenCash {
    int GetCurrentCash() const override { return 1500; }
    int GetCollectedQuantityPreviousLevel() const override { return 200; }
    Ref<AbstractPopupController> CreateEarnCurrencyPopup() override { return AnyPopup(); }
};

// Opens the home screen or a level through a bot and looks at its objects by name: what they show,
// whether they are active and how they are layered. Fakes for the features around the level go
// into LevelServices, some before the screen is opened and some after it. What changes with time,
// such as a fade, a clock or an offer that runs out, is seen only after a Wait or a Step, while
// two direct calls of OnPressed() leave no time between them.
struct LevelInterface : testing::Test {
    LevelInterface() {
        bot.game.engine.sounds.played.Add(&shop, [this](std::string sound) { sounds.push_back(sound); });
    }
    void Wait(float seconds) {
        bot.WaitFor([] { return false; }, seconds);
    }
    void OpenHome() {
        bot.game.Start();
        Wait(3);
    }
    void OpenLevel(const std::string& level) {
        bot.game.StartLevel(level);
        ASSERT_TRUE(bot.WaitFor([&] { return bot.IsSettled(); }));
    }
    Ref<LevelSelectPopup> OpenLevelSelect(LevelSelectPopup::Options options,
                                          const char* path = LevelSelectPopup::PopupPath) {
        auto popup = LoadScreen<LevelSelectPopup>(path);
        popup->Setup(options);
        CurrentScene().PopupManager->LaunchPopup(popup, true);
        return popup;
    }

    // "boostBomb quantityText": one below the other.
    Ref<SceneObject> Find(const std::string& names, Ref<SceneObject> below = nullptr) {
        auto blank = names.find(' ');
        auto found = (below ? *below : bot.game.engine.Root()).Find(names.substr(0, blank));
        return blank == names.npos ? found : Find(names.substr(blank + 1), found);
    }
    std::string WordsOf(const std::string& names) { return Find(names)->Get<Label>()->Words(); }
    ButtonState StateOf(const std::string& name) { return Find(name)->Get<BoostButton>()->State(); }
    long TimesHeard(const std::string& sound) { return std::ranges::count(sounds, sound); }

    // Filled by the listener from the constructor. It stands before the bot and so outlives it,
    // should the game still play a sound while it shuts down.
    std::vector<std::string> sounds;
    Bot bot;
    Shop shop;
    IPlayerInventory& inventory = *LevelServices::Current().inventory;
};
}

// ---- In a level ----

TEST_F(LevelInterface, DimsAllButTheChosenBoostAndComesBackHoweverFastItIsPressed) {
    OpenLevel("2");
    auto hammer = Find("boostHammer")->Get<InGameBoostButton>();
    // Remembered because choosing a boost moves the board's interface behind the dark layer, from
    // where it has to come back to this order.
    auto order = Find("match3UI")->order;
    bot.Press("InGameBoostHammer");
    bot.Press("InGameBoostKnife");  // not while another one is chosen
    EXPECT_EQ(bot.Match().SelectedInGameBoost, "InGameBoostDamageCell");
    EXPECT_LT(Find("match3UI")->order, Find("boostDarkenLayer")->order);
    EXPECT_GT(hammer->Object().order, Find("boostDarkenLayer")->order);

    // The first press gives the hammer up, the second comes before it is back in its place and is
    // ignored; otherwise the hammer would be chosen again.
    hammer->OnPressed();
    hammer->OnPressed();  // nor while it still sinks back
    EXPECT_EQ(hammer->State(), ButtonState::Normal);
    bot.Press("InGameBoostKnife");  // while the darkness still goes
    // By now the fade begun by the hammer has ended, and it must not have switched off the
    // darkness that the knife needs.
    Wait(1);
    EXPECT_TRUE(Find("boostDark")->IsActive());
    EXPECT_EQ(WordsOf("descriptionPanel titleText"), "Knife");

    ASSERT_TRUE(bot.Tap());
    Wait(1);
    EXPECT_EQ(StateOf("boostKnife"), ButtonState::Normal);
    EXPECT_FALSE(Find("boostDark")->IsActive() || Find("boostDescriptionBg")->IsActive());
    EXPECT_EQ(Find("match3UI")->order, order);
    // Once for the hammer and once for the knife: the ignored presses made no sound.
    EXPECT_EQ(TimesHeard("gameplay/boostButton_shineLoop"), 2);
}

TEST_F(LevelInterface, GivesBoostsThatTheLevelHasWithoutLimit) {
    OpenLevel("2");
    // The peeler's item is InGameBoostDamageColumn. It is taken from the stock so that the press
    // below has to rely on the level's own peelers.
    inventory.TryTake("InGameBoostDamageColumn", 1);
    bot.Scene().Interface().SetUnlimitedBoosts({.mode = {.hasUnlimitedPeelers = true}});
    EXPECT_TRUE(Find("boostPeeler unlimitedImage")->IsActive());
    EXPECT_FALSE(Find("boostKnife unlimitedImage")->IsActive());
    bot.Press("InGameBoostPeeler");
    EXPECT_EQ(bot.Match().SelectedInGameBoost, "InGameBoostDamageColumn");
}

TEST_F(LevelInterface, RunsTheClockFromTheFirstPlateButNotBehindAPopup) {
    OpenLevel("23");
    LossCondition& clock = bot.Match().level.lossCondition;
    EXPECT_EQ(clock.TimeRemaining(), clock.StartingTime);
    EXPECT_TRUE(Find("environment pineapple"));
    Wait(1);
    bot.Press("OptionsButton");
    Duration left = clock.TimeRemaining();
    EXPECT_LT(left, clock.StartingTime);
    Wait(1);
    EXPECT_EQ(clock.TimeRemaining(), left);
    bot.Press("CloseButton");

    // Leaves 10.5 seconds, and about 8.5 after the wait. The urgent sound starts once on the way
    // and is not started again with each second.
    clock.DecrementRemainingTime(clock.TimeRemaining() - 10500ms);
    Wait(2);
    EXPECT_EQ(TimesHeard("gameplay/time_remaining_urgent"), 1);
    bot.Scene().Interface().HaltGameCountdown();
    for (auto [time, shown] : {std::pair{3000ms, "4"}, {2200ms, "3"}, {2000ms, "2"}}) {
        clock.DecrementRemainingTime(clock.TimeRemaining() - time);
        bot.Step();
        EXPECT_EQ(WordsOf("secondsRemainingText"), shown);
    }
}

TEST_F(LevelInterface, IsDressedByTheSideMap) {
    SideMap sideMap;
    LevelServices::Current().sideMap = &sideMap;
    OnSideMap hub;
    LevelServices::Current().metaGame = &hub;
    bot.game.engine.Mount("tests/game/level/data");
    OpenLevel("30");  // a very hard one, were it played
    EXPECT_TRUE(Find("environment alps"));
    EXPECT_TRUE(Find("sideMapSign")->IsActive());
    EXPECT_EQ(Find("boostWindow")->Get<Image>()->picture, "alps-bottom");
    // The ordinary picture: the difficulty of level 30 does not show, because the side map's level
    // is played in its place.
    EXPECT_EQ(Find("objectiveWindowBg")->Get<Image>()->picture, "hud");

    sideMap.environment = "../SideMap/Alps";
    EXPECT_FALSE(SideMapEnvironmentProvider(&sideMap).LoadEnvironment());
}

// ---- Before a level ----

TEST_F(LevelInterface, NamesTheLevelByTheWayInWhichItIsPlayed) {
    OpenHome();
    auto titleOf = [](Ref<LevelSelectPopup> popup) { return popup->Object().Find("title")->Get<Label>()->Words(); };
    for (int level : {2, 15}) {
        LevelServices::Current().levels.SetLevelIndex(level);
        auto popup = OpenLevelSelect({});
        EXPECT_EQ(titleOf(popup), fmt::format("Level {}", level));
        EXPECT_EQ(popup->Object().Find("signInPanel")->IsActive(), level == 15);
        EXPECT_EQ(popup->Object().Find("Background")->Get<Image>()->picture, level == 15 ? "panel-hard" : "panel");
    }
    // The index is still 15 from the loop; without the localised name, the title is the path of
    // that level.
    EXPECT_EQ(titleOf(OpenLevelSelect({.getLocalisedName = false})), "Match/Data/Levels/Hourglass");
    Events events;
    events.stage = 41;
    LevelServices::Current().events = &events;
    EXPECT_EQ(titleOf(OpenLevelSelect({})), "Stage 41");
    SideMap sideMap;
    LevelServices::Current().sideMap = &sideMap;
    // The events still say 41, but on the side map its own index counts: 6 from zero is Stage 7.
    EXPECT_EQ(titleOf(OpenLevelSelect({}, LevelSelectPopup::SideMapPopupPath)), "Stage 7");
}

TEST_F(LevelInterface, LetsNewPlayersOnlyGoOnAndDropsAnEventThatEnds) {
    OpenHome();
    Events events;
    LevelServices::Current().events = &events;
    auto popup = OpenLevelSelect({.showCloseButton = false});
    // Without a close button, Escape must not close it either; if it did, the Ref checked below
    // would be empty.
    popup->Escape();
    Wait(1.1f);
    ASSERT_TRUE(popup);
    EXPECT_TRUE(Find("attemptPanelContainer")->IsActive());
    // Nothing is raised here: the popup has to look again by itself, which it does within the 1.1
    // seconds.
    events.isFirstTryRunning = false;
    Wait(1.1f);
    EXPECT_FALSE(Find("attemptPanelContainer")->IsActive());
}

TEST_F(LevelInterface, ChoosesABoostWithoutLimitForAsLongAsItLasts) {
    OpenHome();
    LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    // The quantity of an endless boost is the moment at which it ends, in seconds of UTC: here 600
    // seconds from now.
    inventory.Add("InfinitePreGameColorBomb", int(TimeUtils::GetUtcNow()) + 600);
    levels.SelectedPreGameBoosts = {"PreGameBoostLineBomb", "PreGameBoostAreaBomb"};
    // PreGameBoostAreaBomb counts as chosen from an endless stock. As that is gone, it has to be
    // dropped from both sets, while PreGameBoostLineBomb stays.
    levels.ActiveInfinitePreGameBoosts = {"PreGameBoostAreaBomb"};  // has run out since
    bot.Press("PlayButton");
    bot.Press("PreGameBoostChilli");
    EXPECT_EQ(StateOf("boostChilli"), ButtonState::InfiniteSelected);
    EXPECT_TRUE(Find("boostChilli infiniteBoostTooltip")->IsActive());
    EXPECT_EQ(levels.SelectedPreGameBoosts, (std::set<std::string>{"PreGameBoostLineBomb", "PreGameBoostColorBomb"}));
    EXPECT_EQ(levels.ActiveInfinitePreGameBoosts, std::set<std::string>{"PreGameBoostColorBomb"});

    // One second past the 600 above, so the boost has ended. Only the choice that relied on it
    // goes; PreGameBoostLineBomb, which is not endless, stays chosen.
    TimeUtils::SetDebugTimeOffset(601);
    Wait(1.1f);
    EXPECT_EQ(StateOf("boostChilli"), ButtonState::Normal);
    EXPECT_EQ(levels.SelectedPreGameBoosts, std::set<std::string>{"PreGameBoostLineBomb"});
    EXPECT_TRUE(levels.ActiveInfinitePreGameBoosts.empty());
}

TEST_F(LevelInterface, SendsThoseWithTooFewCoinsToTheShopAndChoosesWhatTheyBringBack) {
    OpenHome();
    LevelServices::Current().shop = &shop;
    // Leaves exactly 1198 coins however many there were: of 12,450, it takes 11,252. That is too
    // few for the boost, and the same amount further down shows that nothing was paid.
    inventory.TryTake("Coin", inventory.GetQuantity("Coin") - 1198);
    bot.Press("PlayButton");
    bot.Press("PreGameBoostChilli");
    Find("boostChilli")->Get<PreGameBoostButton>()->OnPressed();
    EXPECT_EQ(CurrentScene().PopupManager->CurrentPopupQueueCount(), 1);
    bot.Press("CoinsButton");               // of the home screen, above the popups
    bot.Press("MinigameSkipCancelButton");  // leaves the fake shop
    bot.Press("BuyBoostButton");
    // Both ways lead to the same entry: while the boost is on offer, even the coin counter names
    // it as the reason, not the home screen.
    EXPECT_EQ(shop.opened, "buy_boosts_out_of_coins Boosts;buy_boosts_out_of_coins Boosts;");
    EXPECT_EQ(inventory.GetQuantity("Coin"), 1198);

    shop.OnItemPurchased.Raise();  // something else
    EXPECT_TRUE(Find("buyButton"));
    // The popup goes by what the inventory holds, not by the event alone, so the stock has to
    // change before the event is raised.
    inventory.Add("PreGameBoostColorBomb", 1);
    shop.OnItemPurchased.Raise();
    EXPECT_FALSE(Find("buyButton"));
    EXPECT_EQ(StateOf("boostChilli"), ButtonState::Selected);
    EXPECT_FALSE(Find("coins")->order);
}

TEST_F(LevelInterface, InvitesToAMiniGameWithItsBestPrize) {
    OpenHome();
    struct Case {
        ObjectiveType goal;
        ItemQuantity prize;
        const char *label, *shown, *amount, *button, *heard;
    };
    // The goal decides the label, "Top prize" for points and "Reward" for removing entities. The
    // kind of prize decides the field: 7200 seconds of endless lives are "2h" in timeText, 250
    // coins are "x250" in quantityText.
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
        // The prize comes second, after a single heart, and has to be the one shown. The callbacks
        // tell which button was pressed and for which game.
        popup->Setup(
            {.LevelId = "grill",
             .Rewards = {{"Heart", 1}, each.prize},
             .StartPopupHeraldPrefab = "Prefabs/UI/MiniGame_TimeAttack/BurgerHerald"},
            {.objectives = {{.type = each.goal}}}, [&](auto&, auto& game) { heard = "start " + game.LevelId; },
            [&](auto&, auto& game) { heard = "skip " + game.LevelId; });
        CurrentScene().PopupManager->LaunchPopup(popup);
        bot.Press(each.button);
        EXPECT_EQ(heard, each.heard);
        EXPECT_EQ(WordsOf("rewardLabelText"), each.label);
        EXPECT_TRUE(Find(each.shown)->IsActive());
        EXPECT_EQ(WordsOf(each.shown), each.amount);
        // A press only calls back and leaves the popup open, so it is closed by hand before the
        // next case.
        popup->Close(true);
    }
}

// ---- The top menu ----

TEST_F(LevelInterface, CountsLivesCoinsCashAndGiftsAtHome) {
    Gifts gifts;
    Kitchen kitchen;
    LevelServices::Current().gifts = &gifts;
    LevelServices::Current().kitchenCash = &kitchen;
    OpenHome();
    EXPECT_EQ(WordsOf("coins totalCurrencyLabel"), "12,450");
    // 1500 in all, less the 200 of the previous level, which are shown once OnCashUpdated is
    // raised.
    EXPECT_EQ(WordsOf("kitchenCash totalCurrencyLabel"), "1,300");  // the rest has yet to fly there
    kitchen.OnCashUpdated.Raise(1500);
    EXPECT_EQ(WordsOf("kitchenCash totalCurrencyLabel"), "1,500");
    EXPECT_FALSE(Find("inboxIndicator")->IsActive());
    gifts.count = 2;
    gifts.OnGiftsUpdatedEvent.Raise();
    EXPECT_TRUE(Find("inboxIndicator")->IsActive());

    LevelServices::Current().lives->TrySetLifeDeductionPromise();
    LevelServices::Current().lives->ApplyLifeDeductionPromises();
    // A life takes 1800 seconds to come back. After 1230 of them 570 are left, or 9:30, and a few
    // more may have gone by since, so only the minutes are compared.
    TimeUtils::SetDebugTimeOffset(1200 + 30);
    bot.Step();
    EXPECT_EQ(WordsOf("lives totalCurrencyLabel"), "4");
    EXPECT_TRUE(WordsOf("lives livesTimerLabel").starts_with("9:"));
    EXPECT_TRUE(Find("lives-time")->IsActive() && !Find("lives-full")->IsActive());
    TimeUtils::SetDebugTimeOffset(1801);
    Wait(0.1f);
    EXPECT_TRUE(Find("lives-full")->IsActive() && !Find("lives-time")->IsActive());
}

TEST_F(LevelInterface, LeadsFromTheCountersToMoreOnceHomeIsReady) {
    Home home;
    Gifts gifts;
    LevelServices::Current().homeScreen = &home;
    LevelServices::Current().gifts = &gifts;
    LevelServices::Current().shop = &shop;
    OpenHome();
    for (bool isReady : {false, true})
        for (auto button : {"CoinsButton", "LivesButton"}) {
            home.isReady = isReady;
            bot.Press(button);
            EXPECT_EQ(CurrentScene().PopupManager->HasPopupQueued(), isReady) << button;
            CurrentScene().PopupManager->ClosePopup();
        }
    // One entry only: the press before home was ready did nothing, and LivesButton does not lead
    // to the shop.
    EXPECT_EQ(shop.opened, "CoinsButton HomeScreen;");
}

TEST_F(LevelInterface, HasAHiddenTopMenuWhereTheSceneHasNone) {
    TopMenuView& menu = TopMenuController::GetTopMenu();
    EXPECT_EQ(&menu, &TopMenuController::GetTopMenu());
    // Names are compared with their case, so "coin" finds nothing where "Coin" does.
    EXPECT_FALSE(menu.FindView("coin"));
    EXPECT_FALSE(menu.FindView("Coin")->ActiveInHierarchy() || Find("settingButton")->IsActive());
    menu.SetCurrencyItemsState(true);
    EXPECT_TRUE(menu.FindView("Coin")->ActiveInHierarchy());
    // Showing the currencies does not bring out all of them: the tickets of the side map stay
    // hidden.
    EXPECT_FALSE(menu.FindView("SideMapTickets")->ActiveInHierarchy());
}

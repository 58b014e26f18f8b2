/*
 * Plays small drawn levels through MatchGameController without a screen and checks what becomes of
 * boosts, wins, losses and hero mode. Game subscribes to the level's events and appends a word for
 * each to one string, so a comparison with that string checks the order and number of events at
 * once. Most steps follow one pattern: ask the controller for something, let Resolve bring it to
 * an end, then look at the words, the state or the board. The fixed seed keeps the random choices
 * the same from run to run.
 */
#include "game/match/MatchGameController.h"

#include "DrawnLevel.h"
#include "LevelRunner.h"
#include "game/match/AutoPlayController.h"
#include "game/match/LevelLibrary.h"

#include <gtest/gtest.h>

namespace {
std::shared_ptr<const MatchContent> Content() {
    // Read once and shared by the tests, which is possible because it is const.
    static auto content = ReadMatchContent();
    return content;
}

// The shipped content, and a kind "Broken" with these rules.
std::shared_ptr<const MatchContent> WithRules(const std::string& rules) {
    return std::make_shared<MatchContent>([&](const std::string& name) {
        auto text = ReadFile(ShippedData() / (name + ".json"));
        // The new kind goes directly behind the opening bracket, and its trailing comma relies on
        // the library holding at least one other entry.
        if (name == "GridEntityLibrary")
            text->insert(text->find('[') + 1, R"({"id":"Broken","rules":[)" + rules + "]},");
        return text;
    });
}

// A level without a screen, and what it tells in words.
struct Game : IPlayback {
    MatchGameController controller;
    std::string told;

    explicit Game(LevelSetup setup, bool isResolvedBesideTheGame = false,
                  std::shared_ptr<const MatchContent> content = Content())
        : controller(std::move(content), std::move(setup), *this, isResolvedBesideTheGame) {
        // Subscribed before the intro is reported as finished, so that boosts charged at the start
        // are heard. Events from the construction of the controller itself are not.
        LevelEvents& events = controller.level.events;
        events.OnLevelWonEvent.Add(this, [this] { told += "won "; });
        events.OnLevelLostEvent.Add(this, [this] { told += "lost "; });
        events.OnLevelCompleteEvent.Add(this, [this](bool isSkipped) { told += isSkipped ? "skipped " : "complete "; });
        events.OnBoostCharged.Add(this, [this](std::string boost, int) { told += boost + " "; });
        events.OnMovesDecremented.Add(this, [this] { told += "move "; });
        controller.OnIntroHeraldFinished();
        Resolve();
    }
    void Resolve() {
        // Updates at least once, even if nothing is being resolved, and checks for the end only
        // when the board has come to rest.
        for (controller.Update(); controller.IsResolving();) controller.Update();
        controller.CheckLevelEnd();
    }
    std::string Tap(GridIndex cell) {
        // The assignment happens after OnTapped has returned, so it also wipes words told during
        // that call; what is left comes from Resolve.
        told = controller.OnTapped(cell) ? "" : "refused ";
        Resolve();
        return told;
    }
    const std::string& State() const { return controller.level.states.CurrentStateID(); }
    // An entity that covers several cells counts once.
    int Count(Name templateID) const {
        int count = 0;
        for (const GridEntity& entity : controller.level.resolver->CurrentResolutionStage().model.Entities())
            count += entity.GridEntityTemplateID == templateID;
        return count;
    }
};
}

TEST(MatchGameController, TurnsTheMovesThatAreLeftIntoSpecials) {
    for (const char* mode : {"MoveCount", "Unlimited"}) {
        RawLevelData level = DrawnLevel({"R R G", "Y B O", "B Y *"}, 2);
        level.mode.type = mode;
        Game game({.data = level, .seed = 5});
        bool counts = level.mode.type == "MoveCount";
        // Row 2 is the top one, so this tap takes the two reds, which meets the goal of 2. Without
        // a limit no move is counted.
        EXPECT_EQ(game.Tap({0, 2}), counts ? "move won " : "won ");
        EXPECT_EQ(game.State(), "WaitForStartingHeroMode");
        // One of 25 moves is used.
        EXPECT_EQ(game.controller.level.account.MovesRemaining, counts ? 24 : 0);

        game.told.clear();
        game.controller.RequestHeroMode();
        game.Resolve();
        EXPECT_EQ(game.State(), "HeroModeComplete");
        EXPECT_EQ(game.told, "complete ");
        // Whatever the moves were turned into has gone off by the time hero mode is complete.
        EXPECT_EQ(game.Count("SpecialAreaBomb"), 0);
        EXPECT_EQ(game.controller.level.NumHeroMovesRemaining, 0);
        EXPECT_EQ(game.Tap({0, 0}), "refused ");
    }
}

TEST(MatchGameController, GivesTheBoostsOfAWinStreakAlsoAgainstTheClock) {
    // With a goal of 50 the level cannot be won by the first resolution, before the board is
    // looked at.
    RawLevelData level = DrawnLevel({"R R G", "Y B O", "B Y R"}, 50);
    for (const char* mode : {"MoveCount", "TimeLimit"}) {
        level.mode.type = mode;
        level.mode.timeLimitSeconds = 60;
        Game game({.data = level, .activeWinStreakBoosts = {{"PreGameBoostAreaBomb", 1}}, .seed = 5});
        EXPECT_EQ(game.Count("SpecialAreaBomb"), 1) << mode;
    }
}

TEST(MatchGameController, GoesOnAfterALoss) {
    RawLevelData level = DrawnLevel({"R R G", "Y B O", "B Y R"}, 50);
    level.mode.moves = 1;
    Game game({.data = level, .seed = 5});
    // The only move takes two tokens of 50, so the level is lost and refuses taps until it is
    // continued.
    EXPECT_EQ(game.Tap({0, 2}), "move lost ");
    EXPECT_EQ(game.State(), "LevelLostPlayOn");
    EXPECT_EQ(game.Tap({0, 0}), "refused ");

    game.controller.ContinueGameWithMoves(5, {{"PreGameBoostAreaBomb", 1}});
    game.Resolve();
    EXPECT_EQ(game.State(), "WaitForPlayerInput");
    EXPECT_EQ(game.Count("SpecialAreaBomb"), 1);
    // None were left, so the 5 new ones are all there is, and the boost that came with them has
    // cost no move.
    EXPECT_EQ(game.controller.level.lossCondition.MovesRemaining(), 5);
}

TEST(MatchGameController, PlacesAndChargesBoosts) {
    RawLevelData level = DrawnLevel({"R G *"}, 50);
    // The middle is blacklisted and the right cell holds a special, which leaves only the left one
    // for two boosts.
    level.specificBlacklistedTiles = CellList::FromText("1,0");
    LevelSetup setup{
        .data = level, .selectedPreGameBoosts = {"PreGameBoostAreaBomb", "PreGameBoostLineBomb"}, .seed = 5};
    // The line bomb gets the cell although it is named second, so the order of selection does not
    // decide.
    EXPECT_EQ(Game(setup).told, "PreGameBoostLineBomb ");  // there is room for one
    EXPECT_EQ(Game(setup).controller.level.account.BoostsUsed, 1);
    setup.activeInfinitePreGameBoosts = {"PreGameBoostLineBomb"};
    // The line bomb again takes the only cell, but an infinite boost is not charged, and the other
    // finds no room.
    EXPECT_EQ(Game(setup).told, "");

    Game game({.data = DrawnLevel({"R G B", "G B R"}, 50), .seed = 5});
    game.controller.selectedInGameBoost = "InGameBoostDamageCell";
    // With a boost selected, the tap uses the boost up in place of playing the token.
    EXPECT_EQ(game.Tap({1, 1}), "InGameBoostDamageCell ");  // and no move
    EXPECT_EQ(game.controller.selectedInGameBoost, "");
}

TEST(MatchGameController, PlacesNoBoostBelowWhatCoversACell) {
    for (const char* cover : {"Cage", "Bubble", "ContainerBlocker", "CoveringTile"})
        for (const char* boost : {"PreGameBoostLineBomb", "PreGameBoostAreaBomb", "PreGameBoostColorBomb"}) {
            RawLevelData level = DrawnLevel({"R G B"}, 50);
            // Covering both outer cells leaves the middle as the only place for the boost. The
            // covers are appended to the tokens directly instead of being drawn.
            for (int x : {0, 2})
                level.gameplay.data.grids[0].tokens.push_back(
                    {cover, {{x, 0}}, {{Property::Health, 1}, {Property::TokenSubObjective, "TokenRed"}}});
            Game game({.data = level, .selectedPreGameBoosts = {boost}, .seed = 5});
            // Something combinable in the middle shows that the boost has landed there.
            auto& model = game.controller.level.resolver->CurrentResolutionStage().model;
            EXPECT_TRUE(model.FindAt({1, 0}, GridEntityRuleID::Combinable)) << boost << " beside " << cover;
        }
}

TEST(MatchGameController, PlacesNoRocketWhereTheLevelAllowsNone) {
    RawLevelData level = DrawnLevel({"R R *"}, 50);
    level.hasTutorial = true;
    // Both cells that could take a boost are closed to rockets, so the line bomb is neither placed
    // nor charged, while the area bomb is not bound by this list.
    level.mode.rocketBlackListedPositions = CellList::FromText("0,0:1,0");
    Game game({.data = level, .selectedPreGameBoosts = {"PreGameBoostLineBomb", "PreGameBoostAreaBomb"}, .seed = 5});
    EXPECT_EQ(game.told, "PreGameBoostAreaBomb ");
}

TEST(MatchGameController, PutsTheWhiskAwayWhereNothingCanBeShuffled) {
    RawLevelData level = DrawnLevel({"S1 *"}, 50);
    // The star is the last token listed, so it is the one that becomes Broken.
    level.gameplay.data.grids[0].tokens.back().TemplateID = "Broken";
    Game game({.data = level, .seed = 5}, false,
              WithRules(R"({"id":"Tappable"},{"id":"Activatable"},{"id":"BlocksMove"})"));
    game.controller.level.events.OnMatchEnded.Add(&game, [&game] { game.told += "ended "; });
    game.controller.selectedInGameBoost = "InGameBoostShuffle";
    // Neither the boost's name nor "move " is told: the shuffle costs nothing when it cannot be
    // done, yet the match ends and the selection is cleared.
    EXPECT_EQ(game.Tap({1, 0}), "ended ");
    EXPECT_EQ(game.controller.selectedInGameBoost, "");
}

TEST(MatchGameController, EndsTheLevelAlsoAfterALastMoveThatGoesWrong) {
    // Activation damages the row in which the piece itself lies. The second set of rules goes
    // further and answers damage with more damage.
    const char* firesForEver = R"({"id":"Tappable","action":"InvokeActivate"},
        {"id":"Activatable","actions":[{"type":"DamageArea","data":{"areaPatternID":"Row"}}]})";
    const char* callsItself = R"({"id":"Tappable","action":"InvokeActivate"},
        {"id":"Activatable","actions":[{"type":"DamageArea","data":{"areaPatternID":"Row"}}]},
        {"id":"OnDamage","predicate":"Always","actions":[{"type":"DamageCells"}]})";
    for (const char* rules : {firesForEver, callsItself}) {
        // A goal of 10'000 keeps the runaway move from winning, so the loss of the only move has
        // to be noticed.
        RawLevelData level = DrawnLevel({"R R *"}, 10'000);
        level.mode.moves = 1;
        level.gameplay.data.grids[0].tokens.back().TemplateID = "Broken";
        Game game({.data = level, .seed = 5}, false, WithRules(rules));
        EXPECT_EQ(game.Tap({2, 0}), "move lost ") << rules;
        // The board has three cells, so three tokens mean that the broken piece is gone and its
        // place is filled.
        EXPECT_EQ(game.Count("Token"), 3) << "the board is full again";
    }
}

TEST(MatchGameController, CompletesHeroModeWithManyMovesAndWithNoToken) {
    // The two extremes: 150 moves to be turned into specials, and a board without a token that
    // could become one.
    RawLevelData rich = FullLevel(), bare = DrawnLevel({"S1 *"}, 50);
    rich.mode.moves = 150;
    for (const RawLevelData& level : {rich, bare}) {
        Game game({.data = level, .seed = 5});
        // Wins without a tap, so all the moves are still left when hero mode begins.
        game.controller.ForceLevelWin(0);
        game.Resolve();
        game.controller.RequestHeroMode();
        game.Resolve();
        EXPECT_EQ(game.told, "won complete ");
        EXPECT_EQ(game.controller.level.resolver->runaway, "");
    }
}

TEST(MatchGameController, TakesAForcedOutcomeAfterTheMoveThatIsBeingResolved) {
    // With 25 moves a forced loss tells a second "move " before "lost ", whereas with 1 move the
    // tap has already used it up. In the last case the two reds meet the goal of 2, so the win
    // stands although a loss was asked for.
    struct {
        int moves, goal;
        bool forcesWin;
        const char *told, *state;
    } cases[] = {{25, 9, false, "move move lost ", "LevelLostPlayOn"},
                 {25, 9, true, "move won ", "WaitForStartingHeroMode"},
                 {1, 9, true, "move won ", "WaitForStartingHeroMode"},
                 {1, 9, false, "move lost ", "LevelLostPlayOn"},
                 {25, 2, false, "move won ", "WaitForStartingHeroMode"}};
    for (auto& [moves, goal, forcesWin, told, state] : cases) {
        RawLevelData level = DrawnLevel({"R R G", "Y B O", "B Y *"}, goal);
        level.mode.moves = moves;
        Game game({.data = level, .seed = 5});
        // Calls the controller directly, because Game::Tap would resolve the move before the
        // outcome could be forced.
        ASSERT_TRUE(game.controller.OnTapped({0, 2}));
        forcesWin ? game.controller.ForceLevelWin(0) : game.controller.ForceLevelLose();
        game.Resolve();
        EXPECT_EQ(game.told, told) << moves << " moves, goal " << goal;
        EXPECT_EQ(game.State(), state);
    }
}

TEST(MatchGameController, TellsThoseWhoOutliveTheLevel) {
    // Declared before the provider and the game, so it is still there when either of them tells it
    // something.
    struct Follower : IObjectiveTracker {
        void TrackProgress(GridResolutionStage&, LevelAccountData&) override {}
        void Reset() override { told += "reset "; }
        std::string told;
    } follower;
    MatchGameControllerProvider provider;
    provider.OnMatchGameControllerChanged.Add(&follower, [&follower](MatchGameController* controller) {
        follower.told += controller ? controller->LevelFileName() + " " : "none ";
        if (controller)
            controller->level.events.OnNewGridEvent.Add(&follower, [&follower] { follower.told += "board "; });
    });
    // The game is a temporary and is gone after this statement; the words are compared only then.
    Game({.data = FullLevel(), .trackers = {&follower}, .provider = &provider, .fileName = "Levels/Soup.json"})
        .controller.Shutdown();
    // The file name has lost its folder and extension. On shutdown the provider reports that there
    // is no controller, and then the tracker is reset.
    EXPECT_EQ(follower.told, "Soup board none reset ");
}

TEST(MatchGameController, KnowsHowNearEveryShippedLevelIsToItsGoals) {
    LevelLibrary library;
    library.Load(ReadFile(ShippedData() / LevelLibrary::file).value());
    for (auto& entry : library.GetLevelDescriptions()) {
        Level level(Content(),
                    {.data = ParseLevelData(*ReadFile(ShippedData() / (entry.filename + ".json"))), .seed = 5});
        if (level.IsTimeAttackMode()) continue;
        // At the start a level should have less than a tenth of its points.
        auto [current, total] = GetCompletionRateForLevel(level.resolver->CurrentResolutionStage(), *level.content);
        // This is also true for a level without objectives, which is therefore left out too.
        bool onlySetsOff = std::ranges::all_of(level.setup.data.objectives, [](auto& goal) {
            return goal.type == ObjectiveType::TriggerSpecial;  // which is worth no points before it happens
        });
        if (!onlySetsOff) EXPECT_LT(current, total / 10) << entry.id;
    }
}

TEST(MatchGameController, StopsInTheMiddleOfAMove) {
    struct Counting : Game {
        using Game::Game;
        // While the base class is being constructed its own version is called, so what is shown
        // during the first resolution is not counted here.
        void Show(const ResolutionWorker::Stages&) override { ++shown; }
        int shown = 0;
    } game({.data = FullLevel(), .seed = 5}, true);
    // Three moves are played to the end first, so that the stop does not fall into the opening of
    // the level.
    while (game.controller.level.account.MovesUsed < 3)
        AutoPlayController(game.controller).PerformMove(), game.Resolve();
    game.shown = 0, game.told.clear();
    ASSERT_TRUE(AutoPlayController(game.controller).PerformMove());
    // A single Update leaves the move unfinished, unlike Resolve.
    game.controller.Update();
    int shown = game.shown;
    std::string told = game.told;
    game.controller.Shutdown();
    // Updating goes on after the shutdown, and must neither show another stage nor tell another
    // event.
    game.Resolve();
    EXPECT_EQ(game.shown, shown);
    EXPECT_EQ(game.told, told);
    EXPECT_FALSE(game.controller.OnTapped({0, 0}));
}

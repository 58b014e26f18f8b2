/*
 * Runs automated balancing from the words of a command line and checks the table it produces, its
 * exit codes and the arguments it refuses. The helper parses the words, starts the services and
 * the game, and leaves the run itself to ExitCode(), so that a test can change the bot in between.
 */
#include "game/tools/bot/AutomatedBalancing.h"

#include "game/RunningGame.h"
#include "game/tools/bot/AutobotConsts.h"
#include "game/tools/bot/AutobotController.h"

namespace {
// The base is told not to start the services, because the arguments are to be parsed into
// balancing before StartServices is called in the constructor's body.
struct BalancingRun : GameSurroundings, Bot {
    explicit BalancingRun(const std::vector<std::string>& words)
        : Bot({}, /*startsServices=*/false),
          balancing(BalancingArguments::Parse(words), game.console) {
        game.StartServices();
        game.Start();
    }
    int ExitCode() { return balancing.Run(*Project().autobotController); }

    AutomatedBalancing balancing;
};
}

TEST(AutomatedBalancing, PlaysALevelFileInPlaceOfTheShippedOnes) {
    // Of two words with the same key the later one counts: the table shows 2 iterations, not 9.
    BalancingRun run({"iterations=9", "file=data/Match/Data/Levels/Salad.json", "iterations=2"});
    EXPECT_EQ(run.ExitCode(), 0);
    std::string table = Project().autobotController->Service().Reporter().Table();
    EXPECT_EQ(std::ranges::count(table, '\n'), 2) << table;
    EXPECT_TRUE(table.contains("    1 Salad                       2 ")) << table;
    EXPECT_EQ(run.logged.Take(), "");
}

TEST(AutomatedBalancing, TellsByItsExitCodeWhatWentWrong) {
    struct Case {
        std::string about;
        // A plain function pointer is enough, as none of the lambdas below captures anything.
        void (*spoil)(AutobotController&);
        int exitCode;
    };
    const Case cases[] = {
        {"an exception", [](auto& bot) { bot.slots.resetWinStreak = [] { throw std::logic_error("broken"); }; },
         AutobotConsts::exitAfterError},
        {"a level that takes too long",
         [](auto& bot) { bot.Gameplay().settings.maxSecondsWithoutLevelCompletitionToTerminate = -1; },
         AutobotConsts::exitAfterStuckLevel},
        {"a screen that never gets free",
         [](auto& bot) {
             bot.slots.tryBypassBlockingUI = [] { return false; };
             bot.Gameplay().settings.maxSecondsWithoutLevelCompletitionToTerminate = 0;
         },
         AutobotConsts::exitAfterStuckLevel},
    };
    for (const Case& each : cases) {
        // A new run for each case, so that a slot or limit spoiled for one cannot affect the next.
        BalancingRun run({"levelEnd=1", "iterations=1"});
        each.spoil(*Project().autobotController);
        EXPECT_EQ(run.ExitCode(), each.exitCode) << each.about;
    }
}

TEST(AutomatedBalancing, RefusesArgumentsThatItCannotFollow) {
    for (std::string word :
         {"iterations=x", "iterations=0", "levelStart=", "levelstart=1", "5", "file=nowhere.json", "directory=src/app"})
        EXPECT_THROW(BalancingArguments::Parse({&word, 1}), std::invalid_argument) << word;
    // Both the construction and the run are inside the check, so it does not matter which of them
    // finds that there is no such level.
    EXPECT_THROW(BalancingRun({"levelEnd=9999"}).ExitCode(), std::invalid_argument);
}

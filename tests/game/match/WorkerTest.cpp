// Moves are resolved beside the game.  `tools/threads` plays many levels here under the thread sanitizer.
#include "DrawnLevel.h"
#include "LevelRunner.h"
#include "game/match/AutoPlayController.h"

#include <gtest/gtest.h>

// Returns the printed state at the start and after each move. The start counts towards the ten
// lines, so at most nine moves are played, and fewer if the player finds none to perform.
static std::vector<std::string> Play(const std::shared_ptr<const MatchContent>& content, std::int64_t seed,
                                     bool isResolvedBesideTheGame) {
    LevelRunner runner(content, {.data = RandomLevel(seed), .seed = seed}, isResolvedBesideTheGame);
    AutoPlayController player(runner.controller);
    std::vector<std::string> lines = {PrintJson(runner.Describe())};
    while (lines.size() < 10 && player.PerformMove()) {
        runner.Resolve();
        lines.push_back(PrintJson(runner.Describe()));
    }
    return lines;
}

TEST(Worker, ChangesNothingAboutAMove) {
    auto content = ReadMatchContent();
    const char* levels = std::getenv("LEVELS");
    // LEVELS sets how many seeds are played, four without it. The first seed whose two runs differ
    // ends the test.
    for (std::int64_t seed = 1; seed <= (levels ? std::atoi(levels) : 4); ++seed)
        ASSERT_EQ(Play(content, seed, true), Play(content, seed, false)) << "seed " << seed;
}

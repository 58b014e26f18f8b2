/*
 * Turns the collected attempts of the bot into JSON or into a text table. Both are built anew from
 * the same list at each call, and nothing here changes it.
 */
#include "AutobotBalanceReporter.h"

#include <filesystem>

void AutobotLevelAttempt::Describe(Fields& fields) {
    fields("levelID", levelID);
    fields("movesUsed", movesUsed);
    fields("movesRemaining", movesRemaining);
    fields("passed", passed);
    fields("score", score);
    fields("filename", filename);
}

void AutobotBalanceReporter::FlushReports(const LogSink& log) const {
    if (attempts.empty()) return log(LogLevel::Error, "[AutobotBalanceReporter No Reports to flush]");
    log(LogLevel::Info, Report());
}

std::string AutobotBalanceReporter::Report() const { return ToJson(attempts).dump(2); }

std::string AutobotBalanceReporter::Table() const {
    struct Sums {
        std::string name;
        int played = 0, won = 0, movesLeft = 0, stars = 0, withThreeStars = 0;
    };
    std::map<int, Sums> levels;
    for (const AutobotLevelAttempt& attempt : attempts) {
        Sums& sums = levels[attempt.levelID];
        // The last attempt at a level gives the name, without its folders.
        sums.name = std::filesystem::path(attempt.filename).filename();
        ++sums.played;
        // Lost attempts count as played but add nothing to the sums below, which are averaged over
        // wins.
        if (!attempt.passed) continue;
        ++sums.won;
        sums.movesLeft += attempt.movesRemaining;
        sums.stars += attempt.stars;
        sums.withThreeStars += attempt.stars >= 3;
    }

    std::string table = "level name                 attempts  won %  moves left  stars  3 stars %\n";
    for (const auto& [level, sums] : levels) {
        // At least 1, so that a level without a win shows zeros instead of dividing by zero. With
        // 4 attempts and 2 wins that had 3 and 5 moves left, the line shows 50 % and 4.0.
        double wins = std::max(sums.won, 1);
        table += fmt::format("{:5} {:20} {:8} {:6.0f} {:11.1f} {:6.1f} {:10.0f}\n", level, sums.name, sums.played,
                             100.0 * sums.won / sums.played, sums.movesLeft / wins, sums.stars / wins,
                             100 * sums.withThreeStars / wins);
    }
    return table;
}

// AutoPlaySheet [--times N] LEVEL.json...: the autoplayer plays each level N times and tells how hard it is.
#include "LevelRunner.h"
#include "game/match/AutoPlayController.h"

#include <filesystem>

namespace {
constexpr auto timeOfMove = 1500ms;  // in levels against the clock

// Counts what a progress bar would show.
struct ProgressBar : IPlayback {
    explicit ProgressBar(const RawLevelData& level) {
        int tokensOfDish = std::max(level.timeAttackObjectivesForLayer, 1) * 5;
        for (int dishes : level.timeAttackDishObjectives) targets.push_back(total += dishes * tokensOfDish);
    }
    void Show(const Range& range) override {
        for (int i = range.first; i < range.sentinel; ++i)
            for (auto& claim : range.stages[i]->All<ClaimedObjectiveData>()) {
                tokens += claim.scoreToAdd;
                addedTime += std::chrono::duration_cast<Duration>(std::chrono::duration<float>(claim.timeToAdd));
            }
    }
    bool IsTimeAttackTargetMet() const override { return total > 0 && tokens >= total; }
    bool IsBronzeTargetMet() const override { return total > 0 && tokens >= targets[0]; }

    std::vector<int> targets;
    int total = 0, tokens = 0;
    Duration addedTime{};
};

struct Result {
    bool isWon = false, isLost = false;
    int movesUsed = 0, movesLeft = 0, stars = 0;
};

Result Play(const std::shared_ptr<const MatchContent>& content, const RawLevelData& data, std::int64_t seed) {
    ProgressBar bar(data);
    MatchGameController controller(content, {.data = data, .seed = seed}, bar, false);
    AutoPlayController player(controller);
    Level& level = controller.level;
    Result result;
    level.events.OnLevelWonEvent.Add(&result, [&result] { result.isWon = true; });
    level.events.OnLevelLostEvent.Add(&result, [&result] { result.isLost = true; });
    controller.OnIntroHeraldFinished();
    for (int taps = 0; taps < 2000 && !result.isWon && !result.isLost; ++taps) {
        controller.Update();
        controller.CheckLevelEnd();
        level.lossCondition.AddTime(std::exchange(bar.addedTime, {}));
        level.lossCondition.DecrementRemainingTime(timeOfMove);
        if (level.IsTimeAttackMode() && (level.lossCondition.IsMet() || bar.IsTimeAttackTargetMet()))
            controller.OnTimeLimitExpired();
        else
            player.PerformMove();
    }
    result.movesUsed = level.account.MovesUsed;
    result.movesLeft = level.lossCondition.MovesRemaining().value_or(0);
    result.stars = level.scoreController.GetNumberOfStars();
    return result;
}
}

int main(int count, char** words) {
    auto content = ReadMatchContent();
    int times = 100;
    fmt::print("{:30} {:>5} {:>6} {:>6} {:>6}\n", "level", "won %", "moves", "left", "stars");
    for (int i = 1; i < count; ++i) {
        if (std::string(words[i]) == "--times") {
            times = std::atoi(words[++i]);
            continue;
        }
        auto data = ParseLevelData(ReadFile(words[i]).value());
        int won = 0, moves = 0, left = 0, stars = 0;
        for (int seed = 1; seed <= times; ++seed) {
            Result result = Play(content, data, seed);
            moves += result.movesUsed;
            if (!result.isWon) continue;
            ++won, left += result.movesLeft, stars += result.stars;
        }
        fmt::print("{:30} {:5.0f} {:6.1f} {:6.1f} {:6.1f}\n", std::filesystem::path(words[i]).stem().string(),
                   100. * won / times, double(moves) / times, double(left) / std::max(won, 1),
                   double(stars) / std::max(won, 1));
    }
}

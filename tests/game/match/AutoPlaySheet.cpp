// AutoPlaySheet [--needs|--earned] [--times N] [LEVEL.json...]: tells how hard levels are, all of the library if none
// is named.  Three players play each N times: one that taps at random, one that looks for what the goals need, and the
// game's bot.  With --earned it tells what a level that the bot wins brings to events.
#include "CarefulPlayer.h"
#include "LevelRunner.h"
#include "game/match/AutoPlayController.h"
#include "game/match/AutobotMove.h"
#include "game/match/LevelLibrary.h"

#include <filesystem>

namespace {
// Counts what a progress bar would show.
struct ProgressBar : IPlayback {  // and what events collect
    // Turns the dishes of each medal into running token sums, never less than five tokens to a
    // dish. With timeAttackObjectivesForLayer at 0 and dishes of 2, 3 and 4 the targets become 10,
    // 25 and 45, and total ends at 45. A level without such dishes leaves targets empty and total
    // 0.
    explicit ProgressBar(const RawLevelData& level) {
        int tokensOfDish = std::max(level.timeAttackObjectivesForLayer, 1) * 5;
        for (int dishes : level.timeAttackDishObjectives) targets.push_back(total += dishes * tokensOfDish);
    }
    // Only adds up what the stages report. The time gained waits in addedTime until Play hands it
    // to the loss condition.
    void Show(const ResolutionWorker::Stages& stages) override {
        for (auto& stage : stages)
            for (auto& claim : stage->All<ClaimedObjectiveData>()) {
                tokens += claim.scoreToAdd;
                addedTime += std::chrono::duration_cast<Duration>(std::chrono::duration<float>(claim.timeToAdd));
            }
        // A removed token is counted under its colour, which is looked up in the model of the same
        // stage that reports the removal. The keys written here must match the kinds that
        // PrintEarned asks for.
        for (auto& stage : stages) {
            for (auto& removed : stage->All<EntityRemovedData>())
                if (removed.entity && removed.entity.GridEntityTemplateID == "Token")
                    ++earned[stage->model.TryGetProperty(Property::MatchCategory, removed.entity)
                                 .value_or(Name())
                                 .ToText()];
            earned["Bonus rockets"] += int(stage->All<EntityHeroMoveTransformData>().size());
            FindCollectedCurrency(*stage, [this](int amount, GridIndex) { earned["Stickers"] += amount; });
        }
    }
    // Without the test of total, a level that has no targets would count as met at 0 of 0, and the
    // bronze test below would read the first element of an empty vector.
    bool IsTimeAttackTargetMet() const override { return total > 0 && tokens >= total; }
    bool IsBronzeTargetMet() const override { return total > 0 && tokens >= targets[0]; }

    std::vector<int> targets;
    int total = 0, tokens = 0;
    Duration addedTime{};
    std::map<std::string, int> earned;
};

// Taps what the bot of `./play --balance` taps.
struct BestMovePlayer {
    MatchGameController& controller;
    AutobotGameplaySettings settings;
    void PerformMove() {
        // A call during resolving does nothing. If nothing can be tapped, FindBestMove gives (0,
        // 0), so such a game goes on until Play runs out of turns.
        if (!controller.IsResolving()) controller.OnTapped(FindBestMove(*controller.level.resolver, settings).cell);
    }
};

struct Result {
    bool isWon = false, isLost = false;  // neither: the player was stuck
    // movesLeft stays 0 for a level that does not count moves. medal is the number of targets
    // reached, so 0 is none, 1 bronze and 3 gold.
    int movesUsed = 0, movesLeft = 0, stars = 0, score = 0, medal = 0;
    std::map<std::string, int> earned;
};

// As the collect shop of the calendar puts them on the boards.
CollectibleCurrency Stickers(std::int64_t seed) {
    // The event file is read on the first call only and then serves all games; each game gets
    // number draws of its own from its seed. A missing file throws here.
    static const auto settings = [] {
        const auto file = ShippedData() / "../server/content/events/collect-shop/event.json";
        CollectibleCurrencySettings read;
        FromJson(ParseJson(ReadFile(file).value())["customPayload"]["CollectibleCurrencySettings"], read);
        return read;
    }();
    return {settings, RandomNumberProvider(seed)};
}

// Plays one game to its end and tells how it came out. Whatever stands in forPlayer goes to the
// player's constructor after the controller, so players with different needs share this loop. The
// board and the stickers draw from the same seed.
template<class Player> Result Play(const std::shared_ptr<const MatchContent>& content, const RawLevelData& data,
                                   std::int64_t seed, auto... forPlayer) {
    ProgressBar bar(data);
    MatchGameController controller(content, {.data = data, .collectibleCurrency = Stickers(seed), .seed = seed}, bar,
                                   false);
    Player player(controller, forPlayer...);
    Level& level = controller.level;
    Result result;
    // The handlers write into locals of this call, and the loop below learns only through them
    // that the game is over.
    level.events.OnLevelWonEvent.Add(&result, [&result] { result.isWon = true; });
    level.events.OnLevelLostEvent.Add(&result, [&result] { result.isLost = true; });
    level.events.OnSpecialCreated.Add(&bar, [&](const std::string& special) {
        // Specials that hero mode makes after the win are left out. Names that begin with
        // SpecialLine are counted together, whatever their direction.
        if (!result.isWon) ++bar.earned[special.starts_with("SpecialLine") ? "Rockets" : special];
    });
    controller.OnIntroHeraldFinished();
    // The limit counts turns of the loop, not moves. It ends a game in which the player finds
    // nothing to tap, and both flags then stay false, which Summarise counts as stuck.
    for (int taps = 0; taps < 2000 && !result.isWon && !result.isLost; ++taps) {
        controller.Update();
        controller.CheckLevelEnd();
        // The exchange sets the gained time back to zero as it hands it over; otherwise the next
        // turn would add the same time again.
        level.lossCondition.AddTime(std::exchange(bar.addedTime, {}));
        // The clock runs by a fixed step in each turn, tap or no tap, so the result does not
        // depend on how fast the machine is.
        level.lossCondition.DecrementRemainingTime(timeOfBotsMove);
        // A time attack ends when the time is up or when the last target is met. In both cases the
        // controller is told that the time has expired, and the player makes no move in that turn.
        if (level.IsTimeAttackMode() && (level.lossCondition.IsMet() || bar.IsTimeAttackTargetMet()))
            controller.OnTimeLimitExpired();
        else
            player.PerformMove();
    }
    // The moves are read before hero mode starts, so they tell how the level stood when it was
    // won.
    result.movesUsed = level.account.MovesUsed;
    result.movesLeft = level.lossCondition.MovesRemaining().value_or(0);
    // Hero mode has to be resolved to its end before score, stars and earnings are read below,
    // since they are meant to include what it adds.
    if (result.isWon && !level.IsTimeAttackMode()) {
        controller.RequestHeroMode();
        while (controller.IsResolving()) controller.Update();
    }
    // The targets are running sums, so counting those that are reached gives the medal: 30 tokens
    // against 10, 25 and 45 make 2, silver.
    result.medal = int(std::ranges::count_if(bar.targets, [&bar](int target) { return bar.tokens >= target; }));
    result.earned = bar.earned;
    result.score = level.scoreController.score;
    result.stars = level.scoreController.GetNumberOfStars();
    return result;
}

struct Summary {
    int won = 0, stuck = 0, withThreeStars = 0;
    double left = 0, stars = 0;
    std::vector<int> scores;  // of levels won, in order

    // Gives the score below which about that share of the wins lies; scores must be sorted. With
    // eight scores, 0.5 gives 3.5 and so index 3, and two thirds give 4.67 and so index 4. Without
    // a win it is 0.
    int Score(double share) const {
        return scores.empty() ? 0 : scores[std::size_t(share * double(scores.size() - 1))];
    }
    // The three numbers take 17 places, the width of a player's column in the heading that main
    // prints. left and stars must already be averages.
    std::string Columns(int times) const {
        return fmt::format("{:5.0f} {:5.1f} {:5.1f}", 100. * won / times, left, stars);
    }
};

// Averages are taken over the levels won only: wins with 4 and 7 moves left and one loss give 5.5.
// The larger of won and 1 as divisor keeps them at 0 when nothing was won.
Summary Summarise(const std::vector<Result>& results) {
    Summary summary;
    for (const Result& result : results)
        if (result.isWon) {
            ++summary.won, summary.left += result.movesLeft, summary.stars += result.stars;
            summary.withThreeStars += result.stars >= 3;
            summary.scores.push_back(result.score);
        } else if (!result.isLost) {
            ++summary.stuck;
        }
    std::ranges::sort(summary.scores);
    summary.left /= std::max(summary.won, 1), summary.stars /= std::max(summary.won, 1);
    return summary;
}

// Keeps the order of the library, which the running number in the first column then follows.
std::vector<std::string> LevelsOfLibrary() {
    LevelLibrary library;
    library.Load(ReadFile(ShippedData() / LevelLibrary::file).value());
    std::vector<std::string> files;
    for (auto& level : library.GetLevelDescriptions()) files.push_back(ShippedData() / (level.filename + ".json"));
    return files;
}
}

// With how many moves a level would be won in so many of a hundred tries.
void PrintMovesNeeded(const std::string& name, const std::vector<Result>& results) {
    std::vector<int> moves;
    // A game that was not won gets 999, so it sorts behind all wins, and a printed 999 says that
    // this share of wins was not reached.
    for (const Result& result : results) moves.push_back(result.isWon ? result.movesUsed : 999);
    std::ranges::sort(moves);
    fmt::print("{:22}", name);
    // Of 100 results, 10 percent reads index 10 and 98 percent index 98. A percentage below 100
    // keeps the index inside the list, provided that there is at least one result.
    for (int percent : {10, 20, 30, 40, 50, 60, 70, 80, 90, 98})
        fmt::print(" {:4}", moves[std::size_t(percent * int(moves.size()) / 100)]);
    fmt::print("\n");
}

// The shares overlap: a game that reached gold counts for silver and bronze too.
void PrintMedals(const std::string& player, const std::vector<Result>& results) {
    fmt::print("{:22}", player);
    for (int medal : {1, 2, 3}) {
        auto count = std::ranges::count_if(results, [medal](const Result& result) { return result.medal >= medal; });
        fmt::print(" {:4.0f} % {}", 100. * double(count) / double(results.size()),
                   std::array{"bronze", "silver", "gold"}[std::size_t(medal - 1)]);
    }
    fmt::print("\n");
}

// On the average of the levels won.
void PrintEarned(const std::string& name, const std::vector<Result>& results) {
    // The order must stay that of the heading in main, and the spelling that of the keys in
    // ProgressBar::earned. A kind that was not earned prints as 0.
    static constexpr const char* kinds[] = {"Rockets", "SpecialAreaBomb", "SpecialColorBomb", "Bonus rockets",
                                            "Blue",    "Green",           "Orange",           "Purple",
                                            "Red",     "Yellow",          "Stickers"};
    // Divides by the number of wins, so it yields an average, and for a yes or no question such as
    // three stars a share from 0 to 1.
    auto sum = [&](auto count) {
        double all = 0, won = 0;
        for (const Result& result : results)
            if (result.isWon) all += count(result), ++won;
        return all / std::max(won, 1.0);
    };
    fmt::print("{:22} {:5.1f} {:5.2f}", name, sum([](auto& each) { return each.movesLeft; }),
               sum([](auto& each) { return each.stars >= 3; }));
    for (std::string kind : kinds)
        fmt::print(" {:5.1f}", sum([&](auto& each) { return each.earned.contains(kind) ? each.earned.at(kind) : 0; }));
    fmt::print("\n");
}

int main(int count, char** words) {
    auto content = ReadMatchContent();
    int times = 100, number = 0;
    // The option counts only as the first word, and --times only right after it. From "--needs
    // --times 20 A.json" the option is skipped, then the next two words are taken off, which
    // leaves A.json.
    const std::string option = count > 1 ? words[1] : "";
    const bool showsNeeds = option == "--needs", showsEarned = option == "--earned";
    if (showsNeeds || showsEarned) ++words, --count;
    std::vector<std::string> files(words + 1, words + count);
    if (files.size() > 1 && files[0] == "--times") {
        times = std::stoi(files[1]);
        files.erase(files.begin(), files.begin() + 2);
    }
    if (files.empty()) files = LevelsOfLibrary();

    AutobotGameplaySettings botSettings;
    FromJson(ParseJson(ReadFile(ShippedData() / (std::string(botSettings.file) + ".json")).value()), botSettings);

    if (showsEarned) {
        fmt::print(
            "level                   left 3star rockt  bomb chili bonus  blue green orang purpl   red yello stick\n");
    } else {
        fmt::print("{:28} | {:17} | {:17} | {:31} | the bot's winning scores\n", "", "at random", "with care",
                   "the bot");
        fmt::print("{0:22} moves | {1} | {1} | {1} 3 st. % stuck |  lowest  median top 1/3 | for the stars\n", "level",
                   "won %  left stars");
    }
    for (const std::string& file : files) {
        auto data = ParseLevelData(ReadFile(file).value());
        auto name = std::filesystem::path(file).stem().string();
        // So many moves let most games run on until they are won, so that PrintMovesNeeded can
        // tell at which move that was.
        if (showsNeeds) data.mode.moves = 200;
        std::vector<Result> atRandom, withCare, byBot;
        for (int time = 1; time <= times; ++time) {
            // The seed depends on the number of the try alone, so all players meet the same draws:
            // the third try has seed 3000009 on each level.
            std::int64_t seed = time * 1'000'003ll;  // small ones draw badly
            byBot.push_back(Play<BestMovePlayer>(content, data, seed, botSettings));
            if (showsEarned) continue;
            atRandom.push_back(Play<AutoPlayController>(content, data, seed));
            // The first seed is for the level, the second for the player's own random numbers.
            withCare.push_back(Play<CarefulPlayer>(content, data, seed, seed));
        }
        if (showsEarned) {
            PrintEarned(name, byBot);
            continue;
        }
        if (showsNeeds) {
            PrintMovesNeeded(name, atRandom);
            PrintMovesNeeded("   with care", withCare);
            PrintMovesNeeded("   the bot", byBot);
            continue;
        }
        auto bot = Summarise(byBot);
        fmt::print("{:3} {:18} {:5} | {} | {} | {} {:7.0f} {:5} | {:7} {:7} {:7} | {}\n", ++number, name,
                   data.mode.moves, Summarise(atRandom).Columns(times), Summarise(withCare).Columns(times),
                   bot.Columns(times), 100. * bot.withThreeStars / std::max(bot.won, 1), bot.stuck, bot.Score(0),
                   bot.Score(0.5), bot.Score(2. / 3), fmt::join(data.starValues, " "));
        // Medals exist only where the level names dishes for a time attack.
        if (data.timeAttackDishObjectives.empty()) continue;
        PrintMedals("   at random", atRandom);
        PrintMedals("   with care", withCare);
        PrintMedals("   the bot", byBot);
    }
}

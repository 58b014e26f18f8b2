// What the leaderboards' page and an event's board cost with a hundred rows and the player's own: from the server's
// answer to the filled list, and a frame in which it is flung, without drawing.
#include "game/Bot.h"
#include "game/events/firsttry/FirstTryCompletionEventMainPopup.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/widgets/ListView.h"
#include "game/framework/widgets/LongList.h"
#include "game/framework/widgets/RankView.h"
#include "game/home/pager/TabMenuScreen.h"
#include "game/hub/MetaGameHandler.h"
#include "game/social/OwnClan.h"
#include "game/social/leaderboards/BoardRows.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "packages/gamemanager/LeaderboardModels.h"

#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

// Counted from an arbitrary point that the steady clock has, so only differences are of use.
static double MillisecondsByClock() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Makes the server's answer as text, with falling scores: rank 1 has 499, rank 101 has 399. The
// delta runs through -1, 0, 1, 2, -2 and begins again, so rows that rise, fall and stay all occur.
// The last rank is the player's own.
static std::string AnswerWithRanks(int count) {
    Json scores = Json::array();
    for (int rank = 1; rank <= count; ++rank)
        scores.push_back(
            {{"player", fmt::format("/players/{}", rank)},
             {"rank", rank},
             {"delta", rank % 5 - 2},
             {"rankedScore", 500 - rank},
             {"currentPlayer", rank == count},
             {"publicScores",
              {{{"type", "game_level"}, {"value", 500 - rank}}, {{"type", "player_level"}, {"value", rank}}}},
             {"playerProfile",
              {{"display-name", fmt::format("Cook number {}", rank)},
               {"icon", "fox"},
               {"clan-name", "Soup Troop"},
               {"display-name-time-stamp", 1800000000}}}});
    return PrintJson({{"scores", scores}});
}

// Flings the list up and down for 200 frames, with the popup or page around it.
static void Fling(benchmark::State& state, Bot& bot, const LongList& list) {
    // The scroll view is looked for above the list, so this works for a page and a popup alike.
    auto scroll = list.Object().GetInParents<ScrollView>();
    std::vector<double> frames;
    float farthest = 0;
    for (int frame = 0; frame < 200; ++frame) {
        // A new push every 50 frames: one way at frames 0 and 100, the other way at 50 and 150.
        if (frame % 50 == 0) scroll->SetSpeed({0, frame % 100 == 0 ? 9000.0f : -9000.0f});
        const double start = MillisecondsByClock();
        bot.game.engine.Step();
        frames.push_back(MillisecondsByClock() - start);
        // Reported to show that the list really moved. If it stood still, the times would say
        // nothing about flinging.
        farthest = std::max(farthest, scroll->Offset().y);
    }
    std::ranges::sort(frames);
    state.counters["fling median, ms"] = frames[100];
    state.counters["fling slowest, ms"] = frames.back();
    state.counters["flung to, pixels"] = farthest;
    // Counts the row views that exist below the list, which need not be as many as the entries it
    // shows.
    state.counters["rows"] = double(list.Object().GetAll<RankView>().size());
}

static void FillAndFling(benchmark::State& state) {
    Bot bot({.data = "data", .art = "build/play/art"});
    bot.game.Start();
    EXPECT_TRUE(bot.ComesTo("MainMenuScene"));
    bot.Wait(2);
    MainMenu().TabMenuScreen->AutoScrollToTab(TabIconType::Leaderboards, true, 1, false);
    bot.Wait(2);
    auto page = MainMenu().TabMenuScreen->GetTabByType(TabIconType::Leaderboards);
    auto list = page->Object().GetInChildren<LongList>(true);
    page->Object().Find("board")->Get<ListView>()->ShowRows();
    OwnClan clan;
    BoardPeople people;
    BoardRows rows(Made<PlayerProfileManager>(), clan, people);
    // Made once and outside of the measured time: a hundred rows and the player's own.
    const std::string answer = AnswerWithRanks(101);
    // The function that fills a row reads from this by reference, so it has to outlive both
    // fillings and the fling.
    LeaderboardRanksModel ranks;
    // Measures the whole way from the text to the list: parsing, reading into the model, showing
    // the rows and one step of the engine.
    auto fill = [&] {
        const double start = MillisecondsByClock();
        // Emptied first, so that the second filling starts from the same state as the first and
        // keeps no scores of it.
        ranks = {};
        FromJson(ParseJson(answer), ranks);
        // The 100 is the index of the player's own row, which has rank 101. Indices count from 0,
        // as in the scores.
        list->Show<RankView>(
            101, [&](RankView& row, int index) { row.Show(rows.Player(ranks.scores[std::size_t(index)])); }, 100);
        bot.game.engine.Step();
        return MillisecondsByClock() - start;
    };
    for (auto _ : state) {
        state.counters["first filling, ms"] = fill();
        // The same answer again, now into a list that already has its rows, to compare with the
        // first time.
        state.counters["next filling, ms"] = fill();
        Fling(state, bot, *list);
    }
}
BENCHMARK(FillAndFling)->Unit(benchmark::kMillisecond)->Iterations(1);

static void OpenEventBoard(benchmark::State& state) {
    Bot bot({.data = "data", .art = "build/play/art"});
    bot.game.Start();
    EXPECT_TRUE(bot.ComesTo("MainMenuScene"));
    bot.Wait(2);
    for (auto _ : state) {
        // Covers loading the popup, its made-up data, opening it and the first step.
        const double start = MillisecondsByClock();
        auto popup = LoadScreen<FirstTryCompletionEventMainPopup>(FirstTryCompletionEventMainPopup::PopupPath);
        popup->InitWithSpoofData();
        CurrentScene().PopupManager->Open(popup);
        bot.game.engine.Step();
        state.counters["opening, ms"] = MillisecondsByClock() - start;
        // Not measured: a second for the popup to come in, so that its opening does not count
        // among the frames of the fling.
        bot.Wait(1);
        Fling(state, bot, *popup->Object().GetInChildren<LongList>());
    }
}
BENCHMARK(OpenEventBoard)->Unit(benchmark::kMillisecond)->Iterations(1);

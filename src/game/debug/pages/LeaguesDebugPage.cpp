// The events that rank players: where the player stands, and what the server last said.
#include "EventDebugPage.h"
#include "game/events/clans/CollaborativeTeamEvent.h"
#include "game/events/firsttry/FirstTryCompletionEvent.h"

// Shows and changes the events that compare players or clans, with one page for each kind of
// event. The pages for ranked and first-try events can ask the board to refresh; the clan page
// lists the chests and can take back their claims. Points go through the event's own methods,
// while the number of attempts is written straight into the save data.
class LeaguesDebugPage : public EventDebugPage<RankedEvent> {
    void ShowEvent(RankedEvent& league) override {
        AddReadout([](RankedEvent& each) {
            // Once the board is final, the result of the last fetch no longer matters and "final"
            // takes its place.
            const bool isFinal = each.Board.IsFinal();
            return fmt::format("{}\nPoints: {}. Place: {} of {} ({})",
                               each.Board.IsRegistered() ? "Registered" : "Not registered", each.Collected(),
                               each.Place(), each.Board.Scores().size(),
                               isFinal ? "final" : fmt::format("{}", each.Leaderboard->LeaderboardRanksData.Result));
        });
        AddAction("Fetch the ranks", [](RankedEvent& each) { (void)each.Board.Refresh(); });
        // The menu is closed first, so that it does not cover the prizes.
        AddAction("Present the prize", [](RankedEvent& each) {
            CloseDebugMenu();
            (void)each.PresentPrizes();
        });
        // Each collectible gets a counter; all of them show the same total, but a step changes
        // only the type kept in its handler.
        for (const EventCollectible& collectible : league.Collectibles())
            AddCounter("Points", {1, 10, 100}, &RankedEvent::Collected,
                       [type = collectible.Type](RankedEvent& each, int step) {
                           // The deduction takes a positive amount, so a step of -10 deducts 10,
                           // and a step of 0 does nothing.
                           if (step > 0) each.TryAddCollectibles(type, step, {.isExact = true, .isSilent = true});
                           if (step < 0) each.TryDeductCollectibles(type, -step);
                       });
    }
};
DEBUG_PAGE(LeaguesDebugPage);

class CollabEventDebugPage : public EventDebugPage<CollaborativeTeamEvent> {
    void ShowEvent(CollaborativeTeamEvent&) override {
        AddReadout([](CollaborativeTeamEvent& goal) {
            std::string text = fmt::format("The clan has {} stars.", goal.ClanStars());
            for (const auto& chest : goal.Chests())
                text += fmt::format("\n{}: {} stars{}", chest.rewardId, chest.stars,
                                    goal.Progress.IsClaimed(chest.rewardId) ? ", opened" : "");
            return text;
        });
        // Takes back the claim of every chest, including those never opened; the stars stay as
        // they are.
        AddAction("Close the chests again (each is paid only once)", [](CollaborativeTeamEvent& goal) {
            for (const auto& chest : goal.Chests()) goal.Progress.Unclaim(chest.rewardId);
        });
    }
};
DEBUG_PAGE(CollabEventDebugPage);

class FirstTryCompletionEventDebugPage : public EventDebugPage<FirstTryCompletionEvent> {
    void ShowEvent(FirstTryCompletionEvent&) override {
        AddCounter("Attempts", {1}, &FirstTryCompletionEvent::AttemptsCount,
                   [](FirstTryCompletionEvent& event, int step) {
                       // This must be a reference, since a copy would leave the save data
                       // unchanged.
                       int& attempts = event.GetSavedDataOfType<FirstTryCompletionEventSaveData>().AttemptsCount;
                       // The count stops at zero: a step of -1 from 0 stays 0.
                       attempts = std::max(attempts + step, 0);
                   });
        AddAction("Fetch the ranks", [](FirstTryCompletionEvent& event) { (void)event.Board.Refresh(); });
    }
};
DEBUG_PAGE(FirstTryCompletionEventDebugPage);

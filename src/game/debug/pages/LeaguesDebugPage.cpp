// The events that rank players: where the player stands, and what the server last said.
#include "game/events/clans/CollaborativeTeamEvent.h"
#include "game/events/firsttry/FirstTryCompletionEvent.h"
#include "game/events/race/CompetitiveRaceEvent.h"
#include "game/framework/Refs.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class LeaguesDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        bool isAny = false;
        for (const Ref<LiveEvent>& event : Project().EventService->GetAllEvents())
            if (event->IsInState(EventStates::Terminated))
                continue;
            else if (auto league = event.As<RankedEvent>())
                ShowLeague(league), isAny = true;
            else if (auto race = event.As<CompetitiveRaceEvent>())
                ShowRace(race), isAny = true;
        if (!isAny) AddLabel("No event ranks players now. The page \"Events\" starts one.");
    }

    static std::string Describe(const RankedEvent& league) {
        return fmt::format("{}, {}\nPoints: {}. Place: {} of {} ({})", league.CurrentState().Id,
                           league.Board.IsRegistered() ? "registered" : "not registered", league.Collected(),
                           league.Place(), league.Board.Scores().size(),
                           league.Board.IsFinal() ? "final"
                                                  : fmt::format("{}", league.Leaderboard->LeaderboardRanksData.Result));
    }

    void ShowLeague(Ref<RankedEvent> league) {
        AddHeading(league->AnalyticName());
        AddLiveLabel([league] { return league ? Describe(*league) : "It was dropped."; });
        BeginRow();
        AddButton("Fetch the ranks", [league] {
            if (league) (void)league->Board.Refresh();
        });
        AddButton("Present the prize", [league] {
            if (league) (void)league->PresentPrizes();
        });
        for (const EventCollectible& collectible : league->Collectibles())
            AddMultiStepItem("Points", league->Collected(), {1, 10, 100}, [league, type = collectible.Type](int step) {
                if (!league) return 0;
                if (step > 0) league->TryAddCollectibles(type, step, {.isExact = true, .isSilent = true});
                if (step < 0) league->TryDeductCollectibles(type, -step);
                return league->Collected();
            });
        if (auto firstTry = league.As<FirstTryCompletionEvent>()) ShowAttempts(firstTry);
        if (auto goal = league.As<CollaborativeTeamEvent>()) ShowChests(goal);
    }

    void ShowRace(Ref<CompetitiveRaceEvent> race) {
        AddHeading(race->AnalyticName());
        AddLiveLabel([race] {
            return race ? fmt::format("{}\nRace {}, place {}", race->CurrentState().Id, race->CurrentRaceIndex() + 1,
                                      race->LocalRank())
                        : "It was dropped.";
        });
        ShowRaces(race);
        for (const Racer& racer : race->CurrentRacers())
            AddMultiStepItem(racer.IsLocalPlayer ? "Own steps" : "Steps of " + racer.PlayerId, racer.Score, {1},
                             [race, id = racer.PlayerId](int step) {
                                 if (!race) return 0;
                                 auto score = [&] {
                                     auto it = std::ranges::find(race->CurrentRacers(), id, &Racer::PlayerId);
                                     return it == race->CurrentRacers().end() ? 0 : it->Score;
                                 };
                                 race->SetLocalLeaderboardScore(id, score() + step);
                                 return score();
                             });
    }

    void ShowRaces(Ref<CompetitiveRaceEvent> race) {
        AddIntValueEditor("Race", race->CurrentRaceIndex() + 1, 1, race->NumberOfRaces(), [race](int number) {
            if (race) race->GetSavedDataOfType<CompetitiveRaceEventSaveData>().CurrentRaceIndex = number - 1;
        });
        AddButton("Begin all races anew", [race] {
            if (race) race->GetSavedDataOfType<CompetitiveRaceEventSaveData>() = {};
        });
    }

    void ShowChests(Ref<CollaborativeTeamEvent> goal) {
        AddLiveLabel([goal] {
            std::string text = goal ? fmt::format("The clan has {} stars.", goal->ClanStars()) : "";
            if (goal)
                for (const auto& chest : goal->Chests()) text += fmt::format(" {}: {}.", chest.rewardId, chest.stars);
            return text;
        });
        AddButton("Close the chests again", [goal] {
            if (goal)
                for (const auto& chest : goal->Chests()) goal->Progress.Unclaim(chest.rewardId);
        });
    }

    void ShowAttempts(Ref<FirstTryCompletionEvent> event) {
        AddMultiStepItem("Attempts", event->AttemptsCount(), {1}, [event](int step) {
            if (!event) return 0;
            int& attempts = event->GetSavedDataOfType<FirstTryCompletionEventSaveData>().AttemptsCount;
            return attempts = std::max(attempts + step, 0);
        });
    }
};
DEBUG_PAGE(LeaguesDebugPage);

// The races: which one is run, and how far each racer has come.
#include "EventDebugPage.h"
#include "game/events/race/CompetitiveRaceEvent.h"

class CompetitiveRaceEventDebugPage : public EventDebugPage<CompetitiveRaceEvent> {
    void ShowEvent(CompetitiveRaceEvent& race) override {
        AddReadout([](CompetitiveRaceEvent& each) {
            return fmt::format("Race {} of {}, place {}", each.CurrentRaceIndex() + 1, each.NumberOfRaces(),
                               each.LocalRank());
        });
        AddIntValueEditor("Race Number", race.CurrentRaceIndex() + 1, 1, race.NumberOfRaces(),
                          [event = Ref(&race), this](int number) {
                              if (event) event->DebugSetRace(number - 1);
                              Refresh();
                          });
        if (race.IsInState(RaceStates::Racing)) ShowRacers(race);
        AddAction("Begin all races anew", [](CompetitiveRaceEvent& each) { each.DebugSetRace(0); });
    }

    void ShowRacers(CompetitiveRaceEvent& race) {
        const std::vector<RankView::Entry> rows = race.Rows();
        for (std::size_t i = 0; i < rows.size(); ++i) {
            const Racer& racer = race.CurrentRacers()[i];
            AddLabel(rows[i].name);
            AddIntValueEditor(racer.PlayerId, racer.Score, 0, race.RaceGoal(),
                              [event = Ref(&race), id = racer.PlayerId](int score) {
                                  if (event) event->SetLocalLeaderboardScore(id, score);
                              });
        }
    }
};
DEBUG_PAGE(CompetitiveRaceEventDebugPage);

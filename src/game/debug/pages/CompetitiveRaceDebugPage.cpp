// The races: which one is run, and how far each racer has come.
#include "EventDebugPage.h"
#include "game/events/race/CompetitiveRaceEvent.h"

// One set of rows for each race event. The handlers written here hold their own Ref and test it,
// because they do not go through the checks of AddAction and AddReadout.
class CompetitiveRaceEventDebugPage : public EventDebugPage<CompetitiveRaceEvent> {
    void ShowEvent(CompetitiveRaceEvent& race) override {
        AddReadout([](CompetitiveRaceEvent& each) {
            return fmt::format("Race {} of {}, place {}", each.Race.Index() + 1, each.NumberOfRaces(),
                               each.Race.LocalRank());
        });
        // Index counts from 0 and the editor from 1. With five races it offers 1 to 5, and
        // entering 3 calls BeginAnewAt(2).
        AddIntValueEditor("Race Number", race.Race.Index() + 1, 1, race.NumberOfRaces(),
                          [event = Ref(&race), this](int number) {
                              if (event) event->Race.BeginAnewAt(number - 1);
                              // The racers' rows depend on the race and its state, so they are
                              // built again.
                              Refresh();
                          });
        if (race.IsInState(RaceStates::Racing)) ShowRacers(race);
        AddAction("Begin all races anew", [](CompetitiveRaceEvent& each) { each.Race.BeginAnewAt(0); });
    }

    void ShowRacers(CompetitiveRaceEvent& race) {
        const std::vector<RankView::Entry> rows = race.Rows();
        for (std::size_t i = 0; i < rows.size(); ++i) {
            // Names come from Rows and scores from Racers by the same index, so both must keep the
            // same order and length.
            const Racer& racer = race.Race.Racers()[i];
            AddLabel(rows[i].name);
            AddIntValueEditor(racer.PlayerId, racer.Score, 0, race.RaceGoal(),
                              [event = Ref(&race), id = racer.PlayerId](int score) {
                                  if (event) event->Race.SetScore(id, score);
                              });
        }
    }
};
DEBUG_PAGE(CompetitiveRaceEventDebugPage);

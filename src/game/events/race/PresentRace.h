#pragma once
#include "Racers.h"

class CompetitiveRaceEvent;

// The race that is on, or the one that comes next: who runs in it, and how far they are.  Its record lies in the save
// of its event.
class PresentRace {
public:
    explicit PresentRace(const CompetitiveRaceEvent& event) : event(event) {}
    Event<> Changed;

    int Index() const;                              // from 0
    const CompetitiveRaceSaveData* Record() const;  // null: it has not begun
    bool IsWon() const { return Record() && Record()->State == CompetitiveRaceState::Won; }
    bool IsRunning() const { return Record() && Record()->State == CompetitiveRaceState::Active; }
    bool IsOver() const { return Record() && !IsRunning(); }
    bool IsDecided() const;
    const std::vector<Racer>& Racers() const { return racers; }
    int LocalRank() const;
    int LocalScore() const;

    void Begin();
    void Update();  // by the event's board; without ranks the racers stay where they were
    void TakeNewRanks();
    void Finish();  // notes how it has ended
    void GoToNext();

    CompetitiveRaceEventSaveData::Shown LastShown(const Racer& racer) const;
    void NoteShown();  // the player has seen where the racers are

    // ---- For testers ----
    void SetScore(const std::string& playerId, int score);
    void BeginAnewAt(int index);
    void MakeUp();  // for screens, unless there is one

private:
    CompetitiveRaceEventSaveData& Saved() const;
    CompetitiveRaceSaveData* RunningRecord();

    const CompetitiveRaceEvent& event;
    std::vector<Racer> racers;
    int raceOfRacers = 0;
    bool hasNewRanks = true;     // since its start
    bool areOnTheirWay = false;  // the racers, as this device knows them
};

#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/time/TimerLabel.h"
#include "game/save/models/events/EventLeaderboard.h"

class EndOfContentEvent;
class EventRanks;
class LeaderboardPodium;

// The table of a league that the device itself ranks.  After its end the first three stand above it.
class SimulatedLeaguePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/EndOfContentFinalLeaderboardPopup";
    void SetupRunning(Ref<EndOfContentEvent> event);
    void SetupResult(const EventLeaderboard& result);
    int Place() const { return place; }  // the player's, from 1; 0: he is not in it
    int Trophies() const { return trophies; }

    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void ShowBoard(const EventLeaderboard& board, std::function<Duration()> timeLeft);

    int place = 0, trophies = 0;
    Ref<EventRanks> ranks;
    Ref<LeaderboardPodium> podium;
    Ref<AnimatedTimerLabel> countdown;
};

#pragma once
#include "game/save/models/player/SessionDataModel.h"

class GlobalRemoteSettingsProvider;
class Player;
class SignalBus;

// Counts the player's sessions, and the adverts and messages in each.  The record is part of the save.  A session ends
// with the next start of the game, or when the player has been away for more than a quarter of an hour; then it is
// announced with a SessionCompletedSignal.
class SessionTracker : public Tracked {
public:
    static constexpr std::int64_t longestBreak = 900;  // seconds

    SessionTracker(Player& player, const GlobalRemoteSettingsProvider& settings, SignalBus& signalBus);
    void ListenToSignals();
    void OnProgressReloaded();  // the save may be that of another account now

    SessionData Current() const;      // all zero without a save
    const DateTime SessionStartTime;  // of this run
    DateTime SessionEndTime;          // of the last session before it; the earliest date if there was none
    std::optional<Duration> TimeBetweenSessions() const;

private:
    Ref<SessionDataModel> Model() const;
    bool IsUnderWay() const;  // not in a save that was just read
    void OnEndSessionTimeRead(DateTime endTime);
    void OnModelsRead();
    void OnAppLaunched() { CheckForSessionTransition(0); }
    void OnAppResumed() { CheckForSessionTransition(longestBreak); }
    void OnAppClosed();
    void CheckForSessionTransition(std::int64_t mostSecondsAway);
    void UpdateSessionEndTime();
    void SaveSessionEndTime();

    Player& player;
    const GlobalRemoteSettingsProvider& settings;
    SignalBus& signalBus;
    DateTime begun;  // the start of the session that is under way
    bool isQuitting = false;
};

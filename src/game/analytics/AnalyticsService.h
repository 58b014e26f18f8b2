#pragma once
#include "AnalyticsSettingsModel.h"
#include "AnalyticsSources.h"
#include "game/framework/signals/IUserPropertyProvider.h"
#include "packages/AnalyticsManager/AmplitudeAdapter.h"
#include "packages/AnalyticsManager/AnalyticsManager.h"
#include "packages/services/ServiceManager.h"

struct EventSender;
class GameDataModelProvider;
class SignalBus;

// Tells the analytics services what happens in the game.  Features fire signals and never call it: the table in
// EventSenders.cpp turns signals into events, and each event carries what all rooms know of the player.  Whatever fails
// here is logged and left out, and never reaches the feature.
class AnalyticsService : public IService {
public:
    AnalyticsService(AnalyticsManager& manager, AmplitudeAdapter& amplitude, SignalBus& signalBus);

    AnalyticsManager& Manager() const { return manager; }
    AnalyticsSources sources;
    std::function<std::string()> linkedPlayerId = [] { return ""; };  // of a player who has linked an account
    void AddUserPropertyProvider(const IUserPropertyProvider& provider) { providers.push_back(&provider); }

    void SendEvent(AnalyticsEvent event);  // unless this player is left out of the event's sample
    void UpdateUserProperties();
    Json UserProperties() const;

    // The settings say for each event how many percent of the players report it.  A player's number from 1 to 100 is
    // drawn once and saved; before it is known, everything is reported.
    void OnRemoteSettingsUpdated(AnalyticsSettingsModel model) { settings = std::move(model); }
    void CreateSamplingRate(const GameDataModelProvider& models);

    // ---- What the player's age permits ----
    void PostConsentInitialise() { manager.PostConsentInitialise(); }
    void SetUserIsChild() { manager.SetUserIsChild(); }
    void SetPiiTracking(bool isActive) {
        amplitude.SetTrackingOptions(isActive ? AmplitudeTracking::Everything : AmplitudeTracking::OfChild);
    }

    void OnSignal(const EventSender& row, const void* signal);

private:
    AnalyticsManager& manager;
    AmplitudeAdapter& amplitude;
    AnalyticsSettingsModel settings;
    std::vector<Ref<const IUserPropertyProvider>> providers;
    float userSamplingRate = -1;
};

/*
 * Turns signals into analytics events and sends them with up-to-date facts about the player. The
 * constructor subscribes the rows of the table; a signal then passes through OnSignal, where its
 * row reads it, to SendEvent, which applies the sample, renews the user properties and hands the
 * event to the manager. The player's saved number and the remote rates together decide what is
 * skipped.
 */
#include "AnalyticsService.h"

#include "AbsentUserProperties.h"
#include "EventSender.h"
#include "base/RandomNumberProvider.h"
#include "game/framework/signals/AppSignals.h"
#include "game/records/GMCEventType.h"
#include "game/save/GameDataModelProvider.h"
#include "game/save/models/player/PlayerBehaviour.h"

AnalyticsService::AnalyticsService(AnalyticsManager& manager, AmplitudeAdapter& amplitude, SignalBus& signalBus)
    : manager(manager),
      amplitude(amplitude) {
    // The subscriptions hold a reference to their row, so the table must outlive them. All rows
    // are listening before the signal below goes out.
    for (const EventSender& row : EventSenders()) row.subscribe(row, signalBus, *this);
    signalBus.Fire(AnalyticsInitializedSignal());
}

void AnalyticsService::OnSignal(const EventSender& row, const void* signal) {
    Guard(row.name.c_str(), [&] {
        std::optional<EventContent> content = row.read(signal, sources);
        if (!content) return;
        SendEvent({.Name = content->name.empty() ? row.name : content->name,
                   .EventProperties = std::move(content->properties),
                   .Receivers = row.receivers,
                   .IapDetails = std::move(content->purchase)});
        // Does not depend on the sample: when SendEvent skips the event, the ad's revenue is still
        // tracked.
        if (content->adRevenue) manager.TrackAdRevenue(*content->adRevenue);
    });
}

void AnalyticsService::SendEvent(AnalyticsEvent event) {
    const int rate = settings.TryGetSamplingRate(event.Name, 100);
    // With a rate of 30, player 30 reports and player 31 does not. Raising negative rates to 0
    // keeps the undrawn -1 from ever exceeding them.
    if (userSamplingRate > float(std::max(rate, 0))) {
        for (AnalyticsProviderType provider : event.Receivers)
            Log(LogLevel::Verbose, fmt::format("[AnalyticsManager] Event {} skipped on {} because of the sampling.",
                                               event.Name, provider));
        return;
    }
    UpdateUserProperties();
    event.EventProperties["sampling_rate"] = rate;
    manager.SendEvent(event);
}

void AnalyticsService::CreateSamplingRate(const GameDataModelProvider& models) {
    // This is a reference into the saved model, so a draw is stored there as well; a negative
    // value means that none has been made.
    float& number = models.Get<PlayerBehaviour>()->SamplingRate;
    if (number < 0) number = float(RandomNumberProvider().Next(1, 101));
    userSamplingRate = number;
}

// ---- The player ----

void AnalyticsService::UpdateUserProperties() {
    Guard("the player's id for analytics", [&] {
        if (std::string id = linkedPlayerId(); !id.empty()) amplitude.SetUserId(id);
    });
    manager.SetUserProperties(UserProperties());
}

// Analytics list the events in the order of these types.
static constexpr GMCEventType orderOfEvents[] = {
    GMCEventType::EndOfContentGMCEvent, GMCEventType::CollaborativeTeamEvent,
    GMCEventType::CompetitiveTeamEvent, GMCEventType::GiveawayProgressionEvent,
    GMCEventType::CollectShopEvent,     GMCEventType::FirstTryCompletionEvent,
    GMCEventType::BingoEvent,           GMCEventType::DoubleRewardEvent,
    GMCEventType::SideMapEvent,         GMCEventType::CompetitiveRaceEvent,
    GMCEventType::ChainOfferEvent,      GMCEventType::RewardTrackEvent,
    GMCEventType::HotStreakEvent};

static Json NamesOf(std::vector<IUserPropertyProvider::RunningEvent> events) {
    // A type missing from the list is found at its end and so comes last; events of equal rank
    // keep their providers' order.
    std::ranges::stable_sort(events, {},
                             [](const auto& event) { return std::ranges::find(orderOfEvents, event.type); });
    Json names = Json::array();
    for (const auto& event : events) names.push_back(event.analyticName);
    return names;
}

Json AnalyticsService::UserProperties() const {
    Json properties = AbsentUserProperties();
    std::vector<IUserPropertyProvider::RunningEvent> events;
    // Each provider has its own Guard, so one failure does not cost the others' properties. Where
    // two give the same name, the later one wins.
    for (const auto& provider : providers)
        Guard("a source of user properties", [&] {
            if (!provider) return;
            for (const auto& [name, value] : provider->GetUserProperties().items()) properties[name] = value;
            std::ranges::move(provider->GetRunningEvents(), std::back_inserter(events));
        });
    // Set after the loop, so that no provider can replace these two.
    properties["user_sampling_assignment"] = userSamplingRate;
    properties["event_identifier_list"] = NamesOf(std::move(events));
    return properties;
}

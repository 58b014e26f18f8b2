#include "EventUserProperties.h"

#include "QJEventServiceHelper.h"
#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"

using namespace QJEventServiceHelper;

Json EventUserProperties::GetUserProperties() const {
    Json properties = Json::object();
    const SharedEvents events = GetAvailableEvents(service);
    if (const auto chains = Of<ChainOfferEvent>(events); !chains.empty()) {
        properties["chain_offer_event_active"] = true;
        properties["chain_offer_event_goal"] = chains[0]->GetEventGoal();
        properties["chain_offer_event_progress"] = chains[0]->GetEventProgress();
    }
    if (const auto doublings = Of<DoubleCollectableEvent>(events); !doublings.empty()) {
        properties["bonus_event_currency_active"] = true;
        properties["bonus_event_currency_event"] = fmt::format("{}", doublings[0]->GetTargetEvent());
        properties["bonus_event_currency_modifier"] = std::round(doublings[0]->GetRewardCoefficient() * 100.0) / 100;
    }
    return properties;
}

std::vector<IUserPropertyProvider::RunningEvent> EventUserProperties::GetRunningEvents() const {
    std::vector<RunningEvent> running;
    for (const Ref<SharedEvent>& event : GetAvailableEvents(service))
        running.push_back({event->EventType(), event->AnalyticName()});
    return running;
}

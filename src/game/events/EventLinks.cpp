#include "EventLinks.h"

#include "QJEventServiceHelper.h"
#include "game/events/home/EventMedallion.h"

// The one that a player would think of: it runs, or it is still to come or just over.
static Ref<SharedEvent> EventForLink(const EventService& service, GMCEventType type) {
    using enum EventStateCategory;
    Ref<SharedEvent> upcoming;
    for (const auto& event : QJEventServiceHelper::GetEvents(service, {Active, Announcement, Ending, Loading})) {
        if (event->EventType() != type) continue;
        if (event->IsEventStarted()) return event;
        if (!upcoming) upcoming = event;
    }
    return upcoming;
}

std::string EventLinkAnswer::Banner() const {
    using enum GMCEventType;
    static const std::map<GMCEventType, const char*> keys = {{CollaborativeTeamEvent, "eventStartPopupBannerImageRel"},
                                                             {CompetitiveTeamEvent, "eventPopupBannerImageRel"},
                                                             {CollectShopEvent, "EventStartHeraldImageRel"},
                                                             {FirstTryCompletionEvent, "EventStartHeraldImageRel"},
                                                             {BingoEvent, "StartHeraldImageRel"},
                                                             {DoubleRewardEvent, "eventHeaderImageRel"},
                                                             {SideMapEvent, "EventStartHeraldImageRel"},
                                                             {CompetitiveRaceEvent, "RaceProgressHeraldImageRel"},
                                                             {ChainOfferEvent, "eventAlmostEndedHeraldRel"},
                                                             {GiveawayProgressionEvent, "EventPopupBannerImageRel"}};
    auto key = event ? keys.find(event->EventType()) : keys.end();
    return key == keys.end() ? "" : event->Picture(key->second);
}

EventLinkAnswer FollowEventLink(const EventService& service, GMCEventType type, bool isInLevel, int playerLevel) {
    const Ref<SharedEvent> event = EventForLink(service, type);
    if (!event) return {EventLinkAnswer::Inactive};
    if (isInLevel) return {EventLinkAnswer::IsInLevel, event};
    if (event->IsEventEnded()) return {EventLinkAnswer::Inactive, event};
    event->Update();  // it may be about to begin
    if (event->IsActive()) {
        for (const MedallionFace& face : event->Medallion())
            if (face.state == event->CurrentState().Id) {
                OpenFace(*event, face, "Deeplink");
                return {EventLinkAnswer::Opened, event};
            }
        return {event->IsEventStarted() ? EventLinkAnswer::Inactive : EventLinkAnswer::StartsSoon, event};
    }
    const int visible = event->Components.Criterion("visibility-level").value_or(INT_MAX);
    const int required = event->Components.Criterion("required-level").value_or(INT_MAX);
    if (playerLevel < std::max(visible, required))
        return {EventLinkAnswer::LevelTooLow, event, std::min(visible, required)};
    return {EventLinkAnswer::Inactive, event};
}

/*
 * Decides what a link to a type of event leads to, and opens the event if it can. EventForLink
 * picks one event of the type, FollowEventLink weighs it against the player's situation and either
 * opens the matching face of its medallion or says why not, and Banner finds a picture for the
 * notice that then appears. The answer carries the event even when it could not be opened, since
 * Banner needs it.
 */
#include "EventLinks.h"

#include "QJEventServiceHelper.h"
#include "game/events/home/EventMedallion.h"

// The one that a player would think of: it runs, or it is still to come or just over.
static Ref<SharedEvent> EventForLink(const EventService& service, GMCEventType type) {
    using enum EventStateCategory;
    Ref<SharedEvent> upcoming;
    // The order of the categories decides between events that have started: an active one is found
    // before an ending one.
    for (const auto& event : QJEventServiceHelper::GetEvents(service, {Active, Announcement, Ending, Loading})) {
        if (event->EventType() != type) continue;
        // A started event wins at once, while the first that has yet to start is only remembered.
        // With one announced and one ending event, the ending one is returned.
        if (event->IsEventStarted()) return event;
        if (!upcoming) upcoming = event;
    }
    return upcoming;
}

std::string EventLinkAnswer::Banner() const {
    using enum GMCEventType;
    // The pictures differ in name from type to type. Each name must be a Picture key in that
    // type's own table, in the same letter case, because Picture throws for a key that the table
    // lacks.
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

// An event may ask for a level to be seen, and for a later one to be played.  Many ask for one of them, or for none.
static std::optional<int> NextLevelFor(const SharedEvent& event, int playerLevel) {
    // Gives the nearest level still ahead. With criteria of 12 and 20, a player at level 10 gets
    // 12, one at 15 gets 20, and one at 20 gets nothing.
    std::optional<int> next;
    for (const char* criterion : {"visibility-level", "required-level"})
        if (auto level = event.Components.Criterion(criterion); level && *level > playerLevel)
            next = std::min(next.value_or(*level), *level);
    return next;
}

// The order of the checks sets which answer wins: a player inside a level hears of that first,
// even if the event is over.
EventLinkAnswer FollowEventLink(const EventService& service, GMCEventType type, bool isInLevel, int playerLevel) {
    const Ref<SharedEvent> event = EventForLink(service, type);
    if (!event) return {EventLinkAnswer::Inactive};
    if (isInLevel) return {EventLinkAnswer::IsInLevel, event};
    if (event->IsEventEnded()) return {EventLinkAnswer::Inactive, event};
    // The update has to come before IsActive, which would otherwise answer for the state before
    // it.
    event->Update();  // it may be about to begin
    if (event->IsActive()) {
        // An active event opens through the face made for its current state. Without such a face
        // it falls through to the last line.
        for (const MedallionFace& face : event->Medallion())
            if (face.state == event->CurrentState().Id) {
                // A face may have a context of its own for links, and otherwise opens as if it had
                // been tapped.
                OpenFace(*event, face, face.linkContext ? face.linkContext : face.tapContext);
                return {EventLinkAnswer::Opened, event};
            }
    } else if (const std::optional<int> level = NextLevelFor(*event, playerLevel)) {
        return {EventLinkAnswer::LevelTooLow, event, *level};
    }
    return {event->IsEventStarted() ? EventLinkAnswer::Inactive : EventLinkAnswer::StartsSoon, event};
}

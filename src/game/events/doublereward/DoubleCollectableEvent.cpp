/*
 * Runs a timed bonus that multiplies the item counts of another event, its target, by a
 * coefficient from its own data. Callers use MultiplyEventCurrencyIfNeeded, which looks for a
 * fitting active bonus and otherwise returns the value unchanged. The states follow both the clock
 * and the target: IsVisible and IsActive rest on ActiveTarget, which searches the service's events
 * anew on each call.
 */
#include "DoubleCollectableEvent.h"

#include "DoubleCollectableEventPopups.h"
#include "game/events/QJEventServiceHelper.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventPopups.h"

EventKeys DoubleCollectableEvent::Keys() const {
    using enum EventKey::Kind;
    static constexpr EventKey keys[] = {
        {"eventTitleLabelRel", Text},
        {"startingSoonLabelRel", Text},
        {"eventDescriptionLabelRel", Text},
        {"eventLiveLabelRel", Text},
        {"eventOverLabelRel", Text},
        {"eventEndedLabelRel", Text},
        {"eventEndedThanksLabelRel", Text},
        {"doubledLabelRel", Text},
        {"medallionInactiveImageRel", Picture},
        {"medallionActiveImageRel", Picture},
        {"medallionBackgroundImageRel", Picture},
        {"eventHeaderImageRel", Picture},
        {"rewardMultiplierImageRel", Picture},
        {"optionalSeasonalAssetsZipRel", Folder},
        {"targetEventRelData", Name},
        {"rewardCoefficientRelData", Number},
        {"announcingTimePeriodRelData", Number},
        {"eventEndedVisibilityThresholdData", Number},
    };
    return keys;
}

// Only Active leads to Ending, so an event that ends before it was live terminates without end
// news. Conditions overlap, which is why the order matters to a reader: IsActive implies
// IsVisible, and isEnded and IsIneligible can both hold when the target ends at the same time.
// From Active, a target that stops leads back to PreAnnouncement, and the event can go live again
// from there.
std::vector<FSMState> DoubleCollectableEvent::States() {
    using enum EventStateCategory;
    using Self = DoubleCollectableEvent;
    const auto isEnded = When(&Self::IsEventEnded);
    return {
        {EventStates::PreAnnouncement,
         Loading,
         {{EventStates::Terminated, isEnded},
          {EventStates::Active, When(&Self::IsActive)},
          {EventStates::Announcement, When(&Self::IsVisible)}}},
        {EventStates::Announcement,
         Announcement,
         {{EventStates::Terminated, isEnded}, {EventStates::Active, When(&Self::IsActive)}}},
        {EventStates::Active,
         Active,
         {{EventStates::Ending, isEnded}, {EventStates::PreAnnouncement, When(&Self::IsIneligible)}}},
        {EventStates::Ending, Ending, {{EventStates::Terminated, When(&Self::IsAllNewsRead)}}},
        {EventStates::Terminated, Terminated},
    };
}

// The callbacks capture this, so the faces must not be used once the event is gone.
std::vector<MedallionFace> DoubleCollectableEvent::Medallion() {
    static constexpr auto background = "medallionBackgroundImageRel", active = "medallionActiveImageRel";
    return {
        {.state = EventStates::Announcement,
         .picture = "medallionInactiveImageRel",
         .background = background,
         .countsTo = [this] { return GetAnnouncementTimeEnd(); },
         .timeText = "Info[Event_StartsIn]",
         .open = [this](auto&) { OpenPopup<DoubleCollectableEventAnnouncingPopup>("Medallion"); }},
        {.state = EventStates::Active,
         .picture = active,
         .background = background,
         .takeNews = [this] { return TakeStartNews(); },
         .open = [this](auto&) { OpenPopup<DoubleCollectableEventMainPopup>("Medallion"); }},
        {.state = EventStates::Ending,
         .picture = active,
         .background = background,
         .takeNews = [this] { return TakeEndNews(); },
         .open = [this](auto&) { OpenEndPopup(); }},
    };
}

// ---- What it does ----

Ref<SharedEvent> DoubleCollectableEvent::ActiveTarget() const {
    const GMCEventType target = GetTargetEvent();
    if (target == EventType()) return {};  // it would ask itself for ever
    // The type is compared before IsActive is called. Events of this class, whose IsActive leads
    // back here, are therefore never asked.
    for (const Ref<LiveEvent>& event : service.GetAllEvents())
        if (auto shared = event.As<SharedEvent>(); shared && shared->EventType() == target && shared->IsActive())
            return shared;
    return {};
}

GMCEventType DoubleCollectableEvent::GetTargetEvent() const {
    // Stays the answer when the parsing throws, so the state conditions that come through here
    // don't have to handle an unknown type.
    GMCEventType target = GMCEventType::EndOfContentGMCEvent;
    try {
        FromJson(Json(Name("targetEventRelData")), target);
    } catch (const DataError&) {}  // a type that this version does not know
    return target;
}

float DoubleCollectableEvent::GetRewardCoefficient() const {
    // The data holds a percentage: 150 gives 1.5, and the default of 200 gives 2.
    return float(Number("rewardCoefficientRelData", 200)) / 100;
}

int DoubleCollectableEvent::GetMultipliedRewardValue(int value) const {
    // With a coefficient of 1.5, 5 becomes 7.5 and is paid as 8.
    return int(std::ceil(float(value) * GetRewardCoefficient()));
}

DateTime DoubleCollectableEvent::GetAnnouncementTimeEnd() const {
    // The period is in seconds from the start, with fractions cut off: 3600 and a start at 12:00
    // give 13:00.
    return StartTime + std::chrono::seconds(std::int64_t(Number("announcingTimePeriodRelData")));
}

Ref<DoubleCollectableEvent> DoubleRewardFor(const EventService& service, std::optional<GMCEventType> target) {
    using namespace QJEventServiceHelper;
    // Coefficients don't add up or multiply: two fitting bonuses of 200 still give twice the
    // value, not four times.
    for (const auto& event : Of<DoubleCollectableEvent>(GetActiveEvents(service)))
        if (!target || event->GetTargetEvent() == *target) return event;
    return {};
}

int MultiplyEventCurrencyIfNeeded(const EventService& service, std::optional<GMCEventType> target, int value) {
    const Ref<DoubleCollectableEvent> doubling = DoubleRewardFor(service, target);
    return doubling ? doubling->GetMultipliedRewardValue(value) : value;
}

void DoubleCollectableEvent::AddUserProperties(Json& properties) const {
    properties["bonus_event_currency_active"] = true;
    properties["bonus_event_currency_event"] = fmt::format("{}", GetTargetEvent());
    // A float such as 1.1 gains stray digits as a double; rounding to two decimals reports 1.1
    // again.
    properties["bonus_event_currency_modifier"] = std::round(GetRewardCoefficient() * 100.0) / 100;
}

// ---- Its popups ----

// Whoever comes back long after the end is told nothing.
bool DoubleCollectableEvent::TakeEndNews() {
    if (!Inbox.HasPendingNotifications()) return false;
    // Consumed before the time is checked, so news that comes too late also counts as read.
    // Otherwise IsAllNewsRead would stay false and hold the event in Ending.
    Inbox.ConsumeAllNotifications();
    // By default the end is told for an hour: after an end at 12:00, up to and including 13:00.
    return Now() <= EndTime + std::chrono::seconds(std::int64_t(Number("eventEndedVisibilityThresholdData", 3600)));
}

void DoubleCollectableEvent::OpenEndPopup() {
    OpenPopup<BaseEventEndPopup>("Medallion")
        ->Fill({.banner = Picture("eventHeaderImageRel"),
                .title = Text("eventOverLabelRel"),
                .description = Text("eventEndedLabelRel") + "\n\n" + Text("eventEndedThanksLabelRel")});
}

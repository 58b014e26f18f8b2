/*
 * Carries progress between the running events and one match level. AddToLevel builds a tracker for
 * each board objective and lends it to the level by raw pointer; during play the trackers count,
 * SubmitProgressToEvent hands each sum to its event, and leaving the level sets the sums to zero.
 * The trackers themselves stay until the next AddToLevel. The questions of popups and the hub are
 * answered by filtering the service's events anew on each call, so no result of such a search is
 * kept.
 */
#include "EventsInLevels.h"

#include "game/events/QJEventServiceHelper.h"
#include "game/events/collectshop/CollectShopEvent.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/events/firsttry/FirstTryCompletionEventMainPopup.h"
#include "game/events/giveaway/GiveawayProgressionEventProgressBarView.h"
#include "game/framework/Refs.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/level/LevelServices.h"
#include "game/level/MatchGameSceneController.h"

using namespace QJEventServiceHelper;

// What was counted in one level is no business of the next, which may be on the side map.
EventsInLevels::EventsInLevels(const EventService& service) : service(service) {
    // Only the sums go to zero here and the trackers live on, so pointers that the level still
    // holds stay valid. Progress has to be submitted before this signal, or the events are handed
    // 0.
    Project().SignalBus->Subscribe<MatchGameExitingSignal>(this, [this] { ResetTrackers(); });
}

// ---- On the board ----

void EventsInLevels::AddToLevel(LevelSetup& setup) {
    // Destroys the trackers of the level before, so that level must have let go of the pointers it
    // got from here.
    trackers.clear();
    for (const Ref<SharedEvent>& event : GetActiveEvents(service))
        for (BoardObjective& objective : event->ObjectivesOnBoard())
            trackers.push_back(std::make_unique<EventObjectiveTracker>(event, std::move(objective)));
    // The setup gets plain pointers and ownership stays here. The rocket counter joins in every
    // level, also when no event is active.
    for (const auto& tracker : trackers) setup.trackers.push_back(tracker.get());
    setup.trackers.push_back(&rockets);
    // Each shop that can track overwrites the picture of the one before, so with several the last
    // in the list decides.
    for (const auto& shop : Of<CollectShopEvent>(GetActiveEvents(service))) {
        if (!shop->CanTrackObjectives()) continue;
        setup.collectibleCurrency.emplace(shop->EventData().CollectibleCurrencySettings, RandomNumberProvider());
        setup.collectibleCurrencyPicture = shop->Picture("InGameCollectibleCurrencyImageRel");
    }
}

// Reads the shop's count from its tracker, so it must run before ResetTrackers. The result is
// assigned and not added, so a second call does not double it. Without a scene that is playing,
// nothing is written.
void EventsInLevels::CompleteCollectibleCurrencyLevel() {
    Ref<MatchGameSceneController> scene = LevelServices::Current().matchGame.MatchGameSceneController;
    constexpr auto type = GMCEventType::CollectShopEvent;
    if (scene && scene->IsPlaying())
        scene->Controller().level.account.CollectEventTokensCollectedInLevel =
            ::MultiplyEventCurrencyIfNeeded(service, type, GetEventOfTypeProgress(type));
}

// The leading :: is needed, because inside the class the plain name finds this method and hides
// the helper's function.
int EventsInLevels::MultiplyEventCurrencyIfNeeded(int tokens) const {
    return ::MultiplyEventCurrencyIfNeeded(service, /*target=*/{}, tokens);
}

// The sums stay as they are, so a second call before ResetTrackers would hand over the same totals
// again. Guard is called for each tracker and not around the loop, so each covers one event's
// submission.
void EventsInLevels::SubmitProgressToEvent() {
    for (const auto& tracker : trackers)
        Guard("an event that has counted on the board", [&] { tracker->SubmitProgressToEvent(); });
}

void EventsInLevels::ResetTrackers() {
    for (const auto& tracker : trackers) tracker->Reset();
}

// Gives the count of the first tracker of that type, not a sum: with trackers at 3 and 4 it
// returns 3. It is 0 when no tracker matches.
int EventsInLevels::GetEventOfTypeProgress(GMCEventType type) const {
    for (const auto& tracker : trackers)
        if (tracker->Event && tracker->Event->EventType() == type) return tracker->TotalProgress();
    return 0;
}

// Sums over all trackers of the event, as each of its objectives has its own. Events are compared
// by address, so two of the same type stay apart.
int EventsInLevels::CountedFor(const SharedEvent& event) const {
    int sum = 0;
    for (const auto& tracker : trackers)
        if (tracker->Event.Get() == &event) sum += tracker->TotalProgress();
    return sum;
}

// Only the event's first tracker changes, and that one stops at zero. With trackers at 2 and 5, a
// change of -4 gives 0 and 5, so CountedFor falls from 7 to 5 and not to 3.
void EventsInLevels::ChangeCount(const SharedEvent& event, int change) {
    auto tracker = std::ranges::find_if(trackers, [&](const auto& each) { return each->Event.Get() == &event; });
    if (tracker != trackers.end()) (*tracker)->ChangeProgress(change);
}

// ---- After it ----

void EventsInLevels::AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType type, int quantity) {
    // Goes to the events directly and past the trackers, so these items do not show up in
    // CountedFor.
    for (const Ref<SharedEvent>& event : GetActiveEvents(service))
        Guard("an event that a level has items for", [&] { event->TryAddCollectibles(type, quantity); });
}

// ---- In the popups around it ----

static Ref<FirstTryCompletionEvent> RunningFirstTry(const EventService& service) {
    for (const auto& event : Of<FirstTryCompletionEvent>(GetActiveEvents(service)))
        if (event->CountsNow()) return event;
    return {};
}

bool EventsInLevels::IsFirstTryCompletionRunning() const { return bool(RunningFirstTry(service)); }

// Call it only while IsFirstTryCompletionRunning is true, since the event is looked up again and
// dereferenced.
void EventsInLevels::ShowAttemptPanel(SceneObject& place) {
    LoadScreen<FirstTryCompletionAttemptPanel>(FirstTryCompletionAttemptPanel::path, &place)
        ->Setup(*RunningFirstTry(service));
}

// Searches the available events, not just the active ones, and takes the first that the player
// takes part in.
static Ref<GiveawayProgressionEvent> EnteredGiveaway(const EventService& service) {
    for (const auto& event : Of<GiveawayProgressionEvent>(GetAvailableEvents(service)))
        if (event->IsInState(EventStates::Participant)) return event;
    return {};
}

bool EventsInLevels::IsInGiveaway() const { return bool(EnteredGiveaway(service)); }

void EventsInLevels::ShowGiveawayProgressBar(SceneObject& place, bool isAnimated) {
    LoadScreen<GiveawayProgressionEventProgressBarView>(GiveawayProgressionEventProgressBarView::path, &place)
        ->Setup(EnteredGiveaway(service), isAnimated);
}

// ---- For the hub ----

std::vector<Ref<ILevelResultListener>> EventsOfHub::ActiveEvents() const {
    return Of<ILevelResultListener>(GetActiveEvents(service));
}

// Asks the available events, where ActiveEvents takes the active ones, and stops at the first that
// says yes.
bool EventsOfHub::HasCollectablesToLose() const {
    return std::ranges::any_of(GetAvailableEvents(service),
                               [](const auto& event) { return event->HasCollectablesToLose(); });
}

void EventsOfHub::GetPotentialEventCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    for (const Ref<SharedEvent>& event : GetAvailableEvents(service)) event->GetPotentialCollectables(items, accepted);
}

void EventsOfHub::AddToLevelReport(LevelReport& report) const {
    for (const Ref<SharedEvent>& event : GetAvailableEvents(service)) event->AddToLevelReport(report);
}

std::vector<Ref<IMultiplierEvent>> EventsOfHub::GetAllActiveMultiplierEvents() const {
    return Of<IMultiplierEvent>(GetActiveEvents(service));
}
